// What a whole battle costs when nobody watches it, and what an enemy's plan does.
#include "Combat/rules/RandomBattle.h"
#include "Combat/rules/ai/EnemyAI.h"
#include "Combat/rules/ai/EnemyTurn.h"
#include "bench/Figure.h"

#include <QElapsedTimer>

FIGURE_ONCE("rules-battle", kMillisecond)
{
    combat::PackedWorld world;
    std::vector<double> times;
    for (auto _ : state) {
        for (unsigned seed = 0; seed < 301; ++seed) {
            combat::SeededDice dice(seed);
            combat::Referee referee({}, world.own.tables, dice);
            combat::Dealer(world, seed).dealMatch(referee);

            QElapsedTimer timer;
            timer.start();
            referee.start();
            while (referee.step()) {
            }
            times.push_back(double(timer.nsecsElapsed()) / 1e6);
        }
    }
    std::ranges::sort(times);
    report(state, times[times.size() / 2], "ms");
}

// The Drowned Warlord's first turn against three of level 80, which is its dearest: it has yet to digest its attacks,
// and all five are ready.
FIGURE_ONCE("ai-decision", kMillisecond)
{
    combat::PackedWorld world;
    std::vector<double> times;
    for (auto _ : state) {
        for (unsigned seed = 0; seed < 301; ++seed) {
            combat::SeededDice dice(seed);
            combat::Referee referee({}, world.own.tables, dice);
            combat::Dealer(world, seed).dealTeam(referee, combat::Team::Player);
            combat::EnemyModel& boss =
                referee.fight.addEnemy(combat::Team::Enemy, "ene_29", world.enemies.getEnemyStats("ene_29").copy());
            referee.fight.attacker_model = &boss;

            QElapsedTimer timer;
            timer.start();
            const bool hasPlanned = combat::runEnemyTurn(boss);
            times.push_back(double(timer.nsecsElapsed()) / 1e6);
            if (!hasPlanned || boss.ai->evaluatedSkillCount != boss.attacks().size())
                return state.SkipWithError("The boss didn't weigh all its attacks.");
        }
    }
    std::ranges::sort(times);
    report(state, times[times.size() / 2], "ms");
}
