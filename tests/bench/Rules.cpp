// What a whole battle costs when nobody watches it.
#include "Combat/rules/RandomBattle.h"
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
