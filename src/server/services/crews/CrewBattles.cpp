// The crew war: foes in phase 1, sieges and walls in phase 2.
#include "server/PageBoard.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/common/Battle.h"
#include "server/services/crews/CrewWar.h"
#include "server/services/daily/Attendance.h"
#include "server/services/groups/Rules.h"

namespace server::crewBattlesService {
namespace {

using namespace groups;

// Answers the game's requests about the crew war, checking each one and leaving the changes to
// CrewWar. A handler that acts builds a Front, which first plays the hours that are due, so that
// phase and owners are those of this moment. A foe takes two requests: startFoe spends the stamina
// and stores the castle in the battle's terms, and finishFoe reads it from there to count the
// kill. A siege takes one. What castles() tells a player is noted, and attack() and recover()
// compare it with the present state before the player pays. A mending needs the one-time value
// that recovery() has given out.
const QString foeMode = "crew";
constexpr int conflict = 409, tooSoon = 429; // to the game, 406 on an attack means that the castle is the crew's own

// The war, as one of its members takes part in it.
struct Front {
    Front(Player& player, Call& call)
        : player(player), war(CrewWar::settled(call)), crew(Group::of(call, GroupKind::Crew, player))
    {
    }

    void requirePhase(CrewWar::Phase phase) const
    {
        // Phases count from 1, so the number in the message is the enum's own value.
        require(war.phase() == phase, QString("Phase %1 is over for today.").arg(phase), conflict);
    }

    // A view that has stood open over midnight sends the old phase's request, to the new one's path.
    void requireStartOf(CrewWar::Phase phase, const Value& sent) const
    {
        // Only the start of a foe battle sends `e`, so the body shows which phase the player had
        // in view. On a siege day, a body with `e` that arrives at the siege's path is refused
        // here as phase 1; the second check alone would let it through as an attack.
        requirePhase(sent.has("e") ? CrewWar::Foes : CrewWar::Sieges);
        requirePhase(phase);
    }

    Value ownCastle(const Value& id) const
    {
        // The phase comes first, so on a day of foes the answer is about the phase and not about
        // the owner. The record returned is the war's own: what switchRole and recover change in
        // it changes the castle.
        requirePhase(CrewWar::Sieges);
        const Value castle = war.castle(id);
        require(castle["owner"] == crew.id, "This castle is not your crew's.", conflict);
        return castle;
    }

    SpentEnergy spendStamina(Call& call)
    {
        attend(player, call);
        // The same figure is the least that companions() asks of each companion, though only the
        // player pays it.
        return crew.stamina(player).spend(war.rules["stamina"].toInt(), "Stamina is not enough", Unpaid);
    }

    // More for the tea house, and for the damage that the member has dealt this season.
    int grantMerit(const Value& rule)
    {
        // The last step that has been reached counts, not the sum, so the steps must be listed by
        // rising damage. With 5 percent from 1000 and 10 percent from 5000, a member with 6000
        // gets 10.
        int percent = 0;
        for (const Value& step : war.shown["damage_bonus"])
            if (crew.membership(player)["damage"].toInt64() >= step["damage"].toInt64())
                percent = step["percent"].toInt();
        // The percentages are added before they are applied, and fractions are dropped: 45 merit
        // with 10 percent for damage and 5 for the tea house gives 45 * 115 / 100 = 51.75, so 51.
        const int merit = int(atLevel(rule, player.level()) * (100 + percent + war.bonusOf(crew, "tea_house")) / 100);
        player.grant("merit_" + QString::number(merit));
        return merit;
    }

    // In points of the wall. The view of `recovery` and the mending itself both take the sum from
    // here, so they agree.
    int freeMending() const { return war.rules["mending"]["free"].toInt() + war.bonusOf(crew, "bath_house"); }

