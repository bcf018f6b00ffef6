// The seasonal events: one set of calls under the name of each. Their numbers are in world/rules/seasons.json, and what
// the game shows of them in world/screens/.
#include "Storage/EnemyInfo.h"
#include "Storage/Util.h"
#include "platform/data/Integrity.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Milestones.h"
#include "server/common/Spoils.h"
#include "server/common/Wares.h"
#include "server/services/events/SeasonScores.h"

namespace server::seasonsService {
namespace {

// A player's call to one of the events.
struct Visit {
    Player& player;
    Call& call;
    const QString key;
    const Value all = call.world.rules("seasons");
    const Value rules = all["events"][key];
    const Value record = call.world.table("gamedata")[rules["record"].toString()]["data"];

    // A story has one boss, the first enemy of its last battle.
    Value bosses() const { return record["bosses"].isList() ? record["bosses"] : Value::list({record["bosses"]}); }
    QString bossId(int place) const
    {
        const Value ids = bosses()[place]["id"];
        return (ids.isList() ? ids : ids["battle_2"])[0].toString();
    }

    Value notes() const { return player.notes("season_" + key); } // wins by boss id, and what is had once
    qint64 wins(int place) const { return notes()[bossId(place)].toInt64(); }

    // A start whose reply was lost gives its heart back first.
    Energy energy() const
    {
        cancelUnenteredBattle(player, key);
        return {player, call, key, rules["energy"]};
    }
};

// The bosses that must be beaten before this one opens: from the first to before the second.
std::pair<int, int> guardsOf(const Visit& visit, int place)
{
    if (visit.rules["opens"] == "in turn")
        return {std::max(0, place - 1), place};
    if (visit.rules["opens"] == "last" && place == visit.bosses().size() - 1)
        return {0, place};
    return {};
}

// Empty if the boss is open.
QString whyLocked(const Visit& visit, int place)
{
    const auto [first, end] = guardsOf(visit, place);
    for (int guard = first; guard < end; ++guard)
        if (visit.wins(guard) < visit.rules["after"].toInt())
            return QString("Beat %1 %2 times first.")
                .arg(visit.bosses()[guard]["name"].toString(), visit.rules["after"].toString());
    return {};
}

// Each event's menu reads those fields that it has a use for.
Value getBattleData(const Visit& visit)
{
    Value kills = Value::record(), opened = Value::record();
    const int count = visit.bosses().size();
    for (int place = 0; place < count; ++place) {
        kills.set(visit.bossId(place), visit.wins(place));
        if (const Value ids = visit.bosses()[place]["id"]; ids.isList())
            opened.set(ids.toStringList().join(u','), whyLocked(visit, place).isEmpty());
    }
    const bool lastIsOpen = whyLocked(visit, count - 1).isEmpty();
    return success({{"energy", visit.energy().amount()},
                    {"kill_counts", kills},
                    {"bosses", opened},
                    {"final_boss_unlocked", lastIsOpen},
                    {"boss_unlocked", lastIsOpen},
                    {"global_milestone", visit.rules["globalNotice"].orElse("")}});
}

Value refillEnergy(const Visit& visit)
{
    Energy energy = visit.energy();
    energy.refill(visit.all["refillPrice"], "Your energy is full already.");
    return success({{"energy", energy.amount()}});
}

// As the game describes a boss that grows with the player.
QString statTextOf(const Visit& visit, const QString& id)
{
    const Value enemy = visit.call.world.table("enemy")[id];
    const int level = visit.player.level();
    return QString("id:%1|hp:%2|agility:%3")
        .arg(id, Value(level * numberAtLevel(enemy["calculation"], level)).toString(),
             Value(10 + level + enemy["calculation_agility"].toNumber()).toString());
}

// [character id, boss id, agility, enemy stat text, digest, session key]
Value startBattle(const Visit& visit)
{
    Call& call = visit.call;
    const QString id = call[1].toString(), stats = call[3].toString(), character = call[0].toString();
    requireIntact(call[4] == digestOf({character, id, stats, call[2]}));
    int place = 0;
    while (place < visit.bosses().size() && visit.bossId(place) != id)
        ++place;
    require(place < visit.bosses().size(), "There is no such boss.");
    require(stats == statTextOf(visit, id), "Your game knows another boss by that name. Please start it again.");
    const QString lock = whyLocked(visit, place);
    require(lock.isEmpty(), lock);

    const QString code = openBattle(visit.player, call,
                                    {.mode = visit.key,
                                     .terms = Value::record({{"boss", place}}),
                                     .energy = visit.energy().spend(1, "You have no energy left.")});
    return success({{"code", code}, {"hash", digestOf({id, code, character})}});
}

QStringList spoilsOf(const Visit& visit, const Value& boss)
{
    const int level = visit.player.level();
    const auto pay = qint64(Util::calculateFromString(boss["gold"].toString(), Value::record({{"level", level}})));
    const int battles = boss["id"].isList() ? 1 : boss["id"].size();
    QStringList spoils = growingPay(visit.call.world, level, pay, battles);
    for (int place = 0; const QString& id : boss["rewards"].toStringList()) {
        const Value usual = visit.all["dropChances"][place++];
        const bool isGear = !id.startsWith("material_") && !id.startsWith("essential_");
        if (isGear && visit.player.amountOf(visit.player.gendered(id)) > 0)
            continue;
        if (visit.call.dice.bounded(100) < (isGear ? visit.all["gearChance"] : usual).toInt())
            spoils << id;
    }
    return spoils;
}

// [character id, boss id, code, total damage, digest, report, session key]. What is paid is the boss that was started.
Value finishBattle(const Visit& visit)
{
    Call& call = visit.call;
    return settleBattle(visit.player, {visit.key, call[2], call[4], call[5]}, [&](const Value& battle) {
        const int place = battle["terms"]["boss"].toInt();
        visit.notes().set(visit.bossId(place), visit.wins(place) + 1);
        countSeasonWin(visit.player, call, visit.key);
        const Value reply = victoryAlone(visit.player, call, spoilsOf(visit, visit.bosses()[place]));
        const QStringList team = visit.player.state["recruits"].toStringList();
        visit.player.state.set("recruits", team.mid(visit.rules["recruits"].orElse(team.size()).toInt()));
        return reply;
    });
}

struct Track {
    Milestones milestones;
    qint64 wins;
};

// An event with several `tracks` is told which one is meant, and each counts the wins against one boss.
Track trackOf(const Visit& visit)
{
    if (const Value tracks = visit.rules["tracks"]; tracks.isList()) {
        const Value track = tracks[visit.call[2].toInt()];
        require(track.isRecord(), "There are no such milestones.");
        const QString rows = track["rows"].toString();
        return {{visit.player, visit.key + u'/' + rows, visit.record[rows]}, visit.wins(track["boss"].toInt())};
    }
    qint64 wins = 0;
    for (int place = 0; place < visit.bosses().size(); ++place)
        wins += visit.wins(place);
    return {{visit.player, visit.key + "/milestone_battle", visit.record["milestone_battle"]}, wins};
}

// [.., the track if there are several]
Value getBonusRewards(const Visit& visit)
{
    const Track track = trackOf(visit);
    return success({{"milestone", track.wins}, {"rewards", track.milestones.claimed()}});
}

// [.., the track if there are several, row]
Value claimBonusRewards(const Visit& visit)
{
    Track track = trackOf(visit);
    return success({{"reward", track.milestones.claim(visit.call[visit.rules.has("tracks") ? 3 : 2], track.wins)}});
}

// Everybody's wins of this month.
Track globalTrackOf(const Visit& visit)
{
    qint64 wins = 0;
    for (const SeasonScore& each : seasonScores(visit.call, visit.key, visit.call.now.date()))
        wins += each.score;
    return {{visit.player, visit.key + "/global", visit.record["global_milestone_battle"]}, wins};
}

Value getGlobalBonusRewards(const Visit& visit)
{
    Value items = Value::list();
    for (const Value& row : visit.record["global_milestone_battle"])
        items.push(Value::list({row["requirement"], row["id"]}));
    const Track track = globalTrackOf(visit);
    return success({{"global", track.wins}, {"items", items}, {"claims", track.milestones.claimed()}});
}

// [.., row]
Value claimGlobalBonusRewards(const Visit& visit)
{
    Track track = globalTrackOf(visit);
    return success({{"reward", track.milestones.claim(visit.call[2], track.wins)}});
}

Value getPackage(const Visit& visit)
{
    return success({{"bought", visit.notes()["package"].toBool()}});
}

Value buyPackage(const Visit& visit)
{
    require(!visit.notes()["package"].toBool(), "You have bought this package already.");
    visit.notes().set("package", true);
    const Value package = visit.record["paket"];
    payByAccount(visit.player, package["price"]);
    return success({{"rewards", handOverBundle(visit.call, visit.player, package["rewards"])}});
}

Value claimNewYear(const Visit& visit)
{
    require(!visit.notes()["new_year"].toBool(), "You have had the New Year's gift.");
    visit.notes().set("new_year", true);
    return success({{"rewards", visit.player.grant(visit.record["new_year"])}});
}

template <const char* key, Value (*answer)(const Visit&)>
Value in(Player& player, Call& call)
{
    return answer({player, call, key});
}

template <const char* key>
Service season(const QString& name)
{
    return Service(name, {{"getBattleData", in<key, getBattleData>},
                          {"refillEnergy", in<key, refillEnergy>},
                          {"startBattle", in<key, startBattle>, keyLast},
                          {"finishBattle", in<key, finishBattle>, keyLast},
                          {"getBonusRewards", in<key, getBonusRewards>},
                          {"claimBonusRewards", in<key, claimBonusRewards>}});
}

constexpr char halloween[] = "halloween", summer[] = "summer", yinyang[] = "yinyang", independence[] = "independence",
               thanksgiving[] = "thanksgiving", christmas[] = "christmas", confrontingDeath[] = "confrontingdeath";

const Service services[]{
    season<halloween>("HalloweenEvent2025"),
    season<summer>("SummerEvent2025"),
    season<yinyang>("YinYangEvent"),
    season<independence>("IndependenceEvent2025"),
    season<thanksgiving>("ThanksGivingEvent2025"),
    season<christmas>("ChristmasEvent2025"),
    season<confrontingDeath>("ConfrontingDeathEvent2025"),
    {"IndependenceEvent2025",
     {{"getGlobalBonusRewards", in<independence, getGlobalBonusRewards>},
      {"claimGlobalBonusRewards", in<independence, claimGlobalBonusRewards>}}},
    {"ThanksGivingEvent2025",
     {{"getPackage", in<thanksgiving, getPackage>}, {"buyPackage", in<thanksgiving, buyPackage>}}},
    {"NewYear2026", {{"claim", in<christmas, claimNewYear>}}},
};

} // namespace
} // namespace server::seasonsService
