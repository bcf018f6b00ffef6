// Battles between friends, and the shop that takes the kunai won in them. See world/rules/friends.json.
#include "platform/data/Bytes.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"
#include "server/common/Wares.h"
#include "server/services/social/Friends.h"

namespace server::challengesService {
namespace {

const QString challengeMode = "friendly", kunai = "material_1002";

// [character id, friend, digest of the other three, session key]
Value startBerantem(Player& player, Call& call)
{
    // The digest is taken over character id, friend and session key, joined in this order with
    // nothing between them.
    requireIntact(call[2] == bytes::sha256((call[0].toString() + call[1].toString() + call[3].toString()).toUtf8()));
    const int level = call.world.rules("friends")["challenge"]["level"].toInt();
    require(player.level() >= level, QString("You must be at least Lv. %1 to Challenge your friend").arg(level));
    // The friend is looked up before the battle is opened, so that a refusal there leaves no
    // battle behind.
    const Player rival = friends::friendOf(call, player, call[1]);
    return success({{"battle_code", openBattle(player, call, {.mode = challengeMode})}, {"friend_id", rival.id}});
}

// [character id, code, digest, session key, report]
Value endBerantem(Player& player, Call& call)
{
    // The rewards are worked out in a callback, which leaves it to settleBattle whether and when
    // they are granted.
    return settleBattle(player, {challengeMode, call[1], call[2], call[4]}, [&](const Value&) {
        return victory(player, call,
                       call.world.rules("friends")["challenge"]["rewards"].toStringList() +
                           strayDragonBall(player, call, challengeMode));
    });
}

Value getItems(Player&, Call& call)
{
    return success({{"items", call.world.rules("friends")["shop"]}});
}

// [.., offer]
Value buyItem(Player& player, Call& call)
{
    const Value offers = call.world.rules("friends")["shop"];
    // The client names only the id of an offer; item and price come from the rules.
    const auto offer = std::ranges::find(offers, call[2], [](const Value& each) { return each["id"]; });
    require(offer != offers.end(), "That is not on offer.");
    // The item is settled for the player's gender first, so that the check and the grant concern
    // the same one. The check comes before the payment, so a refusal there costs nothing. A price
    // of 5 is paid as "material_1002:5".
    const QString item = player.gendered((*offer)["item"].toString());
    checkHandOver(call, player, item);
    player.pay(kunai + u':' + (*offer)["price"].toString());
    return success({{"reward", player.grant(item)}, {"kunai", player.amountOf(kunai)}});
}

// In both battle calls the session key is the fourth argument, hence keyAt(3).
const Service service("FriendService", {{"startBerantem", startBerantem, keyAt(3)},
                                        {"endBerantem", endBerantem, keyAt(3)},
                                        {"getItems", getItems},
                                        {"buyItem", buyItem}});

} // namespace
} // namespace server::challengesService
