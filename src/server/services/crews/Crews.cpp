// A crew's harbour and hall, and its mini game. What clans and crews have in common is in Groups.cpp.
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/common/Season.h"
#include "server/services/crews/CrewWar.h"
#include "server/services/daily/Attendance.h"
#include "server/services/groups/Rules.h"

namespace server::crewsService {
namespace {

using namespace groups;

Group crewOf(const Player& player, Call& call)
{
    return Group::of(call, GroupKind::Crew, player);
}

// The phase is 1 on odd days of the month and 2 on even ones, so the 31st and the 1st after it are
// both phase 1. The season's number and the seconds left come from Season, not from the war's
// state.
Value clockOf(const CrewWar& war, Call& call)
{
    const Season season(call);
    return Value::record({{"season", season.number}, {"timestamp", season.secondsLeft}, {"phase", int(war.phase())}});
}

// Takes no player, unlike the other handlers here: the answer is the same for everybody.
Value season(Call& call)
{
    const CrewWar war = CrewWar::settled(call);
    return clockOf(war, call).set("rp1", war.rules["phaseRewards"][0]).set("rp2", war.rules["phaseRewards"][1]);
}

Value pool(Player&, Call& call)
{
    return Value::record({{"t", CrewWar::settled(call).state["pool"]}});
}

Value previousSeason(Player&, Call& call)
{
    // Settling comes first, since it ends a season that is over. Read without it, `previous` could
    // still be the one before that.
    const Value previous = CrewWar::settled(call).state["previous"];
    require(previous.isRecord(), "This is the first season.", NotThere);
    return previous;
}

// The crew's usual record of a member, with what only the player themselves is shown. Despite its
// name, `role_limit_at` is no point in time but a text such as "12 min", empty once the wait is
// over.
Value ownRecord(const CrewWar& war, const Group& crew, Player& player)
{
    return crew.memberRecord(player)
        .set("merit", player.amountOf("merit"))
        .set("role", int(war.roleOf(crew, player)))
        .set("role_limit_at", war.waitForRole(player));
}

Value ownCrew(Player& player, Call& call)
{
    const Group crew = crewOf(player, call);
    return Value::record({{"crew", crew.recordFor(player)}, {"char", ownRecord(CrewWar::settled(call), crew, player)}});
}

Value stamina(Player& player, Call& call)
{
    const CrewWar war = CrewWar::settled(call);
    return Value::record({{"char", ownRecord(war, crewOf(player, call), player)}, {"season", clockOf(war, call)}});
}

Value members(Player& player, Call& call)
{
    // Settled before the members are read, because the hours that are played now can still add to
    // the damage and kills listed below.
    const CrewWar war = CrewWar::settled(call);
    const Group crew = crewOf(player, call);
    Value records = Value::list();
    for (Player& member : crew.members())
        records.push(crew.memberRecord(member)
                         .set("role", int(war.roleOf(crew, member)))
                         .set("damage", crew.membership(member)["damage"].toInt64())
                         .set("boss_kill", crew.membership(member)["boss_kill"].toInt()));
    return Value::record({{"members", records}});
}

// The building is named by the part of the path where the route has its *. There is nothing to
// tell afterwards, so the answer is null.
Value upgradeBuilding(Player& player, Call& call)
{
    crewOf(player, call).upgradeBuilding(player, call[0].toString());
    return nullptr;
}

Value enlarge(Player& player, Call& call)
{
    return Value::record({{"max_members", crewOf(player, call).enlarge(player)}});
}

// {announcement}
Value announce(Player& player, Call& call)
{
    crewOf(player, call).announce(player, call.body["announcement"].toString());
    return Value::record({{"status", "ok"}});
}

// What is done to the character whose id ends the path.
template <auto deed>
Value toCharacter(Player& player, Call& call)
{
    (crewOf(player, call).*deed)(player, call[0]);
    return Value::record({{"status", "ok"}});
}

// The rule is read straight from the world's rules and not through CrewWar::settled, so looking at
// one's plays or starting a game doesn't settle the war.
Energy playsOf(Player& player, Call& call)
{
    crewOf(player, call);
    return Energy(player, call, "crew-mini-game", call.world.rules("crew-war")["miniGame"]["energy"]);
}

Value miniGame(Player& player, Call& call)
{
    return Value::record({{"energy", playsOf(player, call).amount()}});
}

// The game reports a loss too, so a play that is still open was cut short, and is had again for nothing.
Value startMiniGame(Player& player, Call& call)
{
    // Starting a game counts as coming today. Further games on the same day change nothing, as
    // attend counts a day once.
    attend(player, call);
    Energy plays = playsOf(player, call);
    // The play is paid for before it is noted below, so a player who has none left gets no open
    // game.
    if (!player.notes("crew")["play"].isRecord())
        plays.spend(1, "You have no plays left. They return with time.", Unpaid);
    // `c` and `t` together identify this play. A new start overwrites them, and a report on the
    // game before it is then refused by finishMiniGame.
    const Value play = Value::record({{"c", randomHex(16)}, {"t", call.now.toSecsSinceEpoch()}});
    player.notes("crew").set("play", play);
    return play;
}

// 1 is time, 2 a heart.
Value buyInMiniGame(Player& player, Call& call)
{
    CrewWar war = CrewWar::settled(call);
    // The prices are listed from 0 and the wares from 1: ware 2 has the price at index 1. A ware
    // without a number in that place is refused.
    const Value price = war.rules["miniGame"]["prices"][qsizetype(call[0].toInt()) - 1];
    require(price.isNumber(), "That isn't sold here.", NotThere);
    // Asked before the payment, so a refused purchase costs no tokens. The purchase isn't noted in
    // the play, which stays as startMiniGame made it.
    require(player.notes("crew")["play"].isRecord(), "No game is under way.", NotAllowed);
    war.payIntoPool(player, price.toInt());
    return Value::record({{"t", player.amountOf("tokens")}});
}

// {c, t, r, n, h}
Value finishMiniGame(Player& player, Call& call)
{
    const Value sent = call.body, play = player.notes("crew")["play"];
    // The digest is made of these four fields in this order; `h` itself is what they are compared
    // with.
    requireCrewDigest(call, {sent["c"], sent["t"], sent["r"], sent["n"]});
    // Only the play noted last can be finished, and its report must name both its token and its
    // starting second.
    require(play.isRecord() && play["c"] == sent["c"] && play["t"] == sent["t"], "That game is over.", NotAllowed);
    // Closed whether it was won or lost, and before the prize is granted: the same report sent
    // again finds no play, and the next start costs one.
    player.notes("crew").remove("play");
    const Value rewards = call.world.table("gamedata")["crew"]["data"]["minigame_rewards"];
    // Only `r` = 1 is a win. Any other result is answered with an empty list, not with a refusal.
    return Value::record({{"r", sent["r"] == 1 ? player.grant(rewards) : QStringList()}});
}

// A * in a path reaches its handler as call[0]. The handlers made from toCharacter differ only in
// the method of Group that they call.
const WebService crews("/crew", {{"/season", season},
                                 {"/season/pool", pool},
                                 {"/season/previous", previousSeason},
                                 {"/player/crew", ownCrew},
                                 {"/player/stamina", stamina},
                                 {"/player/crew/members", members},
                                 {"/upgrade/building/*", upgradeBuilding},
                                 {"/upgrade/max-members", enlarge},
                                 {"/announcements", announce},
                                 {"/request/*/invite", toCharacter<&Group::invite>},
                                 {"/player/kick/*", toCharacter<&Group::kick>},
                                 {"/player/promote-elder/*", toCharacter<&Group::promoteElder>},
                                 {"/player/switch-master/*", toCharacter<&Group::handOver>},
                                 {"/player/minigame", miniGame},
                                 {"/player/minigame/start", startMiniGame},
                                 {"/player/minigame/buy/*", buyInMiniGame},
                                 {"/player/minigame/finish", finishMiniGame}});

} // namespace
} // namespace server::crewsService
