// Seals and rename badges, sold by the piece for tokens. The numbers are in world/rules/supplies.json.
// Each call is [session key, character id, how many].
#include "server/Service.h"

namespace server::suppliesService {
namespace {

// Answers how many the player has now. Status 2 is kept for a lack of tokens, which the game puts in its own words.
qint64 sell(Player& player, Call& call, const char* use)
{
    const Value rules = call.world.rules("supplies");
    const QString item = rules["items"][use].toString();
    const int count = call[2].toInt();
    require(count >= 1 && count == call[2].toNumber(), "Take at least one, and only whole ones.", 3);
    player.pay("tokens_" + QString::number(count * rules["tokensEach"].toInt64()));
    player.grant(item + u':' + QString::number(count));
    return player.amountOf(item);
}

Value buyGanMaterial(Player& player, Call& call)
{
    sell(player, call, "elements");
    return success({{"gan", call[2].toInt()}});
}

Value buyTalentEssential(Player& player, Call& call)
{
    sell(player, call, "talent");
    return success();
}

Value buySenjutsuEssential(Player& player, Call& call)
{
    sell(player, call, "sage");
    return success({{"result", QString("You have bought %1 Diduv Seal Gan.").arg(call[2].toInt())},
                    {"tokens", player.amountOf("tokens")}});
}

Value buyRenameBadge(Player& player, Call& call)
{
    return success({{"badge", sell(player, call, "name")}});
}

const Service service("CharacterService", {{"buyGanMaterial", buyGanMaterial, keyFirst},
                                           {"buyTalentEssential", buyTalentEssential, keyFirst},
                                           {"buySenjutsuEssential", buySenjutsuEssential, keyFirst},
                                           {"buyRenameBadge", buyRenameBadge, keyFirst}});

} // namespace
} // namespace server::suppliesService
