#include "SeasonTest.h"
#include "Storage/GameData.h"
#include "features/dormant/PastEvents.h"

namespace confrontingDeathTest {
namespace {

using combat::Team;
using testing::ElementsAre;

const QString menu = "ConfrontingDeathMenu", dialogue = "ConfrontingDeathDialogue";
const QString finish = "ConfrontingDeathEvent2025.finishBattle";

class ConfrontingDeath : public SeasonTest {
protected:
    void beginRun() { visit(menu, {"menuMC.btn_battle", "bossDetailMc.btn_start"}); }

    // Answers how many lines there were.
    int hearOut()
    {
        int lines = 0;
        for (; screen(dialogue) && lines < 20; ++lines)
            tap({"clickmask"});
        return lines;
    }
    float lightOn(const QString& side) { return at("panelMC.npc_" + side).colorTransform().multiplier[0]; }
};

TEST_F(ConfrontingDeath, ARunIsThreeScenesAroundTwoBattlesAndIsPaidOnce)
{
    beginRun();
    const qint64 gold = Character.gold();
    EXPECT_EQ(reads("npc_name_right"), "");
    tap({"clickmask"});
    EXPECT_EQ(reads("npc_name_left"), "Rook");
    EXPECT_EQ(at("panelMC.npc_right").currentLabel(), "The Last Postman");
    EXPECT_LT(lightOn("left"), lightOn("right"));
    EXPECT_EQ(hearOut(), 3);

    rehearsal::waitForTurn(*this);
    EXPECT_THAT(fightersOf(Team::Enemy), ElementsAre("ene_2081", "ene_2081"));
    endBattle(true);
    EXPECT_TRUE(server.calls(finish).empty());
    tap({"clickmask"});
    EXPECT_EQ(at("panelMC.bg").currentLabel(), "grove"); // since the line before
    hearOut();

    rehearsal::waitForTurn(*this);
    EXPECT_THAT(fightersOf(Team::Enemy), ElementsAre("ene_2080"));
    EXPECT_EQ(BattleManager.getBattle()->fight().setup.background, "mission_1026");
    endBattle(true);
    EXPECT_EQ(hearOut(), 3);
    leaveRewardScreen();
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(Character.gold(), gold + 8800);
    expectInStep();

    visit(menu, {"menuMC.btn_battle"});
    EXPECT_EQ(hearts("bossDetailMc.energyMC"), 7);
    tap({"bossDetailMc.btn_milestone"});
    EXPECT_EQ(reads("milestoneMC.txt_draws"), "You've battled 1 time !");
}

TEST_F(ConfrontingDeath, AfterADefeatTheNextRunBeginsAnewAlsoWithoutLines)
{
    enterVillage();
    GameData.get("confrontingdeath2025")["dialogues"].set("scene_1", Value::list());
    for (const bool won : {false, true}) {
        beginRun();
        rehearsal::waitForTurn(*this);
        endBattle(won);
        EXPECT_EQ(bool(screen(dialogue)), won);
        if (!won)
            leaveRewardScreen();
    }
    EXPECT_TRUE(server.calls(finish).empty());
}

TEST_F(ConfrontingDeath, ASecondBattleThatCannotBeLoadedGivesTheHeartBack)
{
    server.refuse("/assets/enemy/ene_2080.swf", "Gone", 404);
    beginRun();
    hearOut();
    rehearsal::waitForTurn(*this);
    endBattle(true);
    hearOut();
    rehearsal::waitUntil(*this, [&] { return bool(screen("GetNotice")); });
    settle();
    EXPECT_EQ(server.character()["energy"]["confrontingdeath"]["amount"], 8);
}

TEST_F(ConfrontingDeath, ARefusedOpeningClosesIt)
{
    server.refuse("ConfrontingDeathEvent2025.getBattleData", "Not today.");
    visit(menu);
    EXPECT_THAT(told(), ElementsAre("Not today."));
    EXPECT_TRUE(screen("Panels.Village").isShown());
}

TEST_F(ConfrontingDeath, WithoutABossItSaysSo)
{
    enterVillage();
    GameData.get("confrontingdeath2025").remove("bosses");
    open(menu);
    tap({"menuMC.btn_battle"});
    EXPECT_THAT(told(), ElementsAre("Nobody has come to fight yet."));
}

TEST_F(ConfrontingDeath, TheSecondLessonTakesThePlaceOfTheFirst)
{
    server.setAccount(Value::record({{"premium", false}}));
    visit(menu, {"menuMC.btn_training"});
    const int tokens = Character.account_tokens;
    for (const QString row : {"trainingMC.skill_0", "trainingMC.skill_1"}) {
        EXPECT_FALSE(sees(row + ".btn_buy_1") || sees(row + ".txt_bought_0"));
        tap({row + ".btn_buy_0"});
        click("btn_confirm");
        closeGift();
    }
    EXPECT_FALSE(Character.hasSkill("skill_607"));
    EXPECT_EQ(reads("trainingMC.skill_0.iconMC.ownedTxt"), "Owned");
    EXPECT_FALSE(sees("trainingMC.skill_0.btn_buy_0") || sees("trainingMC.skill_1.btn_buy_0"));
    EXPECT_EQ(Character.account_tokens, tokens - 1500 - 2500);
    expectInStep();

    tap({"trainingMC.skill_1.btn_preview"});
    EXPECT_EQ(at("panelMC.trainingMC.previewMC.skillMc").childCount(), 1);
}

TEST_F(SeasonTest, TheChristmasStoryFightsByItsOwnRecord)
{
    enterVillage();
    startChristmasBattle(main(), "battle_2", {});
    rehearsal::waitForTurn(*this);
    EXPECT_EQ(BattleManager.getBattle()->fight().setup.background, "mission_1018");
    EXPECT_THAT(fightersOf(Team::Enemy), ElementsAre("ene_2068"));
}

struct Series {
    const char* name;
    SeriesStart* start;
    QString finish;
    int battles;
    bool carriesOver;
};

class EventSeriesTest : public SeasonTest, public testing::WithParamInterface<Series> {};

TEST_P(EventSeriesTest, GoesThroughItsTableAndReportsOnce)
{
    enterVillage();
    const QStringList enemies{"ene_01", "ene_02", "ene_03"};
    const QList<QStringList> table{{enemies[0]}, {enemies[1]}, {enemies[2]}};
    static_cast<EventSeriesFields&>(EventSeries) = {enemies, table, table, table, "mission_1011", "CODE", "BOSS"};
    server.silent(GetParam().finish);

    GetParam().start(main(), 0, Value::list());
    for (int index = 0; index < GetParam().battles; ++index) {
        EXPECT_TRUE(server.calls(GetParam().finish).empty());
        rehearsal::waitForTurn(*this);
        EXPECT_EQ(fightersOf(Team::Enemy), table[index]);
        combat::HealthManager& life = BattleManager.getBattle()->fight().at(combat::mainPlayer)->health_manager;
        EXPECT_EQ(life.current_hp, GetParam().carriesOver && index > 0 ? 77 : life.max_hp);
        life.setCurrentHP(77);
        endBattle(true);
    }
    const std::vector<Value> reports = server.calls(GetParam().finish);
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ((Value{reports[0][1], reports[0][2]}), (Value{"BOSS", "CODE"}));
}

INSTANTIATE_TEST_SUITE_P(Launchers, EventSeriesTest,
                         testing::Values(Series{"sakura", startSakuraBattle, "SakuraEvent2023.finishBattle", 3, false},
                                         Series{"summer", startSummerBattle, "SummerEvent2025.finishBattle", 1, false},
                                         Series{"thanksgiving", startThanksgivingBattle,
                                                "ThanksGivingEvent2023.finishExtremeBattle", 3, true},
                                         Series{"valentine", startValentineBattle,
                                                "ValentineEvent2024.finishSpecialBattle", 3, true}),
                         [](const auto& each) { return each.param.name; });

} // namespace
} // namespace confrontingDeathTest
