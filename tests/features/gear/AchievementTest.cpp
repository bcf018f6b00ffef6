/*
 * Tests the coat of achievement patches that opens from the profile: wearing a patch as title, and
 * what the player sees when the server refuses or sends no patches. Both tests enter through
 * openCoat, and each server reply is arranged before the click that asks for it.
 */
#include "support/GameTest.h"

namespace achievementTest {
namespace {

class AchievementTest : public GameTest {
protected:
    void openCoat()
    {
        enterVillage();
        click("btn_UI_Profile");
        click("btn_Achievement");
    }
};

TEST_F(AchievementTest, ATitleFromTheCoatShowsOnTheProfileBehindIt)
{
    openCoat();
    click("patch_14");
    EXPECT_EQ(text("panelMC.txtTitle"), "Out Before Breakfast");
    server.loseReply("Achievement.wear"); // which makes no difference
    click("panelMC.btnWear");
    EXPECT_FALSE(shown("panelMC.btnWear"));
    EXPECT_TRUE(shown("patch_14.worn"));
    EXPECT_EQ(text("panelMC.txtWorn"), "Out Before Breakfast");

    // This patch is still being earned, 73 of 1000, so it offers no button to wear it.
    click("patch_16");
    EXPECT_EQ(text("panelMC.txtCount"), "73 / 1000");
    EXPECT_FALSE(shown("panelMC.btnWear"));
    click("panelMC.btnClose");
    EXPECT_EQ(text("achievementTitle"), "« Out Before Breakfast »");
}

TEST_F(AchievementTest, ARefusalChangesNothingAndAServerWithoutTheCoatGetsTheNotice)
{
    openCoat();
    server.refuse("Achievement.wear", "This patch isn't yours yet.");
    click("patch_14");
    click("panelMC.btnWear");
    EXPECT_THAT(told(), testing::Contains("This patch isn't yours yet."));
    EXPECT_TRUE(shown("panelMC.btnWear"));
    click("panelMC.btnClose");

    // The reply has a status but no patches; the coat must stay shut and leave the profile usable.
    server.answer("Achievement.getData", Value::record({{"status", 1}}));
    click("btn_Achievement");
    EXPECT_FALSE(screen("Achievement"));
    EXPECT_TRUE(shown("btn_Achievement"));
}

} // namespace
} // namespace achievementTest
