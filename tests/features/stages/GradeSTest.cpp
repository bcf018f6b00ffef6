#include "Combat/Rehearsal.h"
#include "Storage/NumberUtil.h"
#include "features/dormant/PastEvents.h"
#include "features/stages/GradeSRun.h"
#include "features/stages/SpinMission.h"
#include "features/stages/Wanderer.h"

namespace gradeSTest {
namespace {

using testing::AnyOf, testing::Each, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

const QString order = "panelMC.popupTreasure.panel.", stall = "panelMC.energyBuyPopup.panel.",
              purchase = "panelMC.getHeartPopup.panel.", wheel = "panelMC.panel.";
const QString start = "BattleSystem.startMission", finish = "BattleSystem.finishMission",
              spin = "DailyReward.getRewardMissionGradeS";

class GradeSMap : public Wanderer {
protected:
    ~GradeSMap() override { NumberUtil::replaceSource({}); }

    void openMap(int stagesCleared, int map = 1, int spins = 0, const QString& name = "Bittern")
    {
        id = characterId(name);
        server.setCharacter(
            Value::record({{"grade_s", Value::record({{"stages_cleared", stagesCleared}, {"spins", spins}})}}), id);
        enterVillageAs(name);
        GradeSState.gsMap = map;
        open("SMissionMap");
    }

    void tap(const QString& button)
    {
        click(button);
        wait(600);
    }

    void startStage(int stage)
    {
        tap("panelMC.btnMission" + QString::number(stage - 1));
        click(order + "goBattleBtn");
    }

    // Closes the reward screen, behind which the map opens again.
    void returnToMap()
    {
        wait(1500);
        tap("btn_claim");
        EXPECT_TRUE(canClick("panelMC.btnMission0"));
    }

    void expectReported(int stage)
    {
        ASSERT_EQ(server.calls(finish).size(), 1u);
        EXPECT_EQ(server.calls(finish)[0][7], stage);
        returnToMap();
    }