    Player& player;
    // Must stay declared before `crew`: members are initialised in this order, so the war is
    // settled before the crew is looked up.
    CrewWar war;
    Group crew;
};

Value castleRecord(const CrewWar& war, const Value& castle)
{
    // A disbanded crew's id can still stand in the castle, hence the 0 when no owner is found. Ids
    // begin at 1 and the list of rewards at 0.
    return Value::record({{"id", castle["id"]},
                          {"name", war.nameOf(castle)},
                          {"owner_id", war.ownerOf(castle) ? castle["owner"] : 0},
                          {"owner_name", war.ownerNameOf(castle)},
                          {"wall_hp", castle["wall"]},
                          {"defender_hp", castle["defenders"]},
                          {"reward", war.rules["castleRewards"][castle["id"].toInt() - 1]}});
}

// Notes what the player is told of a castle. They pay for what they have read, so a request that would do something
// else by now is refused.
void noteTold(Player& player, const Value& castle)
{
    player.notes("castles").set(castle["id"].toString(),
                                Value::record({{"owner", castle["owner"]}, {"wall", castle["wall"]}}));
}

Value lastToldOf(Player& player, const Value& castle)
{
    // Who has never been told of this castle is compared with the castle as it is, and so isn't
    // refused.
    return player.notes("castles")[castle["id"].toString()].orElse(castle);
}

// All of them, or the one whose id ends the path.
Value castles(Player& player, Call& call)
{
    const CrewWar war = CrewWar::settled(call);
    const bool isOne = !call[0].toString().isEmpty();
    Value records = Value::list();
    for (const Value& castle : isOne ? Value::list({war.castle(call[0])}) : war.state["castles"]) {
        records.push(castleRecord(war, castle));
        noteTold(player, castle);
    }
    Value reply = Value::record({{"castles", records}});
    // The news belongs to the war as a whole and is left out when a single castle is asked for.
    if (!isOne)
        reply.set("a", war.state["news"]);
    return reply;
}

Value ranks(Player&, Call& call)
{
    std::vector<Value> rows;
    for (const auto& [id, kills] : CrewWar::settled(call).castle(call[0])["kills"].fields())
        if (const auto crew = Group::find(call, GroupKind::Crew, Value(id)))
            rows.push_back(Value::record({{"id", crew->id},
                                          {"name", crew->name()},
                                          {"total_members", crew->state["members"].size()},
                                          {"max_members", crew->state["max_members"]},
                                          {"boss_killed", kills}}));
    // Being stable, it leaves crews with equal kills in the order of the record, and
    // awardToBestHunter lets the first of equals win too. So the crew in the top row is the one
    // that would get the castle.
    std::ranges::stable_sort(rows, std::greater(), [](const Value& row) { return row["boss_killed"].toInt(); });
    return Value::record({{"crews", Value::list(rows)}, {"total", rows.size()}});
}

// Doesn't touch the war, so it answers in either phase. Worn-out members are listed as well;
// companions() drops them when the battle starts.
Value attackers(Player& player, Call& call)
{
    cancelUnenteredBattle(player, foeMode);
    const Group crew = Group::of(call, GroupKind::Crew, player);
    Value records = Value::list();
    for (Player& member : crew.members())
        if (member.id != player.id)
            records.push(crew.memberRecord(member));
    return Value::record({{"members", records}});
}

// Of those who were asked, the members who aren't worn out. It costs them nothing.
Value companions(const Front& front, const Value& asked)
{
    Value ids = Value::list();
    for (const Value& entry : asked) {
        const int id = entry.toInt();
        // Entries that don't fit are passed over without an error. The limit counts only those
        // accepted: with room for two, asking for 7, 9 and 11 while 7 is worn out gives 9 and 11.
        if (id == front.player.id || ids.contains(id) || !front.crew.state["members"].contains(id) ||
            ids.size() >= front.war.rules["foe"]["companions"].toInt())
            continue;
        if (Player member = front.crew.member(id);
            front.crew.stamina(member).amount() >= front.war.rules["stamina"].toInt())
            ids.push(id);
    }
    return ids;
}

// {b, c, t, f, e, h}
Value startFoe(Player& player, Call& call)
{
    const Value sent = call.body;
    cancelUnenteredBattle(player, foeMode);
    Front front(player, call);
    front.requireStartOf(CrewWar::Foes, sent);
    requireCrewDigest(call, {player.id, sent["b"], sent["t"], sent["c"], sent["e"]});
    // A foe is known by the first entry of its `id`; the game sends that entry as `e`.
    const auto leads = [&](const Value& boss) { return boss["id"][0] == sent["e"]; };
    require(std::ranges::any_of(front.war.shown["boss"], leads), "No such foe is at the castles.", BadInput);

    // Taken from the record that was found, not from the request, so the terms can only name a
    // castle that exists.
    const Value castle = front.war.castle(sent["c"])["id"];
    // The stamina is spent while the arguments are built, after all the checks above, so a request
    // that they refuse costs none.
    const QString code = openBattle(player, call,
                                    {.mode = foeMode,
                                     .terms = Value::record({{"castle", castle}}),
                                     .code = sent["b"].toString(),
                                     .energy = front.spendStamina(call)});
    return Value::record({{"b", code}, {"c", castle}, {"t", sent["t"]}, {"f", companions(front, sent["f"])}});
}

// {b, s: the report, h}
Value finishFoe(Player& player, Call& call)
{
    // No phase is required here, so a battle that was begun before midnight isn't turned away for
    // ending after it.
    return settleBattle(player, {foeMode, call.body["b"], call.body["h"], call.body["s"]}, [&](const Value& battle) {
        Front front(player, call);
        const int damage = front.war.beatFoe(front.crew, player, front.war.castle(battle["terms"]["castle"]));
        // Comes after beatFoe, which has already added this foe's damage, so the kill that reaches
        // a step of the bonus is paid at that step.
        const int merit = front.grantMerit(front.war.rules["foe"]["merit"]);
        return Value::record({{"data", Value::record({{"m", merit}, {"d", damage}})}});
    });
}

// {c, b, t, h}
Value attack(Player& player, Call& call)
{
    const Value sent = call.body;
    Front front(player, call);
    front.requireStartOf(CrewWar::Sieges, sent);
    requireCrewDigest(call, {player.id, sent["b"], sent["t"], sent["c"]});
    const Value castle = front.war.castle(sent["c"]);
    require(castle["owner"] != front.crew.id, "Your crew holds this castle.", NotAllowed);
    require(front.war.roleOf(front.crew, player) == CrewWar::Attacker, "A defender stays on the wall.", conflict);
    // Without this, a player could pay stamina to strike a crew other than the one they saw as the
    // owner.
    require(castle["owner"] == lastToldOf(player, castle)["owner"], "The castle has changed hands meanwhile.",
            conflict);
    front.spendStamina(call);

    // Both names are read before the blow. If it takes the castle, the owner is already the
    // player's crew afterwards, and winner and loser would bear the same name.
    const QString ours = front.crew.name(), theirs = front.war.ownerNameOf(castle);
    const CrewWar::Blow blow = front.war.attack(front.crew, player, castle, call.dice);
    return Value::record({{"b", sent["b"]},
                          {"w", blow.isWon ? ours : theirs},
                          {"l", blow.isWon ? theirs : ours},
                          {"d", blow.damage},
                          {"m", front.grantMerit(front.war.rules["siege"]["merit"])},
                          {"s", front.crew.stamina(player).amount()}});
}

// Of any castle: the game asks before it knows that one has been lost, and then says so itself.
Value defenders(Player& player, Call& call)
{
    const Front front(player, call);
    front.requirePhase(CrewWar::Sieges);
    Value records = Value::list();
    for (const Player& guard : front.war.guardsOf(front.war.castle(call[0]))) {
        const Value rule = front.war.rules["guardHp"];
        // With base 100, 10 per level and 3 per point of earth, a guard of level 5 with 4 points
        // has 150 + 12 = 162.
        const double hp =
            atLevel(rule, guard.level()) + rule["perEarth"].toInt() * guard.state["points"]["earth"].toInt();
        records.push(Value::record({{"id", guard.id}, {"name", nameOf(guard)}, {"level", guard.level()}, {"hp", hp}}));
    }
    return Value::record({{"defenders", records}});
}

// An attacker mans this castle; a defender leaves whichever they man.
Value switchRole(Player& player, Call& call)
{
    const Front front(player, call);
    const Value castle = front.ownCastle(call[0]);
    const QString wait = front.war.waitForRole(player);
    require(wait.isEmpty(), "You can change your role again in " + wait + ".", tooSoon);
    player.notes("crew").set("roleFreeAt", call.now.toSecsSinceEpoch() + front.war.rules["roleSeconds"].toInt());

    // For an attacker postOf is empty, so there is no list and the other branch runs. For a
    // defender the search can't fail, since postOf only returns a castle whose guards include
    // them.
    if (Value guards = front.war.postOf(front.crew, player)["guards"]; guards.isList())
        guards.removeAt(int(std::ranges::find(guards, Value(player.id)) - guards.begin()));
    else
        castle["guards"].push(player.id);
    return "ok";
}

Value recovery(Player& player, Call& call)
{
    const Front front(player, call);
    front.ownCastle(call[0]);
    Value notes = player.notes("crew");
    // The value stays until a mending uses it up, so opening the view twice doesn't spoil the
    // first one.
    if (!notes.has("once"))
        notes.set("once", randomHex(16));
    return Value::record({{"n", notes["once"]},
                          {"t", player.amountOf("tokens")},
                          {"a", front.freeMending()},
                          {"f", front.war.waitForMending(player)},
                          {"g", player.amountOf(front.war.rules["mending"]["gourd"].toString())}});
}

// Answers how much of the wall that buys.
int payForMending(Front& front, Call& call, int kind)
{
    // These are the values of `r` in the request; anything else is refused below.
    enum Kind { Free = 1, Gourd, Tokens };
    const Value rule = front.war.rules["mending"];
    if (kind == Gourd) {
        charge(front.player, rule["gourd"]);
        return rule["byGourd"].toInt();
    }
    if (kind == Tokens) {
        // These tokens aren't lost: the pool raises the prizes at the season's end.
        front.war.payIntoPool(front.player, rule["tokens"].toInt());
        return rule["byTokens"].toInt();
    }
    require(kind == Free, "Walls aren't mended that way.", BadInput);
    const QString wait = front.war.waitForMending(front.player);
    require(wait.isEmpty(), "You can claim again in " + wait + ".", tooSoon);
    front.player.notes("crew").set("mendsFreeAt", call.now.toSecsSinceEpoch() + rule["freeSeconds"].toInt());
    return front.freeMending();
}

// {r, t, h}. The digest covers the one-time value of `recovery`, so the same request mends once.
Value recover(Player& player, Call& call)
{
    Value notes = player.notes("crew");
    requireIntact(notes.has("once"));
    requireCrewDigest(call, {player.id, call.body["r"], call.body["t"], notes["once"]});
    notes.remove("once");
    Front front(player, call);
    const Value castle = front.ownCastle(call[0]);
    require(castle["wall"].toInt() < CrewWar::whole, "The wall is whole.", NotAllowed);
    // A wall that has sunk since is no obstacle, only one that has risen: told 400, the player may
    // mend at 300 but not at 500.
    require(castle["wall"].toInt() <= lastToldOf(player, castle)["wall"].toInt(),
            "Somebody else has mended the wall meanwhile.", conflict);
    const int life = payForMending(front, call, call.body["r"].toInt());
    CrewWar::mend(castle, life);
    // Keeps the player's next mending from being refused because of the points they have just
    // added themselves.
    noteTold(player, castle);
    // `a` is what was bought. The wall stops at whole, so `w` may have risen by less.
    return Value::record({{"a", life}, {"w", castle["wall"]}});
}

Value liveRanking(Call& call)
{
    const CrewWar war = CrewWar::settled(call);
    Value rows = Value::list();
    // The same order by which settleSeason gives out the places, so the page shows how the prizes
    // would fall now.
    for (const Group& crew : war.ranking())
        rows.push({crew.name(), war.damageOf(crew)});
    return rows;
}

const PageBoard page("leaderboard", "Crew war damage", liveRanking);
const WebService battles("/crew/battle", {{"/castles/*", castles},
                                          {"/castles/*/ranks", ranks},
                                          {"/castles/*/defenders", defenders},
                                          {"/castles/*/recovery", recovery},
                                          {"/castles/*/recover", recover},
                                          {"/role/switch/*", switchRole},
                                          {"/attackers", attackers},
                                          {"/phase1/start", startFoe},
                                          {"/phase1/finish", finishFoe},
                                          {"/phase2/start", attack}});

} // namespace
} // namespace server::crewBattlesService
