// A frame of the stages that move: the figure walking over a map, the whole road going by, and the exams' quick games.
#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "features/exam/ExamManager.h"
#include "features/stages/GradeSRun.h"
#include "platform/draw/Renderer.h"

namespace {

void measureStageFrames(benchmark::State& state, int stage)
{
    GameInPlay play;
    play.enterVillageAs("Bittern");
    NumberUtil::replaceSource([] { return 0.99; });
    beginGradeSRun(play.main(), stage, {});
    play.wait(0);
    play.client().stage.pointerPressed({1100, 980});
    play.client().stage.pointerReleased({1100, 980});
    Renderer renderer;
    renderer.render(play.client().stage.root);
    for (auto _ : state) {
        play.wait(25);
        renderer.render(play.client().stage.root);
    }
    NumberUtil::replaceSource({});
}

// The tutors', where it also snows: with the button that begins it pressed, and so many milliseconds later.
void measureMiniGameFrames(benchmark::State& state, const QString& key, const QString& start, int later)
{
    GameInPlay play;
    play.enterVillageAs("Godwit");
    ExamManager::loadStage(play.main(), ExamManager::Exam::DiduvTutor, key);
    play.settle();
    while (play.shown("clickMc"))
        play.click("clickMc");
    play.click(start);
    play.wait(later);
    Renderer renderer;
    renderer.render(play.client().stage.root);
    for (auto _ : state) {
        play.wait(25);
        renderer.render(play.client().stage.root);
    }
}

} // namespace

FIGURE_NAMED(stageWalkFrame, "stage-walk-frame", kMillisecond, Iterations(70))
{
    measureStageFrames(state, 4);
}

FIGURE_NAMED(ambushRunFrame, "ambush-run-frame", kMillisecond, Iterations(100))
{
    measureStageFrames(state, 3);
}

FIGURE_NAMED(frontLineFrame, "front-line-frame", kMillisecond, Iterations(150))
{
    measureMiniGameFrames(state, "stage2c1", "panelMC.btnPay", 7'000);
}

FIGURE_NAMED(targetYardFrame, "target-yard-frame", kMillisecond, Iterations(150))
{
    measureMiniGameFrames(state, "stage4c1", "panelMC.instMC.btnClose", 5'000);
}
