/*
 * Checks the monthly attendance card: its day stamps, its reward tiers, and what a claim changes.
 * shownOf turns the card into lists of numbers, so a test can state which stamps, ticks and claim
 * buttons show and at once that no others do. Some tests use the test server's own record and move
 * its clock, while others script the replies to get counts and tiers the server would not give by
 * itself. Claims are followed from the button to the player's totals and back to the ticks.
 */
#include "support/GameTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class DailyStampTest : public GameTest {
protected:
    DailyStampTest() { enterVillage(); }

    // The numbers of the card's elements with this prefix that are on show.
    QList<int> shownOf(const QString& prefix)
    {
        QList<int> numbers;
        // One range serves both kinds of element: days run up to 31, and tiers are counted from 0.
        for (int number = 0; number <= 31; ++number)
            if (shown("panel." + prefix + QString::number(number)))
                numbers << number;
        return numbers;
    }
};

TEST_F(DailyStampTest, ARewardIsClaimedOnce)
{
    const qint64 gold = Character.gold();
    open("Panels.DailyStamp");
    EXPECT_THAT(shownOf("s"), ElementsAre(10));

    click("panel.btn_claim_0");
    EXPECT_GT(Character.gold(), gold);
    EXPECT_EQ(server.character()["gold"], Character.gold());
    EXPECT_TRUE(screen("GetReward"));
    click("btn_confirm");
    EXPECT_THAT(shownOf("tick_"), ElementsAre(0));

    click("panel.btnClose");
    wait(500);
    EXPECT_FALSE(screen("Panels.DailyStamp"));
    // A tick that is still there after reopening comes from the server's record and not from the
    // closed card.
    open("Panels.DailyStamp");
    EXPECT_THAT(shownOf("tick_"), ElementsAre(0));
    EXPECT_THAT(shownOf("btn_claim_"), IsEmpty());
}

TEST_F(DailyStampTest, ANewMonthsCardIsCleanWithoutBeingOpenedAnew)
{
    // The clock goes from five minutes before the month ends to five minutes after, in UTC. Day 10
    // is already stamped although this test first opens the card on the 31st.
    server.setTime(QDateTime({2026, 3, 31}, {23, 55}, utc));
    open("Panels.DailyStamp");
    EXPECT_THAT(shownOf("s"), ElementsAre(10, 31));
    server.setTime(QDateTime({2026, 4, 1}, {0, 5}, utc));
    // The card stays open here, so beginDay must make it fetch its data again; otherwise 10 and 31
    // would still show.
    main().beginDay();
    wait(100);
    EXPECT_THAT(shownOf("s"), ElementsAre(1));
}

TEST_F(DailyStampTest, TiersFollowTheCountAndTheClaims)
{
    // With a count of 7, the tiers at 2 and 7 can be claimed and the one at 8 cannot, so reaching
    // the price is enough. The tier at 20 shows a tick because "rewards" marks it as claimed,
    // whatever the count. Day 40 fits no month and is left out.
    Value tiers = Value::list();
    for (const int price : {2, 7, 8, 20})
        tiers.push(Value::record({{"id", 100 + price}, {"price", price}, {"item", "item_02"}}));
    answer(
        "DailyReward.getAttendances",
        Value::record(
            {{"status", 1}, {"attendances", {1, 40, 31}}, {"count", 7}, {"items", tiers}, {"rewards", {0, 0, 0, 1}}}));
    open("Panels.DailyStamp");
    EXPECT_THAT(shownOf("s"), ElementsAre(1, 31));
    EXPECT_THAT(shownOf("iconMc"), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(shownOf("btn_claim_"), ElementsAre(0, 1));
    EXPECT_THAT(shownOf("tick_"), ElementsAre(3));
    // The labels count from 1: DAY03 shows the third tier's price, and DAY05 is blank because
    // there are four tiers.
    EXPECT_EQ(text("panel.DAY03"), "8");
    EXPECT_EQ(text("panel.DAY05"), "");

    const int level = Character.level(), points = Character.atrrib_free;
    // The reply's "rewards" still has 0 for the tier just claimed, yet its tick must show.
    // Experience becomes the 12 of the reply, not the old value plus 900, and the new level brings
    // one free point.
    answer("DailyReward.claimAttendanceReward",
           Value::record(
               {{"status", 1}, {"reward", "xp_900"}, {"rewards", {0, 0, 0, 1}}, {"level_up", true}, {"xp", 12}}));
    click("panel.btn_claim_1");
    // The claim names its tier by id, here 100 + 7, and not by its place in the list.
    EXPECT_EQ(server.calls("DailyReward.claimAttendanceReward").at(0)[2], 107);
    EXPECT_THAT(shownOf("btn_claim_"), ElementsAre(0));
    EXPECT_THAT(shownOf("tick_"), ElementsAre(1, 3));
    EXPECT_EQ(Character.level(), level + 1);
    EXPECT_EQ(Character.atrrib_free, points + 1);
    EXPECT_EQ(Character.xp(), 12);
    EXPECT_TRUE(screen("Popups.LevelUp"));
}

TEST_F(DailyStampTest, ARefusedClaimCanBeTriedAgain)
{
    open("Panels.DailyStamp");
    server.refuse("DailyReward.claimAttendanceReward", "Not now.");
    click("panel.btn_claim_0");
    EXPECT_THAT(told(), ElementsAre("Not now."));
    EXPECT_THAT(shownOf("tick_"), IsEmpty());

    // The refusal lasts until it is lifted. The second click then works on the same open card,
    // which shows that the button survived.
    server.restoreAll();
    click("panel.btn_claim_0");
    EXPECT_THAT(shownOf("tick_"), ElementsAre(0));
}

TEST_F(DailyStampTest, WithoutDataTheCardIsEmptyAndCloses)
{
    answer("DailyReward.getAttendances", Value::record({{"status", 0}}));
    open("Panels.DailyStamp");
    EXPECT_THAT(told(), ElementsAre("Unknown error"));
    for (const char* prefix : {"s", "tick_", "btn_claim_"})
        EXPECT_THAT(shownOf(prefix), IsEmpty());

    // Even a card without data must be able to close, or the player would be stuck behind it.
    click("panel.btnClose");
    wait(500);
    EXPECT_FALSE(screen("Panels.DailyStamp"));
}

} // namespace
