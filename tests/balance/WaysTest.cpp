// What each way of playing asks and brings: on auto battle, by players who have the gear, talents and pet of their
// level. `./check balance` prints it all.
#include "Storage/MissionLibrary.h"
#include "Storage/Util.h"
#include "server/Reward.h"
#include "server/common/Spoils.h"
#include "support/Balance.h"

namespace ways {
namespace {

using namespace balance;

// What is done for one pay.
struct Outing {
    std::vector<QStringList> battles;
    double xp = 0, gold = 0;
    Value mission = {};
    QStringList allies = {};
    bool rests = true; // between the battles
};
using Outings = std::vector<Outing>;

struct Visitor {
    server::World& world;
    int level;

    // What has a level of its own soon teaches nothing.
    bool isWorthIt(const Value& ownLevel) const
    {
        constexpr int outgrownAfter = 12;
        return ownLevel.toInt() <= level && level <= ownLevel.toInt() + outgrownAfter;
    }

    // The newest first.
    Outings missions(const char* grades, size_t count) const
    {
        Outings outings;
        for (const QString& grade : QString(grades).split(u' '))
            for (const QString& id : MissionLibrary.getMissionIds(grade)) {
                const Value mission = MissionLibrary.getMissionInfo(id), pay = mission["msn_rewards"];
                if (isWorthIt(mission["msn_level"]) && !mission["msn_enemy"].isEmpty())
                    outings.push_back(
                        {{mission["msn_enemy"].toStringList()}, pay["xp"].toNumber(), pay["gold"].toNumber(), mission});
            }
        std::ranges::stable_sort(outings, std::greater(), &Outing::xp);
        outings.resize(std::min(outings.size(), count));
        return outings;
    }

    // Its first three stages, which are the same battle one, three and five times.
    Outings gradeS() const
    {
        Outings outings = missions("s", 5);
        std::ranges::reverse(outings);
        outings.resize(std::min<size_t>(outings.size(), 3));
        for (size_t stage = 0; stage < outings.size(); ++stage) {
            outings[stage].battles.resize(2 * stage + 1, outings[stage].battles[0]);
            outings[stage].rests = false;
        }
        return outings;
    }

    Outings house() const
    {
        Outings outings;
        for (const Value& zone : world.rules("hunts")["house"]["zones"])
            outings.push_back(share(zone.toStringList(), world.rules("hunts")["house"]["pay"]));
        return outings;
    }

    // The strongest eudemon that lets the player in.
    Outings garden() const
    {
        Outings newest;
        for (const Value& boss : GameData.get("eudemon")["bosses"])
            if (isWorthIt(boss["lvl"]))
                newest = {{{boss["id"].toStringList()}, boss["xp"].toNumber(), boss["gold"].toNumber()}};
        return newest;
    }

    Outings monsters() const
    {
        const Value rules = world.rules("hunts")["monster"];
        Outings outings;
        for (const QString& id : rules["bosses"].toStringList())
            outings.push_back(growing({{id}}, level * rules["goldPerLevel"].toNumber()));
        return outings;
    }

    Outings bossesOf(const char* record) const
    {
        const Value bosses = GameData.get(record)["bosses"];
        Outings outings;
        for (const Value& boss : bosses.isList() ? bosses : Value::list({bosses})) {
            const Value ids = boss["id"];
            std::vector<QStringList> battles{ids.toStringList()};
            if (ids.isRecord())
                battles = {ids["battle_1"].toStringList(), ids["battle_2"].toStringList()};
            outings.push_back(growing(
                battles, Util::calculateFromString(boss["gold"].toString(), Value::record({{"level", level}}))));
        }
        return outings;
    }

    // The village's head comes along.
    Outings parade() const
    {
        Outings outings = bossesOf("independence2025");
        for (Outing& outing : outings)
            outing.allies << "npc_107";
        return outings;
    }

    // Of the player's rank.
    Outings kage() const
    {
        constexpr int levelsOfARank = 20;
        const Value rules = world.rules("kage"), kages = rules["kages"];
        const int rank = std::min((level - 1) / levelsOfARank, kages.size() - 1);
        return {share({kages[rank]["id"].toString()}, rules["pays"])};
    }

    Outings arena() const { return {share({equal}, world.rules("arena")["pay"])}; }

    static constexpr const char* equal = "char_2"; // another player of that level

private:
    static Outing paid(const std::vector<QStringList>& battles, const QStringList& pay)
    {
        return {battles, double(server::Reward::read(pay[0]).amount), double(server::Reward::read(pay[1]).amount)};
    }

    Outing share(const QStringList& enemies, const Value& percent) const
    {
        return paid({enemies}, server::missionsPay(world, level, percent));
    }

