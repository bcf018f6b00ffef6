/*
 * Plays the hunting house: claiming daily badges, hunting a zone, buying badges and skipping zones
 * already beaten. The fixture grants 20 badges, visit() opens the house and, if asked, one zone,
 * and leave() closes whatever is open so that a loop can start over. The skip cases forge the
 * server's status before each visit, since the limits shown come from it. Other tests lose, hold
 * or refuse replies and then check that badges are neither spent nor credited wrongly.
 */
#include "features/hunts/Hunter.h"

namespace huntingHouseTest {
namespace {

const QString house = "panelMC.panelMC.", detail = house + "bossDetailMc.panel.", skip = "skPop.skBox.",
              shop = house + "popupBuyItemMc.panel.", badge = "material_509";

class HuntingHouseScreen : public Hunter {
protected:
    // Runs before the test body, so grants made there are added to these 20.
    HuntingHouseScreen() { server.grant({badge + ":20"}); }

    // Closes the daily offer without claiming it, which keeps the badges at 20 for the sums in the
    // tests.
    void visit(const QString& pin = {})
    {
        enterVillage();
        open("HuntingHouse");
        click(house + "dailyMc.btnClose");
        if (!pin.isEmpty())
            click(house + "WorldMapMc." + pin);
    }

    void leave()
    {
        // From the innermost window outwards, since an open popup covers the buttons beneath it.
        // Those that are not shown are passed over.
        for (const QString& button : {skip + "skCancel", detail + "btnClose", house + "btnClose"})
            if (shown(button))
                click(button);
        wait(5000); // for the toasts
    }
};

TEST_F(HuntingHouseScreen, AZoneIsHuntedOnceAndThenSkipped)
{
    server.grant({"essential_12:2", badge + ":10"});
    enterVillage();
    click("btn_Scroll_Hunting");
    click("btn_HuntingHouse");
    click(house + "dailyMc.claimBtn");
    // 20 from the fixture, 10 granted here and 10 claimed.
    EXPECT_EQ(text(house + "HuntingTicketTxt"), "40");
    click(house + "WorldMapMc.HardBoss3");
    EXPECT_EQ(text(detail + "detailMc1.nameTxt"), "Last Pupil");
    EXPECT_FALSE(shown(detail + "skBtn"));
    // Both are read before the attack, while the details still show the pay.
    const qint64 gold = Character.gold(), pay = text(detail + "detailMc0.goldMc.txt").toInt();

    click(detail + "attackBtn");
    EXPECT_EQ(winOutright(), 2);
    takeRewards();
    EXPECT_EQ(Character.gold(), gold + pay);
    EXPECT_EQ(text(house + "HuntingTicketTxt"), "30");
    EXPECT_FALSE(shown(house + "dailyMc"));

    click(house + "WorldMapMc.HardBoss3");
    EXPECT_EQ(text(detail + "skBtn.subTxt"), "free 2/2 · tickets 2");
    click(detail + "skBtn");
    click(skip + "skMinus");
    // The 30 badges left pay for three at 10 each, although two free skips and two tickets would
    // allow four. One step down from x1 goes round to that maximum.
    EXPECT_EQ(text(skip + "skGo.txt"), "Skip x3") << "as many as the badges pay for";
    click(skip + "skGo");
    takeRewards();
    // One fight and three skips, each at full pay. The free skips go first, so the third takes one
    // of the two tickets.
    EXPECT_EQ(Character.gold(), gold + 4 * pay);
    EXPECT_EQ(Character.getEssentialAmount("essential_12"), 1);
    expectInStep({badge, "material_796", "material_53"});
    click(house + "WorldMapMc.HardBoss3");
    EXPECT_EQ(text(detail + "skBtn.subTxt"), "free 0/2 · tickets 1");
}

TEST_F(HuntingHouseScreen, ASlowStatusDoesNotTakeBackTheDailyBadges)
{
    enterVillage();
    const Value before = server.character();
    server.silent("SkipBattle.getStatus");
    open("HuntingHouse");
    click(house + "dailyMc.claimBtn");
    // The held status is answered from this older state, with 20 badges. Arriving after the claim,
    // it must not overwrite the 30 that the client already shows.
    server.setCharacter(before); // as the status had counted them
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(Character.getMaterialAmount(badge), 30);
    EXPECT_EQ(text(house + "HuntingTicketTxt"), "30");
}

TEST_F(HuntingHouseScreen, AHuntThatCannotBeginCostsNoBadges)
{
    // The server accepts the start, but the files for the battle cannot be loaded. The client then
    // has to cancel it, which gives the badges back.
    server.refuse("/assets/mission/*", "Gone", 404);
    server.refuse("/assets/enemy/*", "Gone", 404);
    visit("EasyBoss1");
    click(detail + "attackBtn");
    EXPECT_EQ(server.calls("BattleSystem.cancelBattle").size(), 1);
    wait(3000);
    EXPECT_EQ(owned(badge), 20);
    expectInStep({badge});
}

TEST_F(HuntingHouseScreen, NorDoesOneWhoseStartIsNeverAnswered)
{
    visit("EasyBoss1");
    server.loseReply("HuntingHouse.startHunting");
    click(detail + "attackBtn");
    EXPECT_THAT(told(), Not(IsEmpty()));
    EXPECT_EQ(owned(badge), 20);
    expectInStep({badge});
}

TEST_F(HuntingHouseScreen, NoBattleBeginsWithoutASkillOrWithAFalseHash)
{
    visit("EasyBoss1");
    server.answer("HuntingHouse.startHunting", Value::record({{"status", 1}, {"code", "abc"}, {"hash", "0"}}));
    click(detail + "attackBtn");
    EXPECT_THAT(told(), ElementsAre("Invalid hash, please try again or re-logout"));
    // With no skill equipped the second click is stopped in the client, so the number of calls to
    // the server stays at one.
    Character.character_skill_set.clear();
    click(detail + "attackBtn");
    EXPECT_THAT(told(), Contains("Please equip at least 1 skill"));
    EXPECT_EQ(server.calls("HuntingHouse.startHunting").size(), 1);
    EXPECT_TRUE(shown(detail + "attackBtn"));
    EXPECT_EQ(Character.getMaterialAmount(badge), 20);
}

TEST_F(HuntingHouseScreen, APurchaseIsMadeOnceAndCountsAfterTheHouseHasClosed)
{
    visit();
    const int tokens = Character.account_tokens;
    click(house + "getMoreItemBtn");
    // The step back has no effect at 1, and three steps forward make 4, so 20 badges become 24.
    for (const char* button : {"btnPrev", "btnNext", "btnNext", "btnNext", "buyBtn"})
        click(shop + button);
    EXPECT_THAT(told(), ElementsAre("4 Kari Badge Successfully Bought!"));
    EXPECT_EQ(text(house + "HuntingTicketTxt"), "24");

    server.silent("HuntingHouse.buyMaterial");
    // While the reply is held, the second press must not buy again, and neither the changed amount
    // nor the closed house may alter what is booked.
    for (const char* button : {"buyBtn", "buyBtn", "btnNext", "btnClose"})
        click(shop + button);
    click(house + "btnClose");
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(Character.account_tokens, tokens - 40);
    expectInStep({badge});
}

TEST_F(HuntingHouseScreen, TheSkipPopupOpensOnlyWhenThereIsSomethingToSpend)
{
    // A toast means that the button is there but opens nothing. A null pointer means that the
    // button itself is missing: skipping is switched off, the status failed or the boss is not
    // beaten yet.
    const std::tuple<Value::Field, Value, const char*> cases[]{
        {{"tickets", 0},
         Value::record({{"free_left", 0}}),
         "No free skips left for this boss today. Buy Skip Tickets in the Shop (Essentials)."},
        {{"daily_left", 0}, Value::record(), "You have reached today's skip limit."},
        {{"material", 6}, Value::record({{"cost", 7}}), "You need 7 Kari Badges to skip this boss."},
        {{"enabled", false}, Value::record(), nullptr},
        {{"status", 2}, Value::record(), nullptr},
        {{"enabled", true}, Value::record({{"cleared", false}}), nullptr}};
    for (const auto& [change, stage, toast] : cases) {
        answerSkipStatus({change}, stage);
        visit("HardBoss4");
        ASSERT_EQ(shown(detail + "skBtn"), toast != nullptr) << change.key.toStdString();
        if (toast) {
            click(detail + "skBtn");
            EXPECT_THAT(told(), ElementsAre(toast));
        }
        EXPECT_FALSE(shown(skip + "skGo"));
        leave();
    }
}

TEST_F(HuntingHouseScreen, TheSkipCountGoesRoundAtWhateverRunsOutFirst)
{
    // By default there are 2 free skips, 5 tickets and 100 badges. One ticket makes 2 + 1 = 3, a
    // daily limit of 4 cuts 7 to 4, and 59 badges at 10 each pay for 5. At no cost the badges set
    // no limit, which leaves 7, and a missing maximum per call counts as 1.
    const std::tuple<Value::Field, int, const char*> cases[]{{{"tickets", 1}, 10, "x3"},
                                                             {{"daily_left", 4}, 10, "x4"},
                                                             {{"material", 59}, 10, "x5"},
                                                             {{"material", 0}, 0, "x7"},
                                                             {{"max_per_call", nullptr}, 10, "x1"}};
    for (const auto& [change, cost, most] : cases) {
        answerSkipStatus({change}, Value::record({{"cost", cost}}));
        visit("HardBoss4");
        click(detail + "skBtn");
        // The default of -1 stands for no daily limit, so the line about it appears in just one of
        // the cases.
        EXPECT_EQ(text(skip + "bodyTxt").contains("Daily skips left: 4"), change.key == "daily_left");
        // Stepping down from x1 lands on the maximum, and stepping up from there returns to x1.
        // One click each way thus shows both ends of the range.
        click(skip + "skMinus");
        EXPECT_EQ(text(skip + "skCountTxt"), most);
        click(skip + "skPlus");
        EXPECT_EQ(text(skip + "skCountTxt"), "x1");
        leave();
    }
}

TEST_F(HuntingHouseScreen, TheSkipButtonFollowsFightAndItsPopupTakesEveryClick)
{
    answerSkipStatus({});
    for (const char* pin : {"EasyBoss1", "HardBoss4"}) {
        visit(pin);
        const Clip button = at(detail + "skBtn");
        // Measured against the fight button's box, since it lies elsewhere in other zones. With a
        // top right corner at (500, 300) the skip button belongs at (400, 228), as 400 + 140
        // equals 500 + 40.
        EXPECT_EQ(button.position() + QPointF(140, 0),
                  at(detail + "attackBtn").boundsIn(button.parent()).topRight() + QPointF(40, -72));
        click(detail + "skBtn");
        // The buttons beneath may still be visible, but the popup has to catch the clicks meant
        // for them.
        EXPECT_FALSE(canClick(detail + "attackBtn") || canClick(detail + "btnClose"));
        leave();
    }
}

TEST_F(HuntingHouseScreen, ASkipWhoseReplyIsLostIsPaidAllTheSame)
{
    // Marks the zone as beaten, without which no skip is offered.
    server.setCharacter(Value::record({{"hunts_won", Value::record({{"hunting_house_1", true}})}}));
    visit("EasyBoss1");
    server.loseReply("SkipBattle.skip");
    click(detail + "skBtn");
    click(skip + "skGo");
    // One free skip and 5 of the 20 badges are gone although the reply was lost, so the client has
    // caught up with the server.
    EXPECT_EQ(text(detail + "skBtn.subTxt"), "free 1/2 · tickets 0");
    EXPECT_EQ(text(house + "HuntingTicketTxt"), "15");
    expectInStep({badge, "material_782"});
}

TEST_F(HuntingHouseScreen, EveryHuntThatIsRefusedSaysSoAndLeavesTheVillageInReach)
{
    enterVillage();
    const std::pair<const char*, const char*> hunts[]{{"HuntingHouse", "HuntingHouse.getData"},
                                                      {"EudemonGarden", "EudemonGarden.getData"},
                                                      {"MonsterHunter", "MonsterHunterEvent2023.getEventData"}};
    for (const auto& [name, method] : hunts) {
        // The hunt's own name serves as the refusal's text, so finding it among the messages
        // proves that the server's words reached the player.
        server.refuse(method, name);
        open(name);
        EXPECT_THAT(told(), Contains(name));
        // A hunt that stayed open without its data would cover this button and leave the player
        // stuck.
        EXPECT_TRUE(canClick("btn_Scroll_Hunting")) << name;
    }
}

} // namespace
} // namespace huntingHouseTest
