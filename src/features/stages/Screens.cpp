/*
 * Registers the grade S map and wheel as screens, and named views that bring them and the stages
 * into a given state. The steps of the views build on one another: onWholeMap opens the map and
 * presses its buttons in turn, showTurningWheel goes on from there to a spin, and
 * beginStageForTour starts a run that the views of walked maps, the ambush and the battle
 * continue.
 */
#include "Combat/Rehearsal.h"
#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "features/stages/GradeSRun.h"
#include "features/stages/GradeSStage.h"
#include "features/stages/SMissionMap.h"
#include "features/stages/SpinMission.h"
#include "features/stages/StageLoad.h"

namespace {

// The buttons are those of the map's `panelMC`.
Registry::Steps onWholeMap(const QStringList& buttons)
{
    // Captured by value, because the steps are played after this function has returned and its
    // argument may be gone.
    return [=](Tour& tour) {
        tour.enterVillageAs("Bittern");
        tour.open("SMissionMap");
        for (const QString& button : buttons) {
            tour.click("panelMC." + button);
            tour.wait(500);
        }
    };
}

void addGradeSMap(Registry& registry)
{
    registry.add<SMissionMap>("SMissionMap");
    registry.view("SMissionMap", pressedAs("Godwit", "SMissionMap", {}));
    registry.view("SMissionMap-whole", onWholeMap({}));
    registry.view("SMissionMap-stage", onWholeMap({"btnMission3"}));
    registry.view("SMissionMap-ramen", onWholeMap({"energyBtn"}));
    registry.view("SMissionMap-order", onWholeMap({"energyBtn", "energyBuyPopup.panel.buyFullBtn"}));
}

void showTurningWheel(Tour& tour)
{
    onWholeMap({"btnSpin"})(tour);
    // The answer has to be ready before the click, which is what sends the request.
    tour.answer("DailyReward.getRewardMissionGradeS", Value::record({{"status", 1}, {"reward", "tp_60"}}));
    tour.click("panelMC.panel.btnSpin");
    tour.wait(3000);
}

void addGradeSWheel(Registry& registry)
{
    registry.add<SpinMission>("SpinMission");
    registry.view("SpinMission", onWholeMap({"btnSpin"}));
    registry.view("SpinMission-turning", showTurningWheel);
    registry.view("SpinMission-left", [](Tour& tour) {
        showTurningWheel(tour);
        // The light is still running here: even its shortest run takes over four seconds, and only
        // three have passed.
        tour.click("panelMC.panel.btnClose");
        tour.wait(1000);
    });
}

void beginStageForTour(Tour& tour, int stage)
{
    tour.enterVillageAs("Bittern");
    // The mission's id follows from the stage: 3 gives "msn_114" and 5 gives "msn_116".
    beginGradeSRun(tour.main(), stage, missionKind(QString("msn_%1").arg(111 + stage), ""));
    tour.wait(0);
}

Registry::Steps onWalkedMap(int stage, int map)
{
    return [=](Tour& tour) {
        beginStageForTour(tour, stage);
        // Goes to the map directly instead of walking there. A GradeSStage must be standing by
        // now, as the pointer is used at once.
        currentStage<GradeSStage>()->maps.initMap(map);
        tour.wait(200);
    };
}

void showAmbushNotice(Tour& tour)
{
    beginStageForTour(tour, 3);
    const Clip notice = StageState.exam_stage.lock()->clip["panelMC.ambushMc"];
    rehearsal::waitUntil(tour, [&] { return notice.currentFrame() > 12; });
}

void showBattleOnMap(Tour& tour)
{
    beginStageForTour(tour, 5);
    tour.click("panelMC.Map_1.enemy_mc0");
    // There has to be a battle before its turn can be waited for.
    rehearsal::waitUntil(tour, [&] { return bool(tour.main().combat); });
    rehearsal::waitForTurn(tour);
    tour.wait(1500);
}

void addGradeSStages(Registry& registry)
{
    registry.view("Stage.Ambush", [](Tour& tour) { beginStageForTour(tour, 3); });
    registry.view("Stage.Ambush-notice", showAmbushNotice);
    registry.view("Stage.mission_278-battle", showBattleOnMap);
    // The plan's own count bounds the inner loop, so a map added to a plan gets its view without a
    // change here.
    for (const auto& [stage, plan] : {std::pair(4, &GradeSStage::Mission_277), {5, &GradeSStage::Mission_278}})
        for (int map = 1; map <= plan->maps; ++map)
            registry.view(QString("Stage.%1-map-%2").arg(plan->movie).arg(map), onWalkedMap(stage, map));
}

const Screens stageScreens{addGradeSMap, addGradeSWheel, addGradeSStages};

} // namespace
