// Hiring a friend or one of the village's people for the next battle.
#include "platform/data/Bytes.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/services/social/Friends.h"

namespace server::teammatesService {
namespace {

constexpr int mostTeammates = 2;

// The reply has the whole team, and the digest of its first id.
Value takeOn(Player& player, Call& call, const QString& fighter, const Value& name)
{
    // Both ways of hiring end here, so the limit holds for friends and hired people together. The
    // checks come before the team is stored. The new fighter is appended first, so the team in the
    // reply is never empty and has a first id to digest.
    QStringList team = recruitsOf(call, player);
    require(!team.contains(fighter), name.toString() + " is in your team already.");
    require(team.size() < mostTeammates, "Your team is full.");
    player.state.set("recruits", team << fighter);
    return success({{"recruiters", {team, bytes::sha256(team.first().toUtf8())}}});
}

// Turns the permission round.
Value recruitable(Player& player, Call&)
{
    // Stores the present answer as its opposite: one who is recruitable now stays home from here
    // on. The reply reads it afresh.
    player.notes("friends").set("stays_home", friends::isRecruitable(player));
    return success({{"recruitable", friends::isRecruitable(player)}});
}

// [.., friend]
Value recruitFriend(Player& player, Call& call)
{
    const Player hired = friends::friendOf(call, player, call[2]);
    const QString name = hired.state["name"].toString();
    const int lead = call.world.rules("friends")["recruitLevelsAbove"].toInt();
    require(friends::isRecruitable(hired), name + " doesn't wish to be recruited.");
    // With a lead of 5, a player of level 10 can hire up to level 15. A friend of level 18 is
    // refused with the level that would do, 18 - 5 = 13.
    require(hired.level() <= player.level() + lead,
            QString("%1 comes along once you are level %2.").arg(name).arg(hired.level() - lead));
    return takeOn(player, call, QString("char_%1").arg(hired.id), name);
}

Value offerOf(Call& call, const Value& id)
{
    // Offers lie in groups, and the first with this id is taken. An unknown id ends in the
    // refusal.
    for (const Value& group : call.world.table("gamedata")["recruit"]["data"]["npcs"])
        for (const Value& offer : group["detail"])
            if (offer["id"] == id)
                return offer;
    refuse("Nobody of that name is for hire.");
}

// [.., person]
Value recruitTeammate(Player& player, Call& call)
{
    const Value offer = offerOf(call, call[2]);
    require(player.isPremium() || !offer["premium"].toBool(), "You need to be premium user to recruit this NPC!");
    // Comes before the payment, so a full team or a person hired already is refused without
    // charge. A price in tokens goes before one in gold.
    const Value reply = takeOn(player, call, offer["id"].toString(), offer["name"]);
    player.pay(offer["price_token"].toBool() ? "tokens_" + offer["price_token"].toString()
                                             : "gold_" + offer["price_gold"].toString());
    return reply;
}

const Service ofFriends("FriendService", {{"recruitable", recruitable}, {"recruitFriend", recruitFriend}});
const Service ofPeople("CharacterService", {{"recruitTeammate", recruitTeammate}});

} // namespace
} // namespace server::teammatesService
