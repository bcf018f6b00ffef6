// The whole game in the village, with its local server.
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/window/GameWindow.h"

#include <QEventLoop>

#include <ctime>

namespace {

struct InVillage : GameInPlay {
    InVillage()
    {
        enterVillage();
        wait(500);
    }

    Stage& stage() { return client().stage; }
    void draw() { renderer.render(stage().root, {Stage::width, Stage::height}, stage().quality); }

    Renderer renderer;
};

// In real time, as a player would leave it standing.
void rest(int milliseconds)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

struct FullWindow : GameWindow {
    explicit FullWindow(Stage& stage) : GameWindow(stage)
    {
        resize(Stage::width, Stage::height);
        show();
        rest(3000); // until it no longer watches for the first changes
    }
};

void reportProcessorShare(benchmark::State& state, Stage::Quality quality)
{
    constexpr int seconds = 10;
    InVillage game;
    game.stage().quality = quality;
    const FullWindow window(game.stage());
    const std::clock_t before = std::clock();
    for (auto _ : state)
        rest(seconds * 1000);
    report(state, 100.0 * double(std::clock() - before) / CLOCKS_PER_SEC / seconds, "%");
}

} // namespace

LONE_FIGURE("memory-village")
{
    InVillage game;
    const FullWindow window(game.stage());
    for (auto _ : state)
        report(state, residentMegabytes(), "MB");
}

// Each turn is a frame in which the village's life has moved.
FIGURE("village-frame", kMillisecond)
{
    InVillage game;
    game.draw();
    for (auto _ : state) {
        game.wait(200);
        game.draw();
    }
}

// From the first tap to the unfolded screen, with nothing of it loaded or drawn before.
FIGURE_ONCE("open-screen", kMillisecond)
{
    InVillage game;
    game.draw();
    for (auto _ : state) {
        game.click("btn_DailyStamp");
        game.wait(500);
        game.draw();
    }
    if (!game.screen("Panels.DailyStamp"))
        state.SkipWithError("the screen hasn't opened");
}

// At low quality nothing in the village moves.
FIGURE_ONCE("idle-processor", kSecond)
{
    reportProcessorShare(state, Stage::Quality::Low);
}

FIGURE_ONCE("village-processor", kSecond)
{
    reportProcessorShare(state, Stage::Quality::Medium);
}
