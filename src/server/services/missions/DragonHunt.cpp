// Five dragons, each called by a set of seven dragon balls, and caught with a scroll while its life is within a range.
// The numbers are in world/rules/hunts.json.
#include "platform/data/Integrity.h"
#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"
#include "server/common/Wares.h"

namespace server::dragonHuntService {
namespace {

const QString dragonMode = "dragon_hunt";

Value dragonRules(Call& call)
{
    return call.world.rules("hunts")["dragons"];
}

Value dragonCalled(Call& call, const Value& enemyId)
{
    for (const Value& boss : call.world.table("gamedata")["dragon_hunt"]["data"]["bosses"])
        if (boss["id"][0] == enemyId)
            return boss;
    refuse("There is no such dragon.");
}

// [character id, dragon, mode, agility, enemy stat text, digest, session key]
Value startBattle(Player& player, Call& call)
{
    const Value rules = dragonRules(call), dragon = dragonCalled(call, call[1]), mode = rules["modes"][call[2].toInt()];
    requireIntact(call[5] == digestOf({call[0], call[1], call[2], call[4], call[3]}));
    require(mode.isRecord(), "There is no such mode.");
    require(player.level() >= rules["level"].toInt(), "Dragons answer from level " + rules["level"].toString() + ".");
    cancelUnenteredBattle(player, dragonMode);

    const QStringList balls = dragon["requirement"].toStringList();
    require(std::ranges::all_of(balls, [&](const QString& ball) { return player.amountOf(ball) > 0; }),
            "You need all seven dragon balls of the " + dragon["name"].toString() + ".");
    const Value begins = rules["rangeBegins"];
    const int low = call.dice.bounded(begins[0].toInt(), begins[1].toInt() + 1);
    const int high = low + mode["wide"].toInt();
    const QString code = openBattle(player, call,
                                    {.mode = dragonMode,
                                     .price = balls + entriesOf(mode["price"]),
                                     .terms = Value::record({{"dragon", call[1]}, {"low", low}, {"high", high}})});
    return success(
        {{"code", code}, {"n1", low}, {"n2", high}, {"hash", digestOf({call[1], code, player.id, low, high})}});
}

// The game rounds the range's end up to whole points of life, and then the share that it reports: hence one more.
bool wasCaptured(Call& call, const Value& battle, int lifeLeft)
{
    const Value rules = dragonRules(call), terms = battle["terms"], used = battle["used"];
    const bool isInRange = lifeLeft >= terms["low"].toInt() && lifeLeft <= terms["high"].toInt() + 1;
    return lifeLeft > 0 && (used.contains(rules["sureScroll"]) || (used.contains(rules["scroll"]) && isInRange));
}

// [character id, dragon, code, digest, total damage, session key, report, mode, per cent of life at the capture or -1]
Value finishBattle(Player& player, Call& call)
{
    return settleBattle(player, {dragonMode, call[2], call[3], call[6]}, [&](const Value& battle) {
        const Value rules = dragonRules(call);
        Value chances = rules["chances"].copy();
        chances.set("pet", wasCaptured(call, battle, call[8].toInt()) ? 100 : 0);
        const int pay = player.level() * rules["goldPerLevel"].toInt();
        const QStringList rewards = dragonCalled(call, battle["terms"]["dragon"])["rewards"].toStringList();
        return victory(player, call, growingPay(call.world, player.level(), pay) + rollDrops(call, rewards, chances));
    });
}

// [.., consumable, amount]
Value buyMaterial(Player& player, Call& call)
{
    const Value rules = dragonRules(call);
    const int amount = call[3].toInt();
    require(rules["wares"].contains(call[2]), "That isn't sold here.");
    require(amount > 0, "Buy at least one.");
    checkHandOver(call, player, call[2].toString(), amount);
    player.pay("tokens_" + QString::number(amount * rules["tokensEach"].toInt64()));
    player.grant(call[2].toString() + u':' + QString::number(amount));
    return success({{"tokens", player.amountOf("tokens")}});
}

const Service service("DragonHuntEvent", {{"startBattle", startBattle, keyAt(6)},
                                          {"finishBattle", finishBattle, keyAt(5)},
                                          {"buyMaterial", buyMaterial}});

} // namespace
} // namespace server::dragonHuntService
