// What all seasons share.
#include "SeasonTest.h"
#include "Storage/GameData.h"
#include "app/tasks/EventHubState.h"

namespace seasonMenusTest {
namespace {

using combat::Team;
using testing::ElementsAre, testing::IsEmpty;

struct Edition {
    const char* menu;
    QString service, energy;
    int hearts;
    QStringList toHearts, toBattle; // the second goes on from the first
    QStringList enemies, allies;
};

const QString battle = "menuMC.btn_battle", attack = "bossDetailMc.btn_start", next = "bossDetailMc.btn_next";
const QString sheetAttack = "bossDetailMc.content.btn_start", sheetEnergy = "bossDetailMc.content.energyMC";

const Edition editions[]{
    {"HalloweenMenu", "HalloweenEvent2025", "bossDetailMc.energyMC", 8, {battle}, {next, attack}, {"ene_2062"}, {}},
    {"SummerMenu", "SummerEvent2025", "bossDetailMc.energyMC", 8, {battle}, {attack}, {"ene_2065"}, {}},
    {"YinYangMenu", "YinYangEvent", "menuMC.energyMC", 12, {}, {"menuMC.enemy1", attack}, {"ene_2070"}, {}},
    {"IndependenceMenu",
     "IndependenceEvent2025",
     "battleMC.energyMC",
     8,
     {"menuMC.battleBtn"},
     {"battleMC.boss_2", "bossDetailMC.btn_start"},
     {"ene_2104"},
     {"npc_107"}},
    {"FeastOfGratitudeMenu",
     "ThanksGivingEvent2025",
     sheetEnergy,
     10,
     {battle, "bossDetailMc.enemy_3"},
     {sheetAttack},
     {"ene_2074", "ene_2075", "ene_2076"},
     {}},
    {"ChristmasMenu",
     "ChristmasEvent2025",
     sheetEnergy,
     10,
     {battle, "bossDetailMc.enemy_1"},
     {sheetAttack},
     {"ene_2067"},
     {}},
};

class EachSeason : public SeasonTest, public testing::WithParamInterface<Edition> {};

TEST_P(EachSeason, AWinCostsAHeartPaysWhatWasShownAndLeadsBackToTheMenu)
{
    const Edition& season = GetParam();
    visit(season.menu, season.toHearts);
    EXPECT_FALSE(screen("Panels.Village").isShown());
    EXPECT_EQ(hearts(season.energy), season.hearts);
    tap(season.toBattle.first(season.toBattle.size() - 1));
    const qint64 gold =
        Character.gold() + reads(QString(season.toBattle.last()).replace("btn_start", "rewardMC.goldMc.txt")).toInt();
    EXPECT_EQ(gold, Character.gold() + 4400);

    tap({season.toBattle.last()});
    EXPECT_FALSE(screen(season.menu));
    rehearsal::waitForTurn(*this);
    EXPECT_EQ(fightersOf(Team::Enemy), season.enemies);
    EXPECT_EQ(fightersOf(Team::Player).mid(1), season.allies);
    endBattle(true);
    leaveRewardScreen();
    EXPECT_EQ(Character.gold(), gold);
    tap(season.toHearts);
    EXPECT_EQ(hearts(season.energy), season.hearts - 1);

    const int tokens = Character.account_tokens;
    for (const QStringList& answer : {QStringList(), {"Your energy is full already."}}) {
        tap({season.energy + ".heartBtn"});
        EXPECT_EQ(text("txtMc.txt"), "Are you sure to refill full energy for 50 tokens?");
        click("btn_confirm");
        EXPECT_EQ(told(), answer);
        EXPECT_EQ(hearts(season.energy), season.hearts);
        EXPECT_EQ(Character.account_tokens, tokens - 50);
    }
    expectInStep();
}

TEST_P(EachSeason, ARefusedOpeningCanBeClosed)
{
    server.refuse(GetParam().service + ".getBattleData", "The season is over.");
    visit(GetParam().menu, {"menuMC.btn_close"});
    EXPECT_THAT(told(), ElementsAre("The season is over."));
    EXPECT_TRUE(screen("Panels.Village").isShown());
}

// A server may go on listing a season after its record has left the game data.
TEST_P(EachSeason, WithoutItsRecordItOpensAndHasNobodyToFight)
{
    enterVillage();
    for (const char* season : {"halloween", "summer", "yinyang", "independence", "thanksgiving", "christmas"}) {
        Value record = GameData.get(season + QString("2025"));
        for (const QString& field : record.keys())
            record.remove(field);
    }
    open(GetParam().menu);
    const QString way = GetParam().toHearts.isEmpty() ? "menuMC.enemy0" : GetParam().toHearts[0];
    if (sees(way)) {
        tap({way});
        EXPECT_THAT(told(), ElementsAre("Nobody has come to fight yet."));
    }
    tap({"menuMC.btn_close"});
    EXPECT_TRUE(screen("Panels.Village").isShown());
}

INSTANTIATE_TEST_SUITE_P(Menus, EachSeason, testing::ValuesIn(editions),
                         [](const auto& each) { return each.param.menu; });

TEST_F(SeasonTest, TheHubShowsEachSeasonsPictureAndOpensIt)
{
    enterVillage();
    ASSERT_EQ(EventHubState.event_data["seasonal"].size(), 7);
    for (const Value& event : EventHubState.event_data["seasonal"]) {
        click("btn_EventMenu");
        if (reads("seasonMC.poster.txt_name") != event["name"].toString())
            tap({"seasonMC.btn_next"});
        EXPECT_EQ(at("panelMC.seasonMC.poster.imageHolder").childCount(), 1);
        tap({"seasonMC.poster.btn_start"});
        ASSERT_TRUE(screen(event["panel"].toString()));
        tap({"menuMC.btn_close"});
    }
    EXPECT_THAT(told(), IsEmpty());
}

TEST_F(SeasonTest, EveryLinkOpensItsScreenOverTheMenu)
{
    const QString market = "Panels.MaterialMarket";
    const std::pair<QString, std::vector<std::pair<QString, QString>>> menus[]{
        {"HalloweenMenu",
         {{"btn_gacha", "HalloweenGacha"}, {"btn_training", "HalloweenTraining"}, {"btn_materialmarket", market}}},
        {"SummerMenu", {{"btn_gacha", "SummerGacha"}, {"btn_training", "SummerTraining"}}},
        {"YinYangMenu",
         {{"trainingBtn", "YinYangTraining"},
          {"materialMarketBtn", market},
          {"tokenMC.getMoreBtn", "Panels.Recharge"}}},
        {"IndependenceMenu",
         {{"gachaBtn", "IndependenceGacha"},
          {"spendingBtn", "IndependenceSpending"},
          {"leaderboardBtn", "Leaderboard"}}},
        {"ChristmasMenu",
         {{"btn_gacha", "ChristmasGacha"}, {"btn_leaderboard", "Leaderboard"}, {"btn_materialmarket", market}}},
        {"ConfrontingDeathMenu", {{"btn_leaderboard", "Leaderboard"}}}};
    for (const auto& [menu, links] : menus) {
        visit(menu);
        for (const auto& [button, name] : links) {
            tap({"menuMC." + button});
            ASSERT_TRUE(screen(name)) << name.toStdString();
            screen(name).owner()->destroy();
            EXPECT_FALSE(screen("Panels.Village").isShown());
        }
        tap({"menuMC.btn_close"});
    }
}

TEST_F(SeasonTest, TheLeaderboardBeginsWithTheEventFromWhichItWasOpened)
{
    const std::tuple<const char*, const char*, const char*> boards[]{
        {"ConfrontingDeathMenu", "btn_leaderboard", "Who Has Confronted Death"},
        {"IndependenceMenu", "leaderboardBtn", "Heroes of Independence"},
        {"ChristmasMenu", "btn_leaderboard", "Winter's Best Hunters"}};
    for (const auto& [menu, button, title] : boards) {
        visit(menu, {QString("menuMC.") + button});
        EXPECT_EQ(reads("titleTxt"), title);
        tap({"btnClose", "menuMC.btn_close"});
    }
    const Value other = Value::record(
        {{"status", 1}, {"title", "Of another server"}, {"categories", Value::list({Value{"boss_rush", "Bosses"}})}});
    server.answer("LeaderboardService.getData", other);
    visit("ConfrontingDeathMenu", {"menuMC.btn_leaderboard"});
    EXPECT_EQ(reads("titleTxt"), "Of another server");
}

TEST_F(SeasonTest, AStartThatComesToNothingCostsNoHeart)
{
    const QString start = "HalloweenEvent2025.startBattle";
    const std::function<void()> mishaps[]{
        [&] { server.loseReply(start); },
        [&] {
            server.answer(start, Value::record({{"status", 1}, {"code", "0123456789"}, {"hash", "other"}}));
        },
        [&] { server.refuse("/assets/enemy/ene_2061.swf", "Gone", 404); }};
    for (const auto& mishap : mishaps) {
        visit("HalloweenMenu", {battle});
        mishap();
        tap({attack});
        rehearsal::waitUntil(*this, [&] { return !told().isEmpty(); });
        EXPECT_NE(Character.battle.code, "0123456789");
        server.restoreAll();
        restart();
        visit("HalloweenMenu", {battle});
        EXPECT_EQ(hearts("bossDetailMc.energyMC"), 8);
        restart();
    }
}

TEST_F(SeasonTest, ADefeatCostsTheHeartWhichReturnsWithTheClock)
{
    setEnergy("summer", 1);
    visit("SummerMenu", {battle, attack});
    rehearsal::waitForTurn(*this);
    endBattle(false);
    leaveRewardScreen();
    tap({"menuMC.btn_milestone"});
    EXPECT_EQ(reads("milestoneMC.txt_draws"), "You've battled 0 times !");
    tap({"milestoneMC.btn_close", battle, attack});
    EXPECT_THAT(told(), ElementsAre("You have no energy left."));

    tap({"bossDetailMc.btn_close", "menuMC.btn_close"});
    server.setTime(server.time().addSecs(3700));
    visit("SummerMenu", {battle});
    EXPECT_EQ(hearts("bossDetailMc.energyMC"), 2);
}

TEST_F(SeasonTest, ChristmasCountsItsBattlesPlainly)
{
    setWins("christmas", {{"ene_2067", 36}});
    visit("ChristmasMenu", {"menuMC.btn_milestone"});
    EXPECT_EQ(reads("milestoneMC.txt_draws"), "Battles: 36");
}

TEST_F(SeasonTest, AMilestoneIsClaimedOnceAlsoWhenItsReplyIsLost)
{
    setWins("halloween", {{"ene_2061", 30}, {"ene_2062", 5}});
    visit("HalloweenMenu", {battle, "bossDetailMc.btn_milestone"});
    EXPECT_EQ(reads("milestoneMC.txt_draws"), "You've battled 35 times !");
    EXPECT_EQ(reads("milestoneMC.reward_1.txt_requiredBattle"), "10 Battles");
    EXPECT_EQ(reads("milestoneMC.reward_1.iconMc.amountTxt"), "x10");
    EXPECT_EQ(rowsOf(), "CCCCLLLL");

    tap({"milestoneMC.reward_3.btn_claim"});
    closeGift();
    EXPECT_EQ(reads("milestoneMC.reward_3.iconMc.ownedTxt"), "Owned");

    const qint64 gold = Character.gold();
    server.loseReply("HalloweenEvent2025.claimBonusRewards");
    tap({"milestoneMC.reward_0.btn_claim"});
    wait(1000);
    EXPECT_EQ(rowsOf(), "-CC-LLLL");
    EXPECT_EQ(Character.gold(), gold + 20000);
    screen("GetReward").owner()->destroy();

    tap({"milestoneMC.btn_close", "bossDetailMc.btn_close", "menuMC.btn_rewardList"});
    EXPECT_EQ(reads("rewardListMC.item_0.iconMC_0.ownedTxt"), "Owned");
    EXPECT_FALSE(sees("rewardListMC.item_0.iconMC_1"));
}

TEST_F(SeasonTest, AClaimCountsAfterTheMenuHasClosed)
{
    setWins("summer", {{"ene_2065", 5}});
    visit("SummerMenu", {"menuMC.btn_milestone"});
    const qint64 gold = Character.gold();
    server.silent("SummerEvent2025.claimBonusRewards");
    tap({"milestoneMC.reward_0.btn_claim", "milestoneMC.reward_0.btn_claim", "milestoneMC.btn_close",
         "menuMC.btn_close"});
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(Character.gold(), gold + 20000);
    expectInStep();
}

} // namespace
} // namespace seasonMenusTest
