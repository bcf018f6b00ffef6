/*
 * Works out the clans' standings when somebody asks for them. An object comes from settled, which
 * credits the villagers' wins up to the present and closes the seasons that are over, so the other
 * methods find a `war` record on every clan, and begin and end set to the running season. Players
 * add reputation through score, while villagers' wins are computed for a span of time and credited
 * as differences. The season, the past winners and a counter of attacks are shared by all clans.
 */
#include "server/services/clans/ClanWar.h"

#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Season.h"
#include "server/services/groups/Rules.h"

namespace server {
namespace {

constexpr int recentSeconds = 15 * 60; // as far as the board looks back

// The record is passed by value but still refers to the stored one, so the new sum lands in the
// clan's state.
void addReputation(Value record, qint64 gain)
{
    record.set("reputation", record["reputation"].toInt64() + gain);
}

Value shareOf(const Value& war, int memberId)
{
    const QString key = QString::number(memberId);
    if (!war["members"].has(key))
        war["members"].set(key, Value::record());
    return war["members"][key];
}

const Settlement endedClanSeason("clans", [](Player& player, Call& call) {
    if (player.state["clan"].isRecord())
        ClanWar::settled(call);
});

} // namespace

ClanWar::ClanWar(Call& call)
    : rules(call.world.rules("clan-war")), call(call), state(call.shared("clan-war")), everybody(villagers(call))
{
}

ClanWar ClanWar::settled(Call& call)
{
    ClanWar war(call);
    war.settle();
    return war;
}

// Of a long absence, the season that was left open is settled, and then the last few.
void ClanWar::settle()
{
    const Season running(call);
    // With season 10 running and 3 past seasons in the rules, this is 7. A world that has no
    // season yet starts there, so its villagers have already fought some seasons for the list of
    // winners.
    const int earliest = std::max(1, running.number - rules["pastSeasons"].toInt());
    if (!state.has("season"))
        state.set("season", earliest).set("winners", Value::list());
    if (isAhead(call, running.firstDayOf(state["season"].toInt())))
        returnTo(running.number);
    for (;;) {
        const int season = state["season"].toInt();
        begin = call.startOf(running.firstDayOf(season));
        end = std::min(call.now, call.startOf(running.firstDayOf(season + 1)));
        for (const Group& clan : Group::all(call, GroupKind::Clan))
            countVillagersWins(clan);
        if (season >= running.number)
            break;
        endSeason();
        // A stored season 4 with an earliest of 7 is followed by 7, not 5, then by 8, 9 and 10,
        // where the loop ends. It has to end on the running season, since begin and end stay as
        // the last pass leaves them.
        state.set("season", std::max(season + 1, earliest));
    }
}

// The clock was ahead. Who won a season that hasn't ended is forgotten.
void ClanWar::returnTo(int season)
{
    state.set("season", season);
    for (Value winners = state["winners"]; winners[0]["season"].toInt() >= season;)
        winners.removeAt(0);
    // Attacks noted under the later clock would have times in the future and count as recent in
    // gainedWithin.
    for (const Group& clan : Group::all(call, GroupKind::Clan))
        if (Value war = clan.state["war"]; war.isRecord())
            war.set("recent", Value::list());
}

void ClanWar::endSeason()
{
    const std::vector<Group> clans = standings();
    if (!clans.empty())
        state["winners"].insertAt(0,
                                  Value::record({{"season", state["season"]},
                                                 {"clan_id", clans[0].id},
                                                 {"clan_name", clans[0].name()},
                                                 {"master", clans[0].record()["master_name"]},
                                                 {"reputation", reputation(clans[0])},
                                                 {"season_ended_at", end.date().addDays(-1).toString(Qt::ISODate)}}));
    // Prizes are sent before `war` goes, since sendPrizes reads the members' reputation from it.
    // countVillagersWins then starts the clan's next record at 0.
    for (int place = 0; Group clan : clans) {
        sendPrizes(clan, place++);
        clan.state.remove("war");
    }
}

void ClanWar::sendPrizes(const Group& clan, int place)
{
    QStringList prizes = rules["prizes"][place].orElse(rules["consolation"]).toStringList();
    for (const auto& [part, item] : call.world.table("gamedata")["cwsw"]["data"]["clan"][place].fields())
        prizes << item.toString();
    const QString season = "season " + state["season"].toString();
    // end is the first moment of the next season here, so the day before it is the last of this
    // one.
    const QDate lastDay = end.date().addDays(-1);
    for (const Player& member : clan.members())
        if (!member.isVillager() && reputation(clan, member) > 0 && clan.hadJoinedBefore(member, lastDay))
            mail::sendOnce(call, member.id, "clan war, " + season,
                           {.sender = "Rook",
                            .title = "Clan war, " + season,
                            .body = QString("%1 has ended %2 in place %3. Your share is enclosed.")
                                        .arg(clan.name(), season, QString::number(place + 1)),
                            .rewards = prizes});
}

std::vector<Villager> ClanWar::villagersOf(const Group& clan) const
{
    std::vector<Villager> members;
    std::ranges::copy_if(everybody, std::back_inserter(members),
                         [&](const Villager& villager) { return clan.state["members"].contains(villager.id); });
    return members;
}

qint64 ClanWar::winsOf(const Villager& villager, const QDateTime& until) const
{
    return villager.deeds("clan war", rules["villagerWinsPerDay"].toNumber(), begin, until);
}

double ClanWar::worthOf(double defendersLevel) const
{
    return rules["worth"]["base"].toNumber() + rules["worth"]["perLevel"].toNumber() * defendersLevel;
}

// A villager's wins count from the day of joining, and stay with the clan when the villager leaves.
void ClanWar::countVillagersWins(const Group& clan)
{
    if (!clan.state.has("war"))
        Value(clan.state)
            .set("war", Value::record({{"reputation", 0}, {"members", Value::record()}, {"recent", Value::list()}}));
    const Value war = clan.state["war"];
    for (const Villager& villager : villagersOf(clan)) {
        Value share = shareOf(war, villager.id);
        if (!share.has("counted")) {
            const qint64 joined = clan.membership(call.character(villager.id))["joined"].toInt64();
            // When a villager is first seen, the wins up to joining are taken as already counted.
            // With 40 by then and 46 now, 6 are credited to the clan.
            share.set("counted", winsOf(villager, std::min(end, call.moment(joined))));
        }
        // If the total comes out below what was counted, as after a clock set back, nothing is
        // taken away and `counted` stays, so the same wins aren't credited twice.
        const qint64 wins = std::max<qint64>(0, winsOf(villager, end) - share["counted"].toInt64());
        share.set("counted", share["counted"].toInt64() + wins);
        for (const Value& record : {war, share})
            addReputation(record, wins * qRound(worthOf(villager.level)));
    }
}

qint64 ClanWar::reputation(const Group& clan) const
{
    return clan.state["war"]["reputation"].toInt64();
}

qint64 ClanWar::reputation(const Group& clan, const Player& member) const
{
    return clan.state["war"]["members"][member.id]["reputation"].toInt64();
}

std::vector<Group> ClanWar::standings() const
{
    std::vector<Group> clans = Group::all(call, GroupKind::Clan);
    std::ranges::stable_sort(clans, std::greater(), [this](const Group& clan) { return reputation(clan); });
    return clans;
}

qint64 ClanWar::gainedWithin(const Group& clan, int seconds) const
{
    const Value war = clan.state["war"];
    const QDateTime since = end.addSecs(-seconds);
    qint64 gain = 0;
    for (const Value& attack : war["recent"])
        if (attack[0].toInt64() > since.toSecsSinceEpoch())
            gain += attack[1].toInt64();
    for (const Villager& villager : villagersOf(clan)) {
        const Value share = war["members"][villager.id];
        const qint64 wins = std::max<qint64>(0, share["counted"].toInt64() - winsOf(villager, since));
        // `counted` may include wins from before the villager joined, which brought the clan
        // nothing. With 40 wins at joining, 41 now and 37 at the start of the span, the difference
        // is 4, but the share holds the worth of 1, and that is the limit.
        gain += std::min(share["reputation"].toInt64(), wins * qRound(worthOf(villager.level)));
    }
    return gain;
}

void ClanWar::score(const Group& clan, const Player& member, int gain)
{
    const Value war = clan.state["war"];
    addReputation(war, gain);
    addReputation(shareOf(war, member.id), gain);
    state.set("attacks", attacksScored(call) + 1);
    Value recent = war["recent"];
    recent.push({end.toSecsSinceEpoch(), gain});
    // The oldest attacks stand first. The entry just pushed has the time of end, so it stays and
    // the list can't run empty here.
    while (recent[0][0].toInt64() < end.toSecsSinceEpoch() - recentSeconds)
        recent.removeAt(0);
}

Value ClanWar::entry(const Group& clan) const
{
    return clan.entry().set("reputation", reputation(clan));
}

Value ClanWar::winners() const
{
    // The banners are set on a copy, so their addresses don't get into the stored state.
    const Value records = state["winners"].copy();
    for (Value record : records)
        record.set("banner", crestOf(call, record["clan_id"].toInt()));
    return records;
}

qint64 attacksScored(Call& call)
{
    return call.shared("clan-war")["attacks"].toInt64();
}

QString crestOf(Call& call, int clanId)
{
    // Clan 23 with 10 crests gets crest 3, so clans can share a picture.
    return call.assetUrl(QString("banners/crest-%1.png").arg(clanId % call.world.rules("clan-war")["crests"].toInt()));
}

} // namespace server
