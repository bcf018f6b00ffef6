/*
 * Checks the seven gifts of the welcome screen, which open one after another as the player comes
 * back on later days. marks() writes the state of all seven days as one string, such as "cctllll",
 * so that each expectation covers the whole row. The tests move the server's clock for new days
 * and script refusals for the claim and for the data. A claim has to show in the marks at once and
 * again after the screen is reopened.
 */
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

class WelcomeLoginTest : public GameTest {
protected:
    WelcomeLoginTest() { enterVillage(); }

    // A letter for each mark that shows: c to claim, t for the tick, l for the lock.
    QString marks()
    {
        QString letters;
        for (int day = 0; day < 7; ++day)
            for (const char* mark : {"claimBtn", "tick", "lock"})
                if (at("panelMC").numbered("day_", day)[mark].isShown())
                    letters += mark[0];
        return letters;
    }
};

TEST_F(WelcomeLoginTest, EachDayOpensAGiftThatIsClaimedOnce)
{
    // Two days pass between openings, yet one more gift opens each time: the days the player comes
    // count, not those of the calendar. The third visit thus opens day 3, while the first two
    // gifts still wait.
    for (const char* expected : {"cllllll", "cclllll"}) {
        open("WelcomeLogin");
        EXPECT_EQ(marks(), expected);
        click("panelMC.closeBtn");
        server.setTime(server.time().addDays(2));
    }
    click("btn_WelcomeLogin");
    EXPECT_EQ(text("panelMC.day_2.dayTxt"), "Day 3");
    EXPECT_EQ(text("panelMC.day_1.iconMc.rewardIcon.amountTxt"), "x5");
    EXPECT_EQ(text("panelMC.day_2.iconMc.rewardIcon.amountTxt"), "");

    click("panelMC.day_2.claimBtn");
    EXPECT_TRUE(screen("GetReward"));
    EXPECT_TRUE(Character.isItemOwned("back_02"));
    EXPECT_EQ(marks(), "cctllll");

    click("btn_confirm");
    click("panelMC.closeBtn");
    // The tick must come back from the server, as the first screen is gone.
    open("WelcomeLogin");
    EXPECT_EQ(marks(), "cctllll");
}

TEST_F(WelcomeLoginTest, ARefusedClaimKeepsItsButton)
{
    open("WelcomeLogin");
    const qint64 gold = Character.gold();
    server.refuse("WelcomeLogin.claim", "Not yet.");
    click("panelMC.day_0.claimBtn");
    EXPECT_THAT(told(), ElementsAre("Not yet."));
    EXPECT_EQ(marks(), "cllllll");
    EXPECT_EQ(Character.gold(), gold);
}

TEST_F(WelcomeLoginTest, RefusedDataClosesItOnlyWithAReason)
{
    server.refuse("WelcomeLogin.get", "You are no newcomer.");
    open("WelcomeLogin");
    EXPECT_THAT(told(), ElementsAre("You are no newcomer."));
    EXPECT_FALSE(screen("WelcomeLogin"));

    // Without a reason in the reply the screen stays, with no marks, beneath the error screen.
    // With one it closes and the reason is told.
    answer("WelcomeLogin.get", Value::record({{"status", 2}, {"error", 666}}));
    open("WelcomeLogin");
    EXPECT_EQ(marks(), "");
    EXPECT_FALSE(canClick("panelMC.closeBtn")) << "the error screen lies over it";
}

} // namespace
