// Three against three around level 80, with pets and choosing at random, on the real scene.
#include "Combat/Rehearsal.h"
#include "app/kit/BattleRewards.h"
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"
#include "platform/time/Clock.h"

#include <QCoreApplication>

#include <thread>

namespace {

struct OnBattlefield : GameInPlay {
    static constexpr int frameTime = 25;

    OnBattlefield()
    {
        enterVillageAs("Godwit");
        draw();
    }

    Battle& begin() { return rehearsal::beginFight(*this, {{"Myrtle", "Adder", "Umber"}, {"Rubric", "Tussock"}}); }
    void draw() { renderer.render(client().stage.root, {Stage::width, Stage::height}, client().stage.quality); }

    Renderer renderer;
};

// In milliseconds and in order of size. The fight runs in real time, for two minutes at most.
std::vector<double> timeBattleFrames()
{
    using namespace std::chrono;
    constexpr size_t mostFrames = 4800;
    OnBattlefield game;
    const combat::Fight& fight = game.begin().fight();
    game.wait(700);
    game.draw();

    std::vector<double> times;
    while (fight.vars.MATCH_RUNNING && times.size() < mostFrames) {
        const auto start = steady_clock::now();
        QCoreApplication::processEvents();
        rehearsal::chooseAtRandom();
        Clock::instance().advance(game.frameTime);
        game.draw();
        times.push_back(duration<double, std::milli>(steady_clock::now() - start).count());
        std::this_thread::sleep_until(start + milliseconds(game.frameTime));
    }
    std::ranges::sort(times);
    return times;
}

void reportBattleFrame(benchmark::State& state, size_t percentile)
{
    static const std::vector<double> times = timeBattleFrames();
    for (auto _ : state)
        report(state, times[times.size() * percentile / 100], "ms");
}

} // namespace

// Nothing of it has been loaded or drawn before. The scene's fixed delays pass on the clock that is turned by hand.
FIGURE_ONCE("battle-open", kSecond)
{
    OnBattlefield game;
    for (auto _ : state) {
        game.begin();
        game.wait(700);
        game.draw();
    }
    if (game.at("atbBar.holder").childCount() != 12 || game.screen("LoadingMC"))
        state.SkipWithError("the battle hasn't begun");
}

FIGURE_ONCE("battle-frame", kMillisecond)
{
    reportBattleFrame(state, 50);
}

FIGURE_ONCE("battle-frame-worst", kMillisecond)
{
    reportBattleFrame(state, 99);
}

// Each is fought to its end, and one frame of every second is drawn.
LONE_FIGURE("battle-memory")
{
    OnBattlefield game;
    double afterTenth = 0;
    for (auto _ : state) {
        for (int battles = 1; battles <= 100; ++battles) {
            const combat::Fight& fight = game.begin().fight();
            for (int seconds = 0; fight.vars.MATCH_RUNNING && seconds < 1800; ++seconds) {
                rehearsal::chooseAtRandom();
                game.wait(1000);
                game.draw();
            }
            game.wait(2000);
            returnFromBattle(game.main());
            game.wait(100);
            if (battles == 10)
                afterTenth = residentMegabytes();
        }
        report(state, residentMegabytes() - afterTenth, "MB");
    }
}
