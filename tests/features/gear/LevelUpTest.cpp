/*
 * Tests the level-up popup by moving the clock through its animation: when its figures are read,
 * and when it lets itself be closed.
 */
#include "support/GameTest.h"

namespace {

using LevelUpPopup = GameTest;

TEST_F(LevelUpPopup, ShowsTheBaseFiguresOfTheLevelThatHoldsWhenTheyAppear)
{
    enterVillage();
    main().levelUp();
    // Set after the popup has started, so the figures are right only if they are read as they
    // appear, not at the start.
    Character.character_lvl = "10";
    Character.atrrib_earth = 3;
    Character.atrrib_water = 2;
    Character.atrrib_wind = 4;
    Character.atrrib_free = 1;

    wait(1500);
    EXPECT_EQ(text("txt_lvl"), "10");
    EXPECT_FALSE(screen("LevelUp").find("txt_hp"));
    wait(2000);
    EXPECT_EQ(text("txt_hp"), "550");
    EXPECT_EQ(text("txt_cp"), "520");
    EXPECT_EQ(text("txt_agility"), "23");
    EXPECT_EQ(text("txt_points"), "1 unused element point on your profile");
}

TEST_F(LevelUpPopup, OnlyItsButtonClosesItAndOnlyAtTheEnd)
{
    enterVillage();
    main().levelUp();
    const Clip popup = screen("LevelUp");
    wait(25);
    // The popup covers even the corner of the stage from the outset, so nothing behind it can be
    // clicked.
    EXPECT_TRUE(popup.contains(client().stage.elementAt({1900, 20})));
    wait(3275);
    // At 3.3 seconds this is still too early and must have no effect; the same button works after
    // the further wait.
    click("btn_confirm");
    wait(5000);
    click(popup);
    EXPECT_TRUE(popup.isOnStage());

    click("btn_confirm");
    EXPECT_FALSE(popup.isOnStage());
}

} // namespace
