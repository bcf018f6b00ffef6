// What one season has and the others lack.
#include "SeasonTest.h"
#include "Storage/GameData.h"

namespace seasonExtrasTest {
namespace {

using testing::Contains, testing::ElementsAre;

const QString battle = "menuMC.btn_battle", attack = "bossDetailMc.btn_start", next = "bossDetailMc.btn_next";

TEST_F(SeasonTest, HalloweensLastBossWaitsForAllTheOthers)
{
    setWins("halloween", {{"ene_2061", 25}, {"ene_2062", 25}, {"ene_2077", 24}, {"ene_2078", 25}});
    visit("HalloweenMenu", {battle, next, next});
    EXPECT_EQ(reads("bossDetailMc.txt_kills"), "24/25 Kills");
    EXPECT_FALSE(sees("bossDetailMc.locked"));
    tap({next, next, next, attack});
    EXPECT_EQ(reads("bossDetailMc.txt_page"), "5/5");
    EXPECT_TRUE(sees("bossDetailMc.locked") && isEnabled(at("panelMC." + attack)));
    EXPECT_THAT(told(), ElementsAre("Beat Apple Bobber 25 times first."));

    tap({"bossDetailMc.btn_close", battle, next, next, attack}); // it opens on the first page again
    rehearsal::waitForTurn(*this);
    endBattle(true);
    leaveRewardScreen();
    tap({battle, next, next, next, next});
    EXPECT_FALSE(sees("bossDetailMc.locked"));
    tap({attack});
    EXPECT_TRUE(BattleManager.getBattle());
}

TEST_F(SeasonTest, SummersBossesOpenInTurnAndThePageIsKept)
{
    for (const int wins : {2, 3}) {
        setWins("summer", {{"ene_2065", wins}});
        visit("SummerMenu", {battle, next, "bossDetailMc.btn_close", battle});
        EXPECT_EQ(reads("bossDetailMc.txt_name"), "Beach");
        EXPECT_EQ(sees("bossDetailMc.unlocked"), wins == 3);
        EXPECT_EQ(sees("bossDetailMc.locked"), wins == 2);
        EXPECT_TRUE(isEnabled(at("panelMC." + attack)));
        tap({"bossDetailMc.btn_close", "menuMC.btn_close"});
    }
}

TEST_F(SeasonTest, YinAndYangCountAndAreClaimedApart)
{
    setWins("yinyang", {{"ene_2069", 10}, {"ene_2070", 5}});
    visit("YinYangMenu", {"menuMC.milestoneYangBtn"});
    EXPECT_EQ(reads("milestoneMC.txt_title"), "Yang Milestone");
    tap({"milestoneMC.reward_0.btn_claim"});
    closeGift();
    EXPECT_FALSE(sees("milestoneMC"));

    tap({"menuMC.milestoneYinBtn"});
    EXPECT_EQ(rowsOf(), "CLLLLLLL");
    tap({"milestoneMC.btn_close", "menuMC.milestoneYangBtn"});
    EXPECT_EQ(rowsOf(), "-CLLLLLL");
}

TEST_F(SeasonTest, NoRefillIsSoldForHeartsThatTheServerHasNotCounted)
{
    setEnergy("yinyang", 11);
    server.breakConnection("YinYangEvent.getBattleData");
    visit("YinYangMenu", {"menuMC.energyMC.heartBtn"});
    EXPECT_FALSE(shown("btn_confirm"));
    EXPECT_EQ(reads("menuMC.enemy1.txt"), "Night Fox");
}

TEST_F(SeasonTest, TheParadesFifthCartOpensAndOneRecruitComesAlong)
{
    visit("IndependenceMenu", {"menuMC.battleBtn", "battleMC.boss_4"});
    EXPECT_TRUE(sees("battleMC.boss_4.headMC.locked"));
    tap({"battleMC.btn_close", "menuMC.btn_close"});

    setWins("independence", {{"ene_2102", 3}, {"ene_2103", 3}, {"ene_2104", 3}, {"ene_2105", 3}});
    Character.character_recruit_ids = QStringList{"npc_3", "npc_4"};
    visit("IndependenceMenu", {"menuMC.battleBtn", "battleMC.milestoneBtn"});
    EXPECT_EQ(reads("milestoneMC.txt_draws"), "You've killed 12 times !");
    tap({"milestoneMC.btn_close", "battleMC.boss_4", "bossDetailMC.btn_start"});
    rehearsal::waitForTurn(*this);
    EXPECT_THAT(fightersOf(combat::Team::Player), ElementsAre("char_1", "npc_107", "npc_3"));
    EXPECT_THAT(fightersOf(combat::Team::Enemy), ElementsAre("ene_2106"));
}

TEST_F(SeasonTest, TheVillageReachesEveryGlobalMilestoneWithinAMonth)
{
    server.setTime(QDate(2027, 2, 1).startOfDay(utc));
    visit("IndependenceMenu", {"menuMC.globalMilestoneBtn"});
    EXPECT_EQ(reads("globalMilestoneMC.txt_draws"), "Total Kills: 0 times !");
    EXPECT_EQ(rowsOf("globalMilestoneMC"), "LLLL");

    server.setTime(QDate(2027, 2, 26).startOfDay(utc));
    const int tokens = Character.account_tokens;
    tap({"globalMilestoneMC.btn_close", "menuMC.globalMilestoneBtn", "globalMilestoneMC.reward_2.btn_claim"});
    EXPECT_EQ(rowsOf("globalMilestoneMC"), "CC-C");
    EXPECT_EQ(Character.account_tokens, tokens + 200);
}

TEST_F(SeasonTest, TheGlobalMilestonesShowOnlyWhatTheServerHasSaid)
{
    const QString ask = "IndependenceEvent2025.getGlobalBonusRewards";
    const QString requirement = "globalMilestoneMC.reward_0.txt_requiredBattle";
    server.breakConnection(ask);
    visit("IndependenceMenu", {"menuMC.globalMilestoneBtn"});
    EXPECT_EQ(reads(requirement), "");

    server.restoreAll();
    tap({"globalMilestoneMC.btn_close", "menuMC.globalMilestoneBtn"});
    server.breakConnection(ask);
    tap({"globalMilestoneMC.reward_0.btn_claim"});
    EXPECT_EQ(reads(requirement), "250 Kills");
}

TEST_F(SeasonTest, ABlowOnGrandmotherKappaSaysWhomToFightFirst)
{
    visit("FeastOfGratitudeMenu", {battle, "bossDetailMc.enemy_3", "bossDetailMc.content.btn_start"});
    rehearsal::waitForTurn(*this);
    const combat::Fight& fight = BattleManager.getBattle()->fight();
    combat::HealthManager& life = fight.at({combat::Team::Enemy, 0})->health_manager;
    life.reduceHealth(10, "Burn -");
    EXPECT_EQ(life.current_hp, life.max_hp);
    EXPECT_THAT(told(), Contains("You must kill male & female Kappa first."));
}

TEST_F(SeasonTest, TheFeastsPackageIsBoughtOnceAtTheAccountsPrice)
{
    const QString free = "packageMC.priceMC.freeMC.btn_buy", premium = "packageMC.priceMC.emblemMC.btn_buy";
    for (const bool isPremium : {false, true}) {
        server.setAccount(Value::record({{"premium", isPremium}}));
        enterVillageAs(isPremium ? "Stint" : "Heron");
        visit("FeastOfGratitudeMenu", {"menuMC.btn_package"});
        EXPECT_FALSE(sees(isPremium ? free : premium));
        EXPECT_NE(sees("packageMC.priceMC.emblemMC.btn_emblem"), isPremium);
        const int price = isPremium ? 1500 : 2000, tokens = Character.account_tokens - price;
        tap({isPremium ? premium : free});
        EXPECT_TRUE(text("txtMc.txt").startsWith(QString("Confirm buying Second Helpings for %1 tokens?").arg(price)));
        click("btn_confirm");
        closeGift();
        EXPECT_FALSE(sees(free) || sees(premium));
        EXPECT_EQ(reads("packageMC.tokenTxt").toInt(), tokens);
        EXPECT_EQ(server.account()["tokens"], tokens);
        for (int index = 0; index < 5; ++index)
            EXPECT_EQ(reads(QString("packageMC.iconMC_%1.ownedTxt").arg(index)), "Owned");

        // Without word from the server it is offered again, and refused.
        server.breakConnection("ThanksGivingEvent2025.getPackage");
        tap({"packageMC.btn_close", "menuMC.btn_package", isPremium ? premium : free});
        click("btn_confirm");
        EXPECT_THAT(told(), Contains("You have bought this package already."));
        server.restoreAll();
        restart();
    }
}

TEST_F(SeasonTest, TheNewYearsGiftIsHadOnce)
{
    visit("ChristmasMenu", {"menuMC.btn_newYear", "newYearMC.btn_claim"});
    closeGift();
    EXPECT_FALSE(sees("newYearMC.btn_claim"));
    EXPECT_EQ(reads("newYearMC.iconMc_1.ownedTxt"), "Owned");
    expectInStep();

    Character.character_hairs = Character.character_back_items = "";
    tap({"newYearMC.btn_close", "menuMC.btn_newYear", "newYearMC.btn_claim"});
    EXPECT_THAT(told(), ElementsAre("You have had the New Year's gift."));
    EXPECT_TRUE(screen("GetNotice"));
}

// Of what comes by the number, more is always welcome.
TEST_F(SeasonTest, AGiftOfThreeStaysOpenToWhoHasExactlyThree)
{
    enterVillage();
    GameData.get("christmas2025").set("new_year", {"material_01:3"});
    Character.character_materials = "material_01:3";
    open("ChristmasMenu");
    tap({"menuMC.btn_newYear"});
    EXPECT_EQ(reads("newYearMC.iconMc_0.ownedTxt"), "");
    EXPECT_TRUE(sees("newYearMC.btn_claim"));
}

TEST_F(SeasonTest, TheSlimeGameHasHeartsOfItsOwnAndHandsTheMenuBack)
{
    setEnergy("christmas", 3);
    visit("ChristmasMenu", {"menuMC.btn_minigame", "minigameCoverMC.btn_start"});
    EXPECT_FALSE(screen("ChristmasMenu")["panelMC"].isShown());
    server.setTime(server.time().addSecs(61));
    wait(62'000);
    tap({"winPopupMC.btn_claim"});
    EXPECT_EQ(hearts("minigameCoverMC.energyMC"), 7);

    tap({"minigameCoverMC.energyMC.heartBtn"});
    click("btn_confirm");
    EXPECT_EQ(hearts("minigameCoverMC.energyMC"), 8);
    EXPECT_EQ(reads("minigameCoverMC.tokenTxt"), server.account()["tokens"].toString());
    tap({"minigameCoverMC.btn_close", battle, "bossDetailMc.enemy_0"});
    EXPECT_EQ(hearts("bossDetailMc.content.energyMC"), 3);
}

} // namespace
} // namespace seasonExtrasTest
