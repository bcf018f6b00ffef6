// Every season's bosses, fought on auto battle by the ready characters, without a potion.
#include "Combat/rules/flow/Rolls.h"
#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "app/Call.h"
#include "support/AutoReferee.h"
#include "support/GameTest.h"

namespace seasonBalance {
namespace {

using namespace combat;

const QStringList seasons{"halloween2025",    "summer2025",    "yinyang2025",         "independence2025",
                          "thanksgiving2025", "christmas2025", "confrontingdeath2025"};

struct Hero {
    const char* name;
    QStringList recruits; // for the bosses that come after a season's first
    int leastWon;         // in per cent
    int mostLifeLeft;     // likewise, in a win against a season's last
};

class SeasonBalance : public GameTest, public testing::WithParamInterface<Hero> {
protected:
    struct Tally {
        int winRate, lifeLeft;
    };

    Tally fight(const QString& season, const QStringList& allies, const QStringList& enemies)
    {
        constexpr int battles = 16, patience = 5000;
        int wins = 0;
        double lifeLeft = 0;
        for (int seed = 0; seed < battles; ++seed) {
            SeededDice dice(seed);
            AutoReferee referee({.BATTLE_MODE = BattleVars::EVENT_MATCH.toString(),
                                 .twist = season == "thanksgiving2025" ? Twist::GuardedBoss : Twist::None},
                                dice);
            const HealthManager& life = referee.addCharacter(Team::Player, "char_1", record.copy()).health_manager;
            for (const QString& id : allies)
                referee.fight.addNpc(id);
            for (const QString& id : enemies)
                referee.fight.addEnemy(Team::Enemy, id, EnemyInfo.getCopy(id));
            referee.start();
            chooseTarget(referee.fight, enemies.size() > 1); // a boss's company first
            for (int steps = 0; steps < patience && referee.step();)
                ++steps;
            if (referee.won.value_or(false)) {
                ++wins;
                lifeLeft += double(life.current_hp) / life.max_hp;
            }
        }
        return {100 * wins / battles, int(100 * lifeLeft / std::max(wins, 1))};
    }

    static QList<QStringList> lineupsOf(const QString& season)
    {
        const Value bosses = GameData.get(season)["bosses"];
        if (bosses.isRecord())
            return {bosses["id"]["battle_1"].toStringList(), bosses["id"]["battle_2"].toStringList()};
        QList<QStringList> lineups;
        for (const Value& boss : bosses)
            lineups << boss["id"].toStringList();
        return lineups;
    }

    Value record;
};

TEST_P(SeasonBalance, EachBossFallsButNotWithoutEffort)
{
    enterVillageAs(GetParam().name);
    main().service("CharacterService.getInfo", asPlayer(Character.char_id, "EVENT"),
                   [&](const Value& reply) { record = reply; });
    settle();

    int lifeLeft = 0;
    for (const QString& season : seasons) {
        Tally tally{};
        for (int place = 0; const QStringList& enemies : lineupsOf(season)) {
            const QStringList recruits = place++ > 0 ? GetParam().recruits : QStringList();
            tally = fight(season, season == "independence2025" ? QStringList{"npc_107"} : recruits, enemies);
            EXPECT_GE(tally.winRate, GetParam().leastWon) << enemies.first().toStdString();
            std::cout << enemies.first().toStdString() << ' ' << tally.winRate << '/' << tally.lifeLeft << ' ';
        }
        lifeLeft += tally.lifeLeft;
    }
    std::cout << "(per cent won / of life left)\n";
    EXPECT_LE(lifeLeft / seasons.size(), GetParam().mostLifeLeft);
}

INSTANTIATE_TEST_SUITE_P(Ready, SeasonBalance,
                         testing::Values(Hero{"Stint", {"npc_1"}, 40, 85}, Hero{"Avocet", {}, 40, 60},
                                         Hero{"Crake", {}, 30, 70}),
                         [](const auto& each) { return each.param.name; });

} // namespace
} // namespace seasonBalance
