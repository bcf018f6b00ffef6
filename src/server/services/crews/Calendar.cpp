// The hours that pass while nobody looks, and the season's end.
#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Season.h"
#include "server/services/crews/CrewWar.h"
#include "server/services/events/BoardPrizes.h"

#include <QRandomGenerator>

namespace server {

// A villager in a crew.
struct CrewWar::Hand {
    Group crew;
    Player villager;
    double chance; // of doing something in an hour
    qint64 since;
};

namespace {

constexpr int secondsOfAnHour = 3600, hoursOfADay = 24;

QDate firstOfMonth(QDate day)
{
    return {day.year(), day.month(), 1};
}

const Settlement endedCrewSeason("crews", [](Player& player, Call& call) {
    if (player.state["crew"].isRecord())
        CrewWar::settled(call);
});

} // namespace

// `until` is the first hour that hasn't been played, `day` the last day that has begun: who travels meets midnight
// twice, or not at all. Of the months in which nobody has looked only the last is played, since the game shows it.
void CrewWar::settle()
{
    const QDate lastMonth = firstOfMonth(call.now.date()).addMonths(-1);
    if (!state.has("until"))
        beginSeason(Season(call).number > 1 ? lastMonth : firstOfMonth(call.now.date()));
    if (!state.has("day")) // as in older saved games, whose days were those of UTC
        state.set("day", call.moment(state["until"]).toUTC().date().toString(Qt::ISODate));

    const qint64 until = state["until"].toInt64(); // where clocks go by the half hour, those hours began between
    state.set("until", until - (until + call.now.offsetFromUtc()) % secondsOfAnHour);

    if (isAhead(call, state["until"]))
        returnToPresent();

    std::optional<std::vector<Hand>> hands;
    while (state["until"].toInt64() + secondsOfAnHour <= call.now.toSecsSinceEpoch()) {
        if (!hands)
            hands = villagersInCrews();
        time = call.moment(state["until"]);
        playHour(*hands);
        time = time.addSecs(secondsOfAnHour);
        state.set("until", time.toSecsSinceEpoch());
        const QDate day = QDate::fromString(state["day"].toString(), Qt::ISODate);
        if (time.date() <= day)
            continue;
        if (phaseOn(day) == Foes)
            for (const Value& castle : state["castles"])
                awardToBestHunter(castle);
        if (const QDate month = firstOfMonth(time.date()); month != firstOfMonth(day)) {
            settleSeason(day);
            beginSeason(std::max(month, lastMonth));
        } else {
            beginDay(time.date());
        }
    }
    time = call.now;
}

// The clock was ahead, and hours come again. So that nobody meets rivals who have had them twice, the villagers' crews
// start anew.
void CrewWar::returnToPresent()
{
    const qint64 secondsOfToday = call.startOf(call.now.date()).secsTo(call.now);
    state.set("until", call.now.toSecsSinceEpoch() - secondsOfToday % secondsOfAnHour);
    for (const Group& crew : Group::all(call, GroupKind::Crew))
        if (crew.isRunByVillagers())
            state["damage"].remove(QString::number(crew.id));
    beginDay(call.now.date());
}

void CrewWar::beginSeason(QDate firstDay)
{
    Value castles = Value::list();
    for (int id = 1; id <= shown["castle"].size(); ++id)
        castles.push(Value::record({{"id", id}, {"owner", 0}}));
    state.set("until", call.startOf(firstDay).toSecsSinceEpoch()).set("castles", castles);
    state.set("damage", Value::record()).set("foeWinners", Value::list()).set("pool", 0);
    beginDay(firstDay);
}

void CrewWar::beginDay(QDate day)
{
    state.set("day", day.toString(Qt::ISODate)).set("news", rules["news"][phaseOn(day) - 1]);
    if (phaseOn(day) == Foes)
        for (Value castle : state["castles"])
            castle.set("wall", whole)
                .set("defenders", whole)
                .set("guards", Value::list())
                .set("kills", Value::record());
}

// Of two with as many, the crew that began first. A castle at which nobody has fought stays with its owner.
void CrewWar::awardToBestHunter(const Value& castle)
{
    std::optional<Group> best;
    int most = 0;
    for (const auto& [id, kills] : castle["kills"].fields()) {
        if (const auto crew = Group::find(call, GroupKind::Crew, Value(id)); crew && kills.toInt() > most) {
            best = crew;
            most = kills.toInt();
        }
    }
    if (!best)
        return;
    if (castle["owner"] != best->id && !best->isRunByVillagers())
        best->log("The crew took " + nameOf(castle) + ", having beaten the most foes there.", time);
    handOver(castle, *best);
    if (!state["foeWinners"].contains(best->id))
        state["foeWinners"].push(best->id);
}

// The villagers' own crews have always been there; in a player's crew they work from the hour in which they joined.
std::vector<CrewWar::Hand> CrewWar::villagersInCrews() const
{
    const double perHour = rules["villagers"]["deedsPerDay"].toNumber() / hoursOfADay;
    std::vector<Hand> hands;
    for (const Group& crew : Group::all(call, GroupKind::Crew))
        for (const Player& member : crew.members())
            if (member.isVillager()) {
                const Value joined = crew.membership(member)["joined"];
                hands.push_back({crew, member, perHour * member.state["villager"]["zeal"].toNumber(),
                                 crew.isRunByVillagers() || isAhead(call, joined) ? 0 : joined.toInt64()});
            }
    return hands;
}

// The dice depend on the hour alone, so it doesn't matter when somebody looks.
void CrewWar::playHour(std::vector<Hand>& hands)
{
    const qint64 seconds = time.toSecsSinceEpoch();
    QRandomGenerator dice(quint32(seconds / secondsOfAnHour));
    for (Hand& hand : hands)
        if (dice.generateDouble() < hand.chance && hand.since <= seconds)
            act(hand, time.date(), dice);
}

// A crew keeps mostly to one castle a day.
void CrewWar::act(Hand& hand, QDate day, QRandomGenerator& dice)
{
    const Value rule = rules["villagers"], castles = state["castles"];
    const bool strays = dice.bounded(100) < rule["strayPercent"].toInt();
    const Value target = castles[strays ? dice.bounded(castles.size()) : (hand.crew.id + day.day()) % castles.size()];

    if (phaseOn(day) == Foes) {
        beatFoe(hand.crew, hand.villager, target);
    } else if (const Value post = postOf(hand.crew, hand.villager); post.isRecord()) {
        mend(post, rule["mends"].toInt());
        state.set("pool", state["pool"].toInt() + rule["tokensPerMending"].toInt());
    } else if (target["owner"] != hand.crew.id) {
        attack(hand.crew, hand.villager, target, dice);
    }
}

std::vector<Group> CrewWar::ranking() const
{
    std::vector<Group> crews = Group::all(call, GroupKind::Crew);
    std::ranges::stable_sort(crews, std::greater(), [this](const Group& crew) { return damageOf(crew); });
    return crews;
}

void CrewWar::settleSeason(QDate lastDay)
{
    const Season season(call, lastDay);
    for (int rank = 0; const Group& crew : ranking()) {
        sendPrizes(crew, ++rank, season);
        for (const Player& member : crew.members())
            crew.membership(member).set("damage", 0).set("boss_kill", 0);
    }

    Value holders = Value::list();
    for (const Value& castle : state["castles"])
        holders.push(Value::record({{"name", nameOf(castle)},
                                    {"owner_p2_name", ownerNameOf(castle)},
                                    {"reward", rules["castleRewards"][holders.size()]}}));
    const Value foeRewards = Value::record({{"phase1", rules["phaseRewards"][0].copy()}});
    state.set("previous", Value::record({{"s", season.number}, {"r", foeRewards}, {"c", holders}}));
}

// Only for the members who have fought, and were there before the last day.
void CrewWar::sendPrizes(const Group& crew, int rank, const Season& season)
{
    std::vector<Player> fighters;
    for (const Player& member : crew.members())
        if (crew.membership(member)["damage"].toInt64() > 0 && crew.hadJoinedBefore(member, season.lastDay))
            fighters.push_back(member);
    if (fighters.empty())
        return;

    QStringList prizes, held;
    if (const Value prize = prizeOfPlace(shown["token_pool"], rank); prize.isRecord()) {
        const qint64 pool = shown["token_pool"]["base"].toInt64() + state["pool"].toInt64();
        prizes << "tokens_" + QString::number(pool * prize["token"].toInt() / 100 / std::ssize(fighters))
               << "merit_" + prize["merit"].toString();
    }
    if (state["foeWinners"].contains(crew.id))
        prizes << rules["phaseRewards"][0].toStringList();
    for (const Value& castle : state["castles"]) {
        if (castle["owner"] != crew.id)
            continue;
        held << nameOf(castle);
        prizes << rules["castleRewards"][castle["id"].toInt() - 1].toString();
    }
    if (!held.isEmpty())
        prizes << rules["phaseRewards"][1].toStringList();

    const QString body = QString("%1 came in at place %2 by damage, and held %3 at the end.")
                             .arg(crew.name(), QString::number(rank), held.isEmpty() ? "no castle" : held.join(", "));
    for (const Player& member : fighters)
        if (!member.isVillager())
            mail::sendOnce(call, member.id, QString("crew season %1").arg(season.number),
                           {.sender = "Cockle",
                            .title = QString("Crew season %1 is over").arg(season.number),
                            .body = body,
                            .rewards = prizes});
}

} // namespace server