    Outing growing(const std::vector<QStringList>& battles, double shown) const
    {
        return paid(battles, server::growingPay(world, level, qint64(shown), int(battles.size())));
    }
};

struct Way {
    const char* name;
    const char* limit; // in a day, or how many at once and how many more in a day
    int leastLevel;
    bool growing; // its bosses do, with the player
    std::function<Outings(const Visitor&)> outings;
};

const Way allWays[]{
    {"missions", "", 1, false, [](const Visitor& at) { return at.missions("c b a", 3); }},
    {"daily missions", "2 each", 1, false, [](const Visitor& at) { return at.missions("daily", 2); }},
    {"special missions", "1 each", 3, false, [](const Visitor& at) { return at.missions("special", 1); }},
    {"talent missions", "2 each", 40, false, [](const Visitor& at) { return at.missions("tp", 1); }},
    {"sage missions", "2 each", 80, false, [](const Visitor& at) { return at.missions("ss", 2); }},
    {"grade S", "10, then 28", 80, false, &Visitor::gradeS},
    {"garden", "3 each", 10, false, &Visitor::garden},
    {"arena", "10, then 48", 10, false, &Visitor::arena},
    {"Kage's duel", "1", 10, true, &Visitor::kage},
    {"hunting house", "1", 20, true, &Visitor::house},
    {"monster", "5, then 14", 10, true, &Visitor::monsters},
    {"dragons", "by their balls", 40, true, [](const Visitor& at) { return at.bossesOf("dragon_hunt"); }},
    {"Halloween", "8, then 48", 10, true, [](const Visitor& at) { return at.bossesOf("halloween2025"); }},
    {"Summer Festival", "8, then 48", 10, true, [](const Visitor& at) { return at.bossesOf("summer2025"); }},
    {"Yin & Yang", "12, then 48", 10, true, [](const Visitor& at) { return at.bossesOf("yinyang2025"); }},
    {"Independence Day", "8, then 48", 10, true, &Visitor::parade},
    {"Feast of Gratitude", "10, then 48", 10, true, [](const Visitor& at) { return at.bossesOf("thanksgiving2025"); }},
    {"Christmas", "10, then 48", 10, true, [](const Visitor& at) { return at.bossesOf("christmas2025"); }},
    {"Confronting Death", "8, then 48", 10, true,
     [](const Visitor& at) { return at.bossesOf("confrontingdeath2025"); }},
};

class WaysOfPlaying : public PlayersTest, public testing::WithParamInterface<int> {
protected:
    void SetUp() override
    {
        enterVillage();
        Character.character_lvl = QString::number(level);
        players = playersAt(level);
    }

    // A defeat ends it.
    Tally goOn(const Outing& outing, unsigned seed)
    {
        const size_t count = players.size(), who = seed % count;
        const Value& rival = players[(who + 1 + seed / count % (count - 1)) % count];
        Character.battle.mission_level = outing.mission["msn_level"].toInt();
        Value status;
        Tally whole{.battles = 1, .wins = 1};
        for (const QStringList& enemies : outing.battles) {
            const combat::Setup setup{.BATTLE_MODE = BattleVars::MISSION_MATCH.toString(),
                                      .remainingStatus = outing.rests ? Value() : status};
            const Tally battle = fightOut({setup, enemies, outing.allies, rival}, players[who], seed, &status);
            whole.turns += battle.turns;
            whole.lifeLeft = battle.lifeLeft;
            if (whole.wins = battle.wins; !battle.wins)
                break;
        }
        return whole;
    }

    struct Gains {
        Tally battles;
        double xp = 0, gold = 0; // in ten minutes
    };

    Gains tryOut(const Outings& outings)
    {
        // As it passes on the stage at its usual speed, and on the screens before and after.
        constexpr double secondsOfATurn = 2.4, secondsAround = 12, tenMinutes = 600;
        const unsigned rounds = 96 / outings.size();
        Gains gains;
        for (const Outing& outing : outings)
            for (unsigned seed = 0; seed < rounds; ++seed) {
                const Tally one = goOn(outing, seed);
                gains.battles.add(one);
                gains.xp += one.wins * outing.xp;
                gains.gold += one.wins * outing.gold;
            }
        const double seconds = secondsAround * gains.battles.battles + secondsOfATurn * gains.battles.turns;
        gains.xp *= tenMinutes / seconds;
        gains.gold *= tenMinutes / seconds;
        return gains;
    }

    const int level = GetParam();
    std::vector<Value> players;
};

TEST_P(WaysOfPlaying, AreWorthTheirTime)
{
    constexpr int levelOfGear = 20; // from then on each boss that grows is a match for the player
    std::cout << QString("Level %1 won life left  turns  experience      gold in ten minutes\n")
                     .arg(level, -16)
                     .toStdString();
    std::map<double, const char*> byPay;
    for (const Way& way : allWays) {
        const Outings outings = way.leastLevel <= level ? way.outings({world, level}) : Outings();
        if (outings.empty())
            continue;
        const Gains gains = tryOut(outings);
        byPay[gains.xp] = way.name;
        std::cout << QString("%1 %2% %3% %4 %5 %6 %7\n")
                         .arg(way.name, -20)
                         .arg(gains.battles.winRate(), 4)
                         .arg(gains.battles.lifeLeftInAWin(), 8)
                         .arg(gains.battles.turns / gains.battles.battles, 6)
                         .arg(qint64(gains.xp), 11)
                         .arg(qint64(gains.gold), 9)
                         .arg(way.limit)
                         .toStdString();
        EXPECT_GE(gains.battles.winRate(), 35) << way.name;
        if (way.growing && level >= levelOfGear) {
            EXPECT_GE(gains.battles.winRate(), 55) << way.name;
            EXPECT_LE(gains.battles.winRate(), 94) << way.name;
            EXPECT_LE(gains.battles.lifeLeftInAWin(), 70) << way.name;
        }
    }
    EXPECT_LE(byPay.rbegin()->first, 3 * byPay.begin()->first)
        << byPay.rbegin()->second << " pays far more than " << byPay.begin()->second;
}

INSTANTIATE_TEST_SUITE_P(Level, WaysOfPlaying, testing::Values(10, 20, 30, 40, 50, 60, 70, 80, 90, 100),
                         testing::PrintToStringParamName());

} // namespace
} // namespace ways