    int id = 0;
};

TEST_F(GradeSMap, TheFirstStageIsFoughtPaidAndOpensTheSecond)
{
    openMap(0, 1, 0, "Godwit");
    EXPECT_FALSE(shown("panelMC.btnMission1"));
    const qint64 gold = Character.gold();
    tap("panelMC.btnMission0");
    const qint64 pay = text(order + "detailgoldtxt").toInt();
    click(order + "goBattleBtn");
    QStringList enemies = endBattle();
    EXPECT_EQ(enemies.removeDuplicates(), 0);
    EXPECT_EQ(enemies.size(), 3);
    expectReported(1);
    EXPECT_EQ(Character.gold(), gold + pay);
    EXPECT_EQ(text("panelMC.energyTxt"), "90/100");

    startStage(2);
    EXPECT_THAT(told(), ElementsAre("Level too low!"));
    EXPECT_EQ(server.calls(start).size(), 1u);
}

TEST_F(GradeSMap, TheMissionRoomLeadsToAMapAndItsStageComesBackToIt)
{
    enterVillageAs("Bittern");
    const QString room = "panelMC.missionPanel.";
    tap("btn_MissionRoom");
    for (const char* button : {"story", "menu1.btnGrade_s", "rollMC.gradeSList.eightymission_1"})
        tap(room + button);
    tap("panelMC.getMoreBtn");
    ASSERT_TRUE(screen("Panels.Recharge"));
    screen("Panels.Recharge").owner()->destroy();
    startStage(1);
    EXPECT_THAT(endBattle(), Each(AnyOf("ene_540", "ene_541", "ene_542", "ene_543", "ene_544")));
    expectReported(1);
    EXPECT_EQ(text("panelMC.mapTxt"), "Mission 2");
    tap("panelMC.btnClose");
    EXPECT_TRUE(canClick("btn_MissionRoom"));

    rehearsal::beginFight(*this, {{"ene_440"}});
    EXPECT_THAT(endBattle(), ElementsAre("ene_440")) << "who stands in for it on the map has come";
}

TEST_F(GradeSMap, AnEnemyIsReplacedOnceIfTheMapHasAnother)
{
    const QStringList lineup{"a", "empty", "number", "other"};
    EXPECT_EQ(gsEnemies(lineup), lineup);
    GradeSState.gsEnemyMap = Value::record({{"a", "b"}, {"b", "c"}, {"empty", ""}, {"number", 7}});
    EXPECT_THAT(gsEnemies(lineup), ElementsAre("b", "empty", "7", "other"));
}

TEST_F(GradeSMap, EachStageCostsWhatItSaysAndADefeatEndsTheRun)
{
    openMap(4);
    for (int stage = 1, energy = 100; stage <= 5; ++stage) {
        tap("panelMC.btnMission" + QString::number(stage - 1));
        energy += text(order + "goBattleBtn.txt2").toInt();
        click(order + "goBattleBtn");
        if (stage == 3)
            rehearsal::waitUntil(*this, isFighting);
        if (stage >= 4)
            walkTo(stage == 4 ? "enemy_mc" : "enemy_mc0");
        endBattle(false);
        returnToMap();
        EXPECT_EQ(text("panelMC.energyTxt"), QString::number(energy) + "/100") << stage;
    }
    EXPECT_THAT(server.calls(finish), IsEmpty());

    startStage(5);
    EXPECT_THAT(told(), ElementsAre("Not enough energy to enter this mission"));
    EXPECT_TRUE(canClick(order + "goBattleBtn"));
}

// The wheel has stood over the map, which the way back must find all the same.
TEST_F(GradeSMap, AChainCarriesItsWoundsThroughThreeBattles)
{
    openMap(1);
    tap("panelMC.btnSpin");
    tap(wheel + "btnClose");
    startStage(2);
    for (int battle = 0; battle < 3; ++battle) {
        wait(0);
        EXPECT_EQ(life().current_hp, life().max_hp - 100 * battle);
        life().current_hp -= 100;
        EXPECT_THAT(endBattle(), Each(AnyOf("ene_445", "ene_446", "ene_447")));
    }
    expectReported(2);
    EXPECT_TRUE(shown("panelMC.btnMission2"));
}

TEST_F(GradeSMap, AnAmbushRunForcesFourAmbushesAndAllowsSix)
{
    openMap(2);
    const std::pair<double, std::vector<int>> cases[]{{0.99, {201, 217, 433, 651}}, {0.00001, {0, 0, 0, 0, 0, 0}}};
    for (const auto& [roll, expected] : cases) {
        NumberUtil::replaceSource([roll] { return roll; });
        startStage(3);
        const Clip marker = at("panelMC.runBar.closeup");
        const auto isOver = [this] { return bool(screen("Popups.MissionReward")); };
        std::vector<int> places;
        QStringList last;
        while (places.size() < 8 && rehearsal::waitUntil(*this, [&] { return isFighting() || isOver(); }) &&
               !isOver()) {
            EXPECT_EQ(life().current_hp, life().max_hp - 100 * int(places.size()));
            life().current_hp -= 100;
            places.push_back(int(marker.x()));
            last = endBattle();
        }
        EXPECT_EQ(places, expected);
        EXPECT_EQ(last.join(u' '), places.size() == 6 ? "ene_448 ene_449 ene_450" : "ene_450 ene_450 ene_450");
        EXPECT_EQ(server.calls(finish).back()[7], 3);
        returnToMap();
    }
    EXPECT_EQ(server.calls(finish).size(), 2u);
}

TEST_F(GradeSMap, ADeliveryIsAnAmbushRunOfAnEventWithItsOwnBandsRoadsAndFinish)
{
    const QString delivered = "DeliveryEvent2024.finishBattle";
    enterVillage();
    answer(delivered,
           Value::record(
               {{"status", 1}, {"level", Character.level()}, {"xp", 0}, {"result", {"0", "70", Value::list()}}}));
    Ambush::Plan run = deliveryRun({"ene_01", "ene_02"});
    run.kind.code = "PARCEL";
    run.max_engagement = 3;
    NumberUtil::replaceSource([] { return 0.99; });
    loadAmbushBattle(main(), run);
    settle();

    const std::tuple<double, const char*, const char*> ambushes[]{{0, "ene_01", "mission_1032"},
                                                                  {0.5, "ene_02 ene_02", "mission_1033"},
                                                                  {0.99, "ene_02 ene_02 ene_02", "mission_1034"}};
    for (int wounds = 0; const auto& [roll, band, road] : ambushes) {
        NumberUtil::replaceSource([roll] { return roll; });
        ASSERT_TRUE(rehearsal::waitUntil(*this, isFighting));
        EXPECT_THAT(server.calls(QString("/assets/mission/%1*").arg(road)), Not(IsEmpty()));
        EXPECT_EQ(life().current_hp, life().max_hp - 100 * wounds++);
        life().current_hp -= 100;
        EXPECT_EQ(endBattle().join(u' '), band);
        EXPECT_THAT(server.calls(delivered), IsEmpty());
    }
    const qint64 gold = Character.gold();
    ASSERT_TRUE(rehearsal::waitUntil(*this, [this] { return bool(screen("Popups.MissionReward")); }));
    ASSERT_EQ(server.calls(delivered).size(), 1u);
    EXPECT_EQ(server.calls(delivered)[0][2], "PARCEL");
    EXPECT_EQ(server.calls(delivered)[0][6], (1 + Character.level()) * 4) << "it says how many ambushes there were";
    EXPECT_EQ(Character.gold(), gold + 70);
    wait(1500);
    tap("btn_claim");
    EXPECT_TRUE(canClick("btn_MissionRoom"));
}

TEST_F(GradeSMap, TheSeaGateIsWalkedFromTheStrandToTheHall)
{
    openMap(3);
    startStage(4);
    const auto expectAt = [this](const char* name) { ASSERT_EQ(map().name(), name); };
    EXPECT_EQ(beat(), "453 452 453");
    EXPECT_FALSE(main().combat);
    leaveBy(1);
    EXPECT_EQ(beat(), "451 453 451");
    leaveBy(1);
    leaveBy(1);
    expectAt("Map_3");
    leaveBy(3);
    EXPECT_EQ(beat(), "454");
    leaveBy(1);
    leaveBy(1);
    expectAt("Map_4");
    EXPECT_EQ(map()["enemy_mc"].childCount(), 0);
    leaveBy(1);
    expectAt("Map_4");
    leaveBy(3);
    EXPECT_EQ(beat(), "452 451 452");
    leaveBy(2);
    EXPECT_EQ(beat(), "454");
    leaveBy(2);
    EXPECT_EQ(map()["enemy_mc"].childCount(), 0);
    leaveBy(1);
    EXPECT_EQ(beat(), "453 453 451");
    leaveBy(1);
    EXPECT_THAT(server.calls(finish), IsEmpty());
    EXPECT_EQ(beat(), "454");
    expectReported(4);
}

TEST_F(GradeSMap, ALaterMapHasItsOwnEnemiesLevelAndPayAndOpensTheNext)
{
    openMap(9, 2);
    tap("panelMC.btnMission4");
    EXPECT_EQ(text(order + "detailTitletxt"), "Mission 2 - Stage 5");
    EXPECT_EQ(text(order + "warningtxt"), "Minimum Requirement: Level 88");
    const qint64 gold = Character.gold() + text(order + "detailgoldtxt").toInt();
    click(order + "goBattleBtn");
    EXPECT_EQ(map()["enemy_mc0"].childAt(0).className(), "ene_556");
    EXPECT_EQ(beat("enemy_mc1"), "558 556 558");
    EXPECT_EQ(beat("enemy_mc2"), "557 556 557");
    EXPECT_EQ(map()["linkAreaMc.link_1"].currentLabel(), "shut");
    EXPECT_EQ(beat("enemy_mc0"), "556 556 558");
    EXPECT_EQ(map()["linkAreaMc.link_1"].currentLabel(), "open");
    leaveBy(1);
    EXPECT_EQ(beat(), "559 558 556");
    expectReported(5);
    EXPECT_EQ(server.character(id)["gold"], gold);

    GradeSState.gsMap = 3;
    open("SMissionMap");
    EXPECT_EQ(text("panelMC.mapTxt"), "Mission 3");
    EXPECT_FALSE(shown("panelMC.btnMission1"));
}

TEST_F(GradeSMap, TheFigureTakesWholeStepsKeepsToTheGroundAndIsNotThrownBack)
{
    openMap(3);
    startStage(4);
    const Clip holder = map()["char_mc"];
    const QPointF first = holder.position();
    walkTo(first - QPointF(3, 0));
    EXPECT_EQ(holder.position(), first - QPointF(10, 0));
    EXPECT_GT(holder.childAt(0).scaleX(), 0);

    tapAt({900, first.y()});
    tapAt({800, first.y()});
    wait(250);
    EXPECT_NEAR(holder.x(), first.x() + 90, 0.1);
    walkTo(QPointF(500, 200));
    EXPECT_NEAR(holder.y(), map()["ground"].boundsIn(map()).top(), 10);

    beat();
    leaveBy(1);
    leaveBy(2);
    ASSERT_EQ(map().name(), "Map_1");
    leaveBy(1);
    ASSERT_EQ(map().name(), "Map_2");
    walkTo(QPointF(420, 980));
    EXPECT_EQ(map().name(), "Map_2");
}

TEST_F(GradeSMap, AStageThatCannotBeLoadedOrWhoseStartIsLostCostsNothing)
{
    openMap(3);
    server.loseReply(start);
    startStage(4);
    EXPECT_THAT(told().join(u' ').toStdString(), Not(HasSubstr("energy")));
    server.restoreAll();

    LoadQueue::setResolver(
        [this](const QString& path) { return path.contains("mission_277") ? "" : main().url(path); });
    wait(5000);
    click(order + "goBattleBtn");
    EXPECT_THAT(told(), ElementsAre("The stage couldn't be loaded. Please try again."));
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(server.character(id)["energy"]["grade_s"]["amount"], 100);
}

TEST_F(GradeSMap, AnEnemyWhoseFigureIsMissingCanStillBeFought)
{
    openMap(3);
    server.refuse("/assets/enemy/*", "Gone", 404);
    startStage(4);
    server.restoreAll();
    EXPECT_EQ(beat(), "453 452 453");
}

TEST_F(GradeSMap, FiguresThatArriveDuringABattleAreShownButForTheBeatenOne)
{
    openMap(4);
    server.silent("/assets/enemy/*");
    startStage(5);
    walkTo(map()["enemy_mc0"].position());
    server.restoreAll();
    server.releaseHeldCalls();
    wait(100);
    endBattle();
    EXPECT_FALSE(map()["enemy_mc0"].isShown());
    EXPECT_EQ(map()["enemy_mc2"].childAt(0).className(), "ene_457");
    walkTo(map()["enemy_mc0"].position() - QPointF(100, 0));
    EXPECT_FALSE(main().combat);
}

TEST_F(GradeSMap, ARunWhoseLaterBattleCannotBeLoadedEndsAtTheMapAndCostsNothing)
{
    openMap(3);
    startStage(4);
    beat();
    leaveBy(1);
    server.refuse("CharacterService.getInfo", "Not now.");
    walkTo(map()["enemy_mc"].position());
    wait(1000);
    server.restoreAll();
    ASSERT_THAT(told(), testing::Contains("A fighter couldn't be loaded. Please try again."));
    screen("GetNotice").owner()->destroy();
    wait(600);
    EXPECT_EQ(text("panelMC.energyTxt"), "100/100");
}

TEST_F(GradeSMap, RamenIsBoughtOnceAndEatenOnlyWhenItHelps)
{
    openMap(0);
    tap("panelMC.energyBtn");
    click(stall + "useRefillFiveBtn");
    EXPECT_THAT(told(), ElementsAre("Your energy is full."));

    const int tokens = Character.account_tokens;
    tap(stall + "buyFullBtn");
    for (const char* arrow : {"btnPrevPage", "btnNextPage", "btnNextPage"})
        click(purchase + arrow);
    server.silent("BattleSystem.buyRamenMissionS");
    click(purchase + "buyBtn");
    EXPECT_FALSE(canClick(purchase + "buyBtn") || canClick(purchase + "btnNextPage"));
    server.releaseHeldCalls();
    wait(100);
    EXPECT_EQ(text(stall + "detailMc0.ownedAllNumTxt"), "5");
    tap(purchase + "btnClose");

    server.restoreAll();
    const Value tired = Value::record({{"amount", 10}, {"since", server.time().toSecsSinceEpoch()}});
    server.setCharacter(Value::record({{"energy", Value::record({{"grade_s", tired}})}}), id);
    tap("panelMC.energyBtn");
    click(stall + "useRefillFiveBtn");
    EXPECT_EQ(text("panelMC.energyTxt"), "35/100");
    tap(stall + "buyFiveBtn");
    click(purchase + "buyBtn");
    EXPECT_EQ(Character.getMaterialAmount("material_899"), 3);
    EXPECT_EQ(server.character(id)["inventory"]["material_899"], 3);
    EXPECT_EQ(Character.account_tokens, tokens - 165);
    EXPECT_EQ(server.account()["tokens"], tokens - 165);
}

TEST_F(GradeSMap, TheLightRestsOnThePrizeAndOneSpinRunsAtATime)
{
    openMap(0, 1, 2);
    tap("panelMC.btnSpin");
    answer(spin, Value::record({{"status", 1}, {"reward", "material_899:1"}}));
    click(wheel + "btnSpin");
    click(wheel + "btnSpin");
    int lastLit = -1;
    rehearsal::waitUntil(*this, [&] {
        for (int place = 0; place < 6; ++place)
            if (at(wheel + "iconMc2_" + QString::number(place)).currentFrame() == 2)
                lastLit = place;
        return bool(screen("GetReward"));
    });
    EXPECT_EQ(lastLit, 3);
    EXPECT_EQ(text(wheel + "chanceTxt"), "Chance: 1/5");
    EXPECT_EQ(server.calls(spin).size(), 1u);
    EXPECT_EQ(text(stall + "detailMc0.ownedFiveNumTxt"), "4");

    NumberUtil::replaceSource([] { return 0.05; });
    const QList<int> waits = SpinMission::getTimeArray(0);
    EXPECT_EQ(waits.size(), 62);
    EXPECT_EQ(std::accumulate(waits.begin(), waits.end(), 0), 4681);
}

TEST_F(GradeSMap, APrizeCountsThoughTheWheelIsClosedAndTheLastSpinIsTheLast)
{
    openMap(0, 1, 1);
    const auto wealth = [] {
        return Value({Character.gold(), Character.tp(), Character.account_tokens, Character.character_materials});
    };
    const Value before = wealth();
    tap("panelMC.btnSpin");
    click(wheel + "btnSpin");
    tap(wheel + "btnClose");
    EXPECT_NE(wealth(), before);
    ASSERT_TRUE(screen("GetReward"));
    click("btn_confirm");
    EXPECT_EQ(text("panelMC.goldTxt"), server.character(id)["gold"].toString());

    tap("panelMC.btnSpin");
    click(wheel + "btnSpin");
    EXPECT_THAT(told().join(u' ').toStdString(), HasSubstr("no spin left"));
}

TEST_F(GradeSMap, TheServerKeepsMapsAndStagesInOrder)
{
    openMap(1);
    answer("BattleSystem.getMissionSData", Value::record({{"status", 1}, {"stage", 5}}));
    open("SMissionMap");
    startStage(3);
    EXPECT_THAT(told(), ElementsAre("Win the stage before it first."));

    server.restoreAll();
    wait(5000);
    GradeSState.gsMap = 2;
    open("SMissionMap");
    EXPECT_THAT(told(), ElementsAre("That map hasn't been opened to you."));
}

} // namespace
} // namespace gradeSTest
