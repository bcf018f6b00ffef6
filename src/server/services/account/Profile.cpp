// What a profile can change: element points, the name, the special class and the battle poses.
#include "server/Accounts.h"
#include "server/Service.h"

namespace server::profileService {
namespace {

Value priceFor(const Player& player, const Value& prices)
{
    return prices[player.isPremium() ? "premium" : "free"];
}

// [.., wind, fire, lightning, water, earth, free]; the last follows from the others.
Value setPoints(Player& player, Call& call)
{
    int argument = 2;
    qint64 left = player.level();
    for (const char* element : {"wind", "fire", "lightning", "water", "earth"}) {
        const qint64 points = call[argument++].toInt64();
        require(points >= 0 && points <= left, "You have one point for each level.");
        left -= points;
        player.state["points"].set(element, points);
    }
    return success();
}

// [key, id, name]. The game goes on with the name as it was sent, so that is the one that is stored.
Value rename(Player& player, Call& call)
{
    const QString name = call[2].toString();
    require(name == name.simplified(), "A name has single blanks, and none at its ends.");
    require(player.state["name"] != name, "That is your name already.");
    checkCharacterName(call, name, player.id);
    player.pay(priceFor(player, call.world.rules("gear")["rename"]));
    player.state.set("name", name);
    return success({{"result", "From now on your letters go to " + name + "."}});
}

// [.., the class's skill]
Value changeSpecialClass(Player& player, Call& call)
{
    const Value rules = call.world.rules("gear")["classChange"];
    const Value skill = call.world.table("skills")[call[2].toString()];
    require(skill["type"].toString() == "10", "There is no such class.");
    require(player.state["class"].toBool() || player.rank() >= rules["rankWithoutClass"].toInt(),
            "Your first class is earned in the Special Jounin exam.");
    require(player.state["class"] != skill["id"], "That is your class already.");
    player.pay(priceFor(player, rules));
    player.state.set("class", skill["id"]);
    return success({{"result", "Your class is now " + skill["name"].toString() + "."}});
}

Value poseNamedIn(Call& call)
{
    const Value pose = call.world.table("animation")[call[2].toString()];
    require(pose.isRecord(), "There is no such pose.");
    return pose;
}

// Those without a price are everybody's.
bool ownsPose(const Player& player, const Value& pose)
{
    return pose["price"].toInt() == 0 || player.amountOf(pose["id"].toString()) > 0;
}

// [.., pose]
Value buyAnimation(Player& player, Call& call)
{
    const Value pose = poseNamedIn(call);
    require(!ownsPose(player, pose), "You know that pose already.");
    require(!pose["premium"].toBool() || player.isPremium(), "That pose is for premium accounts.");
    player.pay("tokens_" + pose["price"].toString());
    player.grant(pose["id"]);
    return success();
}

// [.., pose]
Value useAnimation(Player& player, Call& call)
{
    const Value pose = poseNamedIn(call);
    require(ownsPose(player, pose), "You haven't learned that pose.");
    player.state["poses"].set(pose["category"].toString(), pose["id"]);
    return success();
}

const Service service("CharacterService", {{"setPoints", setPoints},
                                           {"rename", rename, keyFirst},
                                           {"changeSpecialClass", changeSpecialClass},
                                           {"buyAnimation", buyAnimation},
                                           {"useAnimation", useAnimation}});

} // namespace
} // namespace server::profileService
