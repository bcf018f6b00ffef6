/*
 * Tests the blacksmith's two ways to a weapon, forging with gold and materials or buying with
 * tokens, along with the tooltip and the paging. The fixture's constructor opens the panel for
 * each test. After a purchase or a refusal, expectInStepWithTheServer compares the figures on the
 * panel with the server's own record, so a change made on one side alone is caught.
 */
#include "app/kit/ToolTip.h"
#include "support/GameTest.h"

namespace {

class BlacksmithTest : public GameTest {
protected:
    BlacksmithTest()
    {
        enterVillage();
        open("Panels.Blacksmith");
    }

    void expectInStepWithTheServer()
    {
        EXPECT_EQ(text("panel.txt_gold"), server.character()["gold"].toString());
        EXPECT_EQ(text("panel.txt_token"), server.account()["tokens"].toString());
        EXPECT_EQ(text("panel.ownedMagatama.level_1"), server.character()["inventory"]["material_01"].toString());
    }
};

TEST_F(BlacksmithTest, GoldAndMaterialsMakeANewWeaponOfTheOld)
{
    EXPECT_EQ(text("panel.item_0.matqtyTxt"), "x1");
    click("panel.item_0.forgeBtn");
    // The old weapon is used up in the forging, so its count falls from x1 to x0.
    EXPECT_EQ(text("panel.item_0.matqtyTxt"), "x0");
    EXPECT_EQ(text("panel.item_0.ownedTxt"), "Owned");
    EXPECT_EQ(text("panel.txt_gold"), "2499000");
    EXPECT_EQ(text("panel.ownedMagatama.level_1"), "39");
    expectInStepWithTheServer();
}

TEST_F(BlacksmithTest, WhatExplainsAWeaponGoesWithThePointer)
{
    hover("panel.item_0.iconMc");
    EXPECT_TRUE(main().tooltip().clip.isShown());
    hover("panel.btn_close");
    EXPECT_FALSE(main().tooltip().clip.isShown());
}

TEST_F(BlacksmithTest, TokensAreAskedAboutAndSpareTheMaterials)
{
    click("panel.item_0.buyBtn");
    // Nothing is owned until the question is confirmed; the first click must not buy.
    EXPECT_EQ(Character.ownedCount("wpn_609"), 0);
    click("btn_confirm");
    EXPECT_EQ(Character.ownedCount("wpn_609"), 1);
    EXPECT_EQ(text("panel.txt_token"), "19900");
    EXPECT_EQ(text("panel.ownedMagatama.level_1"), "40");
    expectInStepWithTheServer();
}

TEST_F(BlacksmithTest, TheLastRecipeStandsAloneAndARefusalTurnsBackToTheFirst)
{
    // From the first page 21 turns reach page 22, so the last click also shows that paging stops
    // there and doesn't go round.
    for (int turn = 0; turn < 22; ++turn)
        click("panel.nextPageBtn");
    EXPECT_EQ(text("panel.pageTxt"), "22/22");
    EXPECT_FALSE(shown("panel.item_1"));
    EXPECT_EQ(text("panel.item_0.costTxt"), "10000000");
    EXPECT_EQ(text("panel.item_0.requiredMaterials.level_2"), "40");
    click("panel.item_0.forgeBtn");
    EXPECT_TRUE(screen("GetNotice"));
    EXPECT_EQ(text("panel.pageTxt"), "1/22");
    expectInStepWithTheServer();
}

} // namespace
