/*
 * Plays the dragon and monster hunts from the board through the battle to the rewards, and follows
 * the links that lead from a hunt to other screens and back. Most tests end by comparing gold,
 * tokens, XP and materials in the client with the server's own count. Lost replies, broken
 * connections, held calls and false hashes are arranged just before the click that meets them, to
 * show that a failed start costs nothing and that a purchase is booked once.
 */
#include "Combat/Battle.h"
#include "Storage/GameData.h"
#include "features/hunts/Hunter.h"

namespace eventHuntsTest {
namespace {

const QString detail = "panelMC.bossDetailMc.", shop = "panelMC.popupBuyItemMc.";
const QStringList fireBalls{"material_782", "material_783", "material_784", "material_785",
                            "material_786", "material_787", "material_788"};

class Dragons : public Hunter {
protected:
    // Ends with the details of the first dragon open, ready for a mode to be chosen. The balls are
    // granted before the village is entered, one of each kind for one summons.
    void faceFireDragon()
    {
        server.grant(fireBalls);
        enterVillage();
        open("DragonHunt");
        click("panelMC.battle_1");
        click("panelMC.battleBtn");
    }
};

TEST_F(Dragons, OneIsCalledCapturedAndTakenHome)
{
    faceFireDragon();
    EXPECT_EQ(text("panelMC.dragonBallMc.DBMc_6.txt"), "x1");
    // The player owns no scroll yet, so this mode first leads to the offer to buy one. The same
    // click further down starts the battle, because a scroll is then in the bag.
    click(detail + "modeMc_1");
    click("panelMC.noScrollMc.buyScrollBtn");
    click(shop + "buyBtn");
    EXPECT_THAT(told(), ElementsAre("1 Material bought!"));
    click(shop + "btnClose");
    EXPECT_EQ(text(detail + "scrollTxt"), "1");

    // Worked out before the battle, while the details still show the reward: the start takes
    // 250,000 gold and the win adds what is shown.
    const qint64 gold = Character.gold() - 250'000 + text(detail + "goldMc.txt").toInt();
    const int pets = server.character()["pets"].size();
    click(detail + "modeMc_1");
    // The capture range belongs to the running battle, so it can be read only once a turn has
    // come.
    rehearsal::waitForTurn(*this);
    const combat::Capture range = *Character.battle.capture;
    EXPECT_EQ(range.CAPTURE_RANGE_END - range.CAPTURE_RANGE_START, 15);
    combat::HealthManager& life = foe()->health_manager;
    // Puts the dragon's life near the middle of the range, in percent of its maximum. With a start
    // of 20 that is 27, well between 20 and 35, so rounding cannot push it out.
    life.setCurrentHP(life.max_hp * (range.CAPTURE_RANGE_START + 7) / 100);
    // Set in the client alone, so that the item to use is sure to stand in slot 0.
    Character.character_consumables = "item_52:1"; // the first in the bag
    click("btn_UI_Gear");
    click("item_0.btn_use");
    waitForRewards();
    takeRewards();
    EXPECT_EQ(server.character()["pets"].size(), pets + 1);
    EXPECT_EQ(Character.gold(), gold);
    expectInStep(fireBalls);

    // Coming back from a battle leaves no dragon chosen, so the button has to ask for one before
    // the next start.
    click("panelMC.battleBtn");
    EXPECT_THAT(told(), Contains("Please select an enemy"));
    click("panelMC.battle_1");
    EXPECT_EQ(text("panelMC.dragonBallMc.DBMc_6.txt"), "x0");
}

TEST_F(Dragons, AStartThatIsLostCostsNothing)
{
    faceFireDragon();
    const int tokens = Character.account_tokens;
    server.loseReply("DragonHuntEvent.startBattle");
    click(detail + "modeMc_2");
    click("panelMC.noScrollMc.attackBtn");
    EXPECT_EQ(Character.account_tokens, tokens);
    EXPECT_EQ(text("panelMC.dragonBallMc.DBMc_0.txt"), "x1");
    expectInStep(fireBalls);

    // The check below allows exactly one message, so whatever the first start had to say must be
    // gone by then.
    wait(5000);
    // A status of 1 claims success, but the hash does not fit the code. The client has to refuse
    // the battle and leave the tokens as they were.
    server.answer("DragonHuntEvent.startBattle", Value::record({{"status", 1}, {"code", "abc"}, {"hash", "0"}}));
    click("panelMC.noScrollMc.attackBtn");
    EXPECT_THAT(told(), ElementsAre("Unknown Error"));
    EXPECT_EQ(Character.account_tokens, tokens);
}

TEST_F(Dragons, ADefeatIsNotGivenBackWithALaterStart)
{
    // Together with the grant in faceFireDragon() this makes two of each ball: one for the fight
    // that is lost, one for the start that fails.
    server.grant(fireBalls);
    faceFireDragon();
    const int tokens = Character.account_tokens;
    click(detail + "modeMc_2");
    click("panelMC.noScrollMc.attackBtn");
    rehearsal::waitForTurn(*this);
    // Ends the battle as a defeat without playing it out.
    BattleManager.getBattle()->endBattle(false);
    waitForRewards();
    takeRewards();

    server.breakConnection("DragonHuntEvent.startBattle");
    for (const char* button : {"battle_1", "battleBtn", "bossDetailMc.modeMc_2", "noScrollMc.attackBtn"})
        click(QString("panelMC.") + button);
    EXPECT_EQ(server.calls("BattleSystem.cancelBattle").size(), 1);
    // Only the first start is paid for. Cancelling the second must give back its own price and
    // ball, not also those of the lost fight, or the tokens would be back at their old number.
    EXPECT_EQ(Character.account_tokens, tokens - 100);
    EXPECT_EQ(owned(fireBalls[0]), 1);
    expectInStep(fireBalls);
}

TEST_F(Dragons, APurchaseIsOfWhatWasAskedForAndOnlyOnce)
{
    faceFireDragon();
    // The reply is held back until the shop has been opened again for scrolls. It must still be
    // booked as sushi, and the second press of the buy button must not count: two sushi and no
    // scroll.
    server.silent("DragonHuntEvent.buyMaterial");
    click(detail + "sushiBtn");
    for (const char* button : {"btnNext", "buyBtn", "buyBtn", "btnClose"})
        click(shop + button);
    click(detail + "scrollBtn");
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(text(detail + "sushiTxt") + u' ' + text(detail + "scrollTxt"), "2 0");
    expectInStep();
}

TEST_F(Dragons, TheHelpOpensOverTheHuntAndTheSignpostLeadsAway)
{
    enterVillage();
    open("DragonHunt");
    click("panelMC.detailsBtn");
    EXPECT_FALSE(shown("panelMC.btn_prev"));
    // Five clicks lead from the first page to the sixth. The buttons that would lead beyond either
    // end are hidden.
    for (int page = 1; page < 6; ++page)
        click("panelMC.btn_next");
    EXPECT_EQ(text("panelMC.txt_page"), "6 / 6");
    EXPECT_FALSE(shown("panelMC.btn_next"));
    click("panelMC.btnClose");

    const std::pair<QString, const char*> ways[]{
        {"askFriendBtn", "EventMenu"},  {"postBtn", "EudemonGarden"}, {"huntingHouseBtn", "HuntingHouse"},
        {"geshaponBtn", "DragonGacha"}, {"freeGiftBtn", "Social"},    {"dailyTaskBtn", "Popups.Scroll_Arena"}};
    for (const auto& [button, place] : ways) {
        click("panelMC.resourceBtn");
        click("panelMC.resourceMc." + button);
        // Stops the test here, because the next line would otherwise ask a missing screen for its
        // owner.
        ASSERT_TRUE(screen(place) && !screen("DragonHunt")) << place;
        screen(place).owner()->destroy();
        open("DragonHunt");
    }
}

TEST_F(Dragons, OnlyThoseThatTheGameDataKnowsStandThere)
{
    enterVillage();
    // Taken out before the hunt opens. The index is 4, so the fifth place stays empty and the
    // fourth is still filled.
    GameData.get("dragon_hunt")["bosses"].removeAt(4);
    open("DragonHunt");
    EXPECT_TRUE(shown("panelMC.battle_3") && !shown("panelMC.battle_4"));
}

using Errands = Hunter;

TEST_F(Errands, WhatOpensOverAHuntLeadsBackToItAndSoDoesTheBattleAfterwards)
{
    const QString house = "panelMC.panelMC.";
    // For each hunt, the buttons that open something over it with the screen expected, then the
    // clicks that start a battle in that order.
    const struct {
        QString hunt;
        std::vector<std::pair<QString, QString>> links;
        QStringList settingOut;
    } hunts[]{{"EudemonGarden", {{"btn_Blacksmith", "Panels.Blacksmith"}, {"btn_Recruit", "Social"}}, {"btn_fight"}},
              {"MonsterHunter", {{"panelMC.materialMarketBtn", "Panels.MaterialMarket"}}, {"panelMC.battleBtn"}},
              {"HuntingHouse",
               {{house + "goForgePanelBtn", "Panels.HuntingMarket"}, {house + "recruitFriendBtn", "Social"}},
               {house + "WorldMapMc.EasyBoss1", house + "bossDetailMc.panel.attackBtn"}},
              {"DragonHunt",
               {{"panelMC.rewardsBtn", "DragonHuntReward"}},
               {"panelMC.battle_1", "panelMC.battleBtn", detail + "modeMc_0", "panelMC.noScrollMc.attackBtn"}}};
    server.grant(fireBalls);
    enterVillage();
    for (const auto& [hunt, links, settingOut] : hunts) {
        open(hunt);
        // The house greets its visitor with the daily badges, which have to be dealt with before
        // its other buttons are used.
        if (hunt == "HuntingHouse")
            click(house + "dailyMc.claimBtn");
        for (const auto& [button, place] : links) {
            click(button);
            ASSERT_TRUE(screen(place)) << place.toStdString();
            screen(place).owner()->destroy();
            // The village's button must stay hidden, which shows that closing the upper screen led
            // back to the hunt and not out of it.
            EXPECT_FALSE(shown("btn_Scroll_Hunting")) << place.toStdString();
        }
        for (const QString& button : settingOut)
            click(button);
        winOutright();
        takeRewards();
        ASSERT_TRUE(screen(hunt)) << hunt.toStdString();
        // Closed by hand so that the next hunt opens from the village.
        screen(hunt).owner()->destroy();
    }
    expectInStep(fireBalls);
}

using Monsters = Hunter;

TEST_F(Monsters, AFightCostsEnergyAndPaysWhatTheBoardSays)
{
    enterVillage();
    open("MonsterHunter");
    EXPECT_EQ(text("panelMC.goldMc.txt"), "2500");
    // With 100 energy the bar is stretched slightly beyond its drawn length, to 100/97.
    EXPECT_DOUBLE_EQ(at("panelMC.energyBar").scaleX(), 100.0 / 97);
    const qint64 gold = Character.gold();
    click("panelMC.battleBtn");
    winOutright();
    takeRewards();
    EXPECT_EQ(Character.gold(), gold + 2500);
    EXPECT_EQ(text("panelMC.energyTxt"), "80/100");
    expectInStep({"material_775", "material_2110"});

    server.loseReply("MonsterHunterEvent2023.startBattle");
    click("panelMC.battleBtn");
    // The fight that was won took 20 of the 100. The start whose reply is lost must not take
    // another 20.
    EXPECT_EQ(text("panelMC.energyTxt"), "80/100");

    wait(5000);
    server.answer("MonsterHunterEvent2023.startBattle", Value::record({{"status", 1}, {"code", "abc"}, {"hash", "0"}}));
    click("panelMC.battleBtn");
    EXPECT_THAT(told(), ElementsAre("Unknown Error"));
    EXPECT_FALSE(main().combat);
}

} // namespace
} // namespace eventHuntsTest
