/*
 * Works the developer panel by its buttons, and checks the character and the HUD after the server
 * has accepted or refused.
 */
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

class Developer : public GameTest {
protected:
    Developer()
    {
        enterVillage();
        open("Panels.DeveloperTools");
    }
};

TEST_F(Developer, WhatTheServerAcceptsShowsInTheHud)
{
    type("levelTxt", "85");
    type("rankTxt", "8");
    click("setBtn");
    EXPECT_EQ(text("frame.txt_lvl"), "85");
    EXPECT_EQ(Character.character_rank, "8");

    // The character starts out premium, so this tap takes the emblem away.
    click("emblemMc");
    EXPECT_FALSE(Character.isPremium());
    EXPECT_EQ(at("emblemMc").currentFrame(), 1);

    const qint64 gold = Character.gold();
    type("itemTxt", "gold_500");
    click("addBtn");
    EXPECT_EQ(Character.gold(), gold + 500);
    EXPECT_TRUE(screen("GetReward"));
}

TEST_F(Developer, ARefusalChangesNothing)
{
    // Set after the panel has opened, so that the refusal comes from the server and not from a
    // panel that stays shut.
    server.setAccount(Value::record({{"developer", false}}));
    click("emblemMc");
    EXPECT_TRUE(Character.isPremium());
    EXPECT_THAT(told(), ElementsAre("Only developers may do that."));
}

TEST_F(Developer, APreviewCoversTheHubUntilItCloses)
{
    // The hub is hidden meanwhile, and the panel's own button must be within reach again
    // afterwards.
    click("btn_spoiler_sw");
    EXPECT_FALSE(screen("Panels.Village").isShown());
    click("spoilerSWMC.btn_close");
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_TRUE(canClick("closeBtn"));
}

} // namespace
