// The castles, and what a member does to them.
#include "server/services/crews/CrewWar.h"

#include "platform/data/Integrity.h"
#include "server/common/Marks.h"
#include "server/services/groups/Rules.h"

#include <QRandomGenerator>

namespace server {
namespace {

// Keeps the castles' records and carries out what members do to them. Requests come in through
// settled(), which plays the hours that are due before it hands over the war. Foes and sieges both
// end in countDamage, which feeds the ranking and the prizes. A castle changes owner in handOver
// alone, whether it fell in a siege or went to the best hunters. Owners and guards are looked up
// anew each time, so a disbanded crew or a member who has left counts for nothing.
QString minutesOf(qint64 seconds)
{
    // Rounded up, so 61 seconds read as 2 min and a wait never shows as 0. An empty text means
    // that there is no wait, and callers test for just that.
    return seconds > 0 ? QString::number((seconds + 59) / 60) + " min" : QString();
}

} // namespace

double atLevel(const Value& rule, int level)
{
    return rule["base"].toNumber() + rule["perLevel"].toNumber() * level;
}

void requireCrewDigest(const Call& call, const Value& fields)
{
    requireIntact(call.body["h"] == crewDigest(fields));
}

// Plays no hours by itself; settled() does. `time` starts at the present, and settle() moves it
// from hour to hour, so that log entries carry the hour in which things happened.
CrewWar::CrewWar(Call& call)
    : rules(call.world.rules("crew-war")), shown(call.world.table("gamedata")["crew"]["data"]),
      state(call.shared("crew-war")), call(call), time(call.now)
{
}

CrewWar CrewWar::settled(Call& call)
{
    CrewWar war(call);
    war.settle();
    return war;
}

Value CrewWar::castle(const Value& id) const
{
    // Castle 1 stands at index 0.
    const Value found = state["castles"][qsizetype(id.toInt()) - 1];
    require(found.isRecord(), "There is no such castle.", groups::NotThere);
    return found;
}

// A crew that has been disbanded holds nothing.
std::optional<Group> CrewWar::ownerOf(const Value& castle) const
{
    return Group::find(call, GroupKind::Crew, castle["owner"]);
}

QString CrewWar::ownerNameOf(const Value& castle) const
{
    const std::optional<Group> owner = ownerOf(castle);
    return owner ? owner->name() : "Nobody";
}

std::vector<Player> CrewWar::guardsOf(const Value& castle) const
{
    std::vector<Player> guards;
    if (const std::optional<Group> owner = ownerOf(castle))
        for (const Value& id : castle["guards"])
            if (owner->state["members"].contains(id))
                guards.push_back(call.character(id));
    return guards;
}

Value CrewWar::postOf(const Group& crew, const Player& member) const
{
    // A post counts only while the crew owns the castle. The empty value at the end is what makes
    // somebody an attacker in roleOf.
    for (const Value& castle : state["castles"])
        if (castle["owner"] == crew.id && castle["guards"].contains(member.id))
            return castle;
    return {};
}

CrewWar::Role CrewWar::roleOf(const Group& crew, const Player& member) const
{
    return postOf(crew, member).isRecord() ? Defender : Attacker;
}

int CrewWar::bonusOf(const Group& crew, const QString& building) const
{
    // The table is keyed by button, so the building has to be searched for by its `upgradeId`. Its
    // amounts are indexed by the crew's level of it: of 0, 5 and 10, level 2 gives 10.
    for (const auto& [button, entry] : shown["building"].fields())
        if (entry["upgradeId"] == building)
            return entry["amount"][crew.state["buildings"][building].toInt()].toInt();
    return 0;
}

int CrewWar::strengthOf(const Group& crew, const Player& member, const Value& rule) const
{
    return int(atLevel(rule, member.level()) * (100 + bonusOf(crew, "training_centre")) / 100);
}

void CrewWar::countDamage(const Group& crew, const Player& member, int damage)
{
    const QString key = QString::number(crew.id);
    // Two tallies: the crew's decides its place, the member's decides their merit bonus and
    // whether they share in the prizes.
    state["damage"].set(key, state["damage"][key].toInt64() + damage);
    Value figures = crew.membership(member);
    figures.set("damage", figures["damage"].toInt64() + damage);
}

int CrewWar::beatFoe(const Group& crew, const Player& member, const Value& castle)
{
    const QString key = QString::number(crew.id);
    castle["kills"].set(key, castle["kills"][key].toInt() + 1);
    Value figures = crew.membership(member);
    figures.set("boss_kill", figures["boss_kill"].toInt() + 1);
    const int damage = strengthOf(crew, member, rules["foe"]["damage"]);
    countDamage(crew, member, damage);
    return damage;
}

// The attacker meets one of the guards, if there are any. What the wall can't take falls on the defenders.
CrewWar::Blow CrewWar::attack(Group& crew, const Player& member, Value castle, QRandomGenerator& dice)
{
    const Value rule = rules["siege"];
    const std::vector<Player> guards = guardsOf(castle);
    const int guardLevel = guards.empty() ? 0 : guards[dice.bounded(quint32(guards.size()))].level();
    const double weight = member.level() * rule["attackerWeight"].toNumber();
    // A guard's level is weighed against the attacker's weighted one. Level 20 at weight 1.5 makes
    // 30, and against a guard of level 10 wins 30 times in 40.
    const bool isWon = dice.generateDouble() * (weight + guardLevel) < weight;
    const int share = isWon ? 100 : rule["lostPercent"].toInt();

    const int force = std::max(1, strengthOf(crew, member, rule["life"]) * share / 100);
    // A force of 50 against a wall of 30 leaves the wall at 0 and takes 20 from the defenders.
    const int onWall = std::min(force, castle["wall"].toInt());
    castle.set("wall", castle["wall"].toInt() - onWall);
    castle.set("defenders", std::max(0, castle["defenders"].toInt() - (force - onWall)));
    const int damage = strengthOf(crew, member, rule["damage"]) * share / 100;
    countDamage(crew, member, damage);
    if (castle["defenders"].toInt() > 0)
        return {isWon, damage};

    if (!member.isVillager() || !crew.isRunByVillagers())
        crew.log(groups::nameOf(member) + " took " + nameOf(castle) + ".", time);
    // Must come before handOver, after which ownerNameOf would name the new owner. The names are
    // escaped because the news is markup.
    state.set("news", QString("<b>%1</b> has taken %2 from %3.")
                          .arg(crew.name().toHtmlEscaped(), nameOf(castle), ownerNameOf(castle).toHtmlEscaped()));
    handOver(castle, crew);
    // Taking the castle counts as a win even if the duel with the guard was lost.
    return {true, damage};
}

// It is whole again, and the crew's villagers man it as far as they are free.
void CrewWar::handOver(Value castle, const Group& crew)
{
    if (std::optional<Group> loser = ownerOf(castle); loser && loser->id != crew.id && !loser->isRunByVillagers())
        loser->log(nameOf(castle) + " was lost to " + crew.name() + ".", time);
    // Done before the loop, since roleOf looks at the castles that the crew owns by now. A
    // villager who mans another of them stays there.
    castle.set("owner", crew.id).set("wall", whole).set("defenders", whole).set("guards", Value::list());
    for (const Player& member : crew.members())
        if (member.isVillager() && roleOf(crew, member) == Attacker &&
            castle["guards"].size() < rules["villagers"]["guards"].toInt())
            castle["guards"].push(member.id);
}

void CrewWar::mend(Value castle, int life)
{
    castle.set("wall", std::min(whole, castle["wall"].toInt() + life));
}

void CrewWar::payIntoPool(Player& payer, int tokens)
{
    // Charged first, so the pool grows only after the payment.
    charge(payer, "tokens_" + QString::number(tokens));
    state.set("pool", state["pool"].toInt() + tokens);
}

QString CrewWar::waitForRole(Player& player) const
{
    return minutesOf(secondsUntil(call, player.notes("crew"), "roleFreeAt", rules["roleSeconds"].toInt64()));
}

QString CrewWar::waitForMending(Player& player) const
{
    // `mendsFreeAt` is set to this many seconds from the time of the claim, so no real wait is
    // longer.
    const qint64 longest = rules["mending"]["freeSeconds"].toInt64();
    return minutesOf(secondsUntil(call, player.notes("crew"), "mendsFreeAt", longest));
}

} // namespace server
