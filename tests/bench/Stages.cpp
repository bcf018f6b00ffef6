// A frame of the two stages that move: the figure walking over a map, and the whole road going by.
#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "bench/Figure.h"
#include "features/stages/GradeSRun.h"
#include "platform/draw/Renderer.h"
#include "support/Checkout.h"
#include "tour/Playthrough.h"

namespace {

void measureStageFrames(benchmark::State& state, int stage)
{
    Playthrough play(inContent(""));
    play.enterVillageAs("Bittern");
    NumberUtil::replaceSource([] { return 0.99; });
    Character.stage_grade_s_mission = stage;
    beginGradeSRun(play.main());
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

} // namespace

FIGURE_NAMED(stageWalkFrame, "stage-walk-frame", kMillisecond, Iterations(70))
{
    measureStageFrames(state, 4);
}

FIGURE_NAMED(ambushRunFrame, "ambush-run-frame", kMillisecond, Iterations(100))
{
    measureStageFrames(state, 3);
}
