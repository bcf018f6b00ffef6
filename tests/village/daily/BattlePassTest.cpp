/*
 * Follows the battle pass from a won battle to claimed rewards, and checks which part of the road
 * is shown, what a new month does and what an account without premium sees. Most tests write the
 * number of won battles into the server's record instead of fighting. The screen is then opened
 * from the village, and results are read both from its clips and from the server.
 */
#include "Combat/Rehearsal.h"
#include "support/GameTest.h"

namespace {

class BattlePassTest : public GameTest {
protected:
    void walk(int battles)
    {
        // The wins are filed under a name that includes the month. This record fits a server clock
        // in March 2026; in another month it would not be counted.
        const Value wins = Value::record({{"count", battles}, {"claimed", Value::list()}});
        server.setCharacter(Value::record({{"milestones", Value::record({{"won in 2026-03", wins}})}}));
    }
    void openFromTheVillage()
    {
        enterVillage();
        click("btn_BattlePassHud");
    }
};

TEST_F(BattlePassTest, AWonBattleLeadsToTheFirstStep)
{
    rehearsal::beginMission(*this, "msn_2");
    rehearsal::fightToTheEnd(*this);
    wait(4000);
    click("btn_claim");
    click("btn_BattlePassHud");
    EXPECT_EQ(text("wonTxt"), "1 battle won");
    // Step 2 thus needs four battles, of which one is won.
    EXPECT_EQ(text("nextTxt"), "3 more to step 2");
    EXPECT_TRUE(shown("free_1.lock") && shown("premium_1.lock"));

    const int gold = Character.character_gold.toInt();
    // One gift is taken singly first, so that btn_claimAll has just the premium one of this step
    // left.
    click("free_0.btn_claim");
    EXPECT_EQ(Character.character_gold.toInt(), gold + 6800);
    EXPECT_EQ(server.character()["gold"].toString(), Character.character_gold);
    click("btn_confirm");
    EXPECT_TRUE(shown("free_0.tick") && shown("premium_0.btn_claim"));
    click("btn_claimAll");
    click("btn_confirm");
    EXPECT_TRUE(shown("premium_0.tick"));
    EXPECT_FALSE(shown("btn_claimAll"));
}

TEST_F(BattlePassTest, TheScrollOpensWhereThePlayerStandsAndIsPaintedThatFar)
{
    // Six steps share a sheet, so the first numbers are 1, 7 and so on up to 25. Step 7 needs 31
    // battles: 24 + 7 and 25 + 6. With 25 battles the sixth step is reached, and the scroll
    // already opens at the next sheet.
    const struct {
        int battles;
        const char *firstStep, *next;
    } cases[]{
        {24, "1", "7 more to step 7"}, {25, "7", "6 more to step 7"}, {300, "25", "You have walked the whole road"}};
    enterVillage();
    for (const auto& [battles, firstStep, next] : cases) {
        walk(battles);
        click("btn_BattlePassHud");
        EXPECT_EQ(text("step_0.numberTxt"), firstStep) << battles;
        EXPECT_EQ(text("nextTxt"), next);
        EXPECT_TRUE(shown("walker"));
        EXPECT_EQ(shown("brush"), battles == 25) << "the sheet is yet to be finished";
        click("btn_close");
    }
    walk(25);
    click("btn_BattlePassHud");
    click("btn_next");
    // One sheet ahead of the player nothing is painted and nobody walks. Two sheets back lies the
    // first one, painted to its end, with the walker further on.
    EXPECT_FALSE(shown("walker") || shown("sheetMC.paintedMC"));
    click("btn_prev");
    click("btn_prev");
    EXPECT_TRUE(shown("sheetMC.paintedMC") && !shown("walker"));
    click("free_5.btn_claim");
    // The last place of the first sheet is step 6, stored as 5 because the record counts from
    // zero.
    EXPECT_EQ(server.character()["milestones"]["won in 2026-03"]["claimed"], Value::list({5}));
}

TEST_F(BattlePassTest, WhoClaimsPastMidnightIsToldAndFindsTheNewRoad)
{
    walk(10);
    openFromTheVillage();
    // The screen was opened in March and still shows that road when the claim is sent. The refusal
    // must also bring the April road, whose count starts at zero.
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    click("free_0.btn_claim");
    EXPECT_THAT(told(), testing::Contains("This season has ended. What you left on its road comes by post."));
    EXPECT_EQ(text("seasonTxt"), "Season 4 ends in 30d 0h");
    EXPECT_EQ(text("wonTxt"), "0 battles won");
}

TEST_F(BattlePassTest, AFreeAccountSeesTheSilkLockedAndIsShownTheWay)
{
    server.setAccount(Value::record({{"premium", false}}));
    walk(10);
    openFromTheVillage();
    EXPECT_TRUE(shown("premium_0.lock") && !shown("premium_0.btn_claim") && shown("free_0.btn_claim"));
    click("btn_claimAll");
    click("btn_confirm");
    // The button goes once the free gifts are taken; locked premium ones do not keep it.
    EXPECT_FALSE(shown("btn_claimAll"));
    click("btn_emblem");
    EXPECT_TRUE(screen("Panels.Recharge"));
}

} // namespace
