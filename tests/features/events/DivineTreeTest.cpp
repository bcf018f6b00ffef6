/*
 * Follows the event's tree from seed to harvest, and through the ways in which the server can let
 * it down. The helpers open the page, press its buttons and wait out the watering. A lost reply
 * must end in what the server did, because the change has already happened there. When the tree
 * can't be had at all, the outcome depends on the reason: a fault gives a plain seedling, a
 * refusal gives the seedling and a message, and a lost connection gives a message and no page.
 */
#include "support/GameTest.h"

namespace {

class Tree : public GameTest {
protected:
    void visit()
    {
        enterVillage();
        open("DivineTree");
    }
    void push(const QString& button) { click("panelMC." + button); }
    void agree()
    {
        wait(500);
        click("btn_confirm");
    }
    void water()
    {
        push("btn_watering_can");
        // The button is gone while the can pours, so a second click can't water twice. The wait
        // lasts until it is back, and without it the next call would find no button.
        EXPECT_FALSE(shown("panelMC.btn_watering_can"));
        wait(1300);
    }
};

TEST_F(Tree, ASeedThatWasPlantedAlthoughTheReplyWasLostStandsThere)
{
    visit();
    push("btn_seed");
    // The server plants the seed and just its answer is lost. The page has to find that out and
    // show the tree instead of the list of seeds.
    server.loseReply("DivineTree.plant");
    push("treeListMC.tree_5.btn_plant");
    EXPECT_FALSE(shown("panelMC.treeListMC"));
    EXPECT_EQ(text("panelMC.txt_kind"), "Token Plum");
}

TEST_F(Tree, GrowsFromASeedToAHarvestAndItsFirstMilestone)
{
    visit();
    push("btn_seed");
    push("treeListMC.tree_5.btn_plant");
    EXPECT_EQ(text("panelMC.txt_kind"), "Token Plum");
    // The five chances of the day are used up here, which is why each can of the second round has
    // to be bought first.
    for (int can = 0; can < 5; ++can)
        water();
    EXPECT_EQ(text("panelMC.txt_level"), "Level 2");
    EXPECT_EQ(text("panelMC.txt_chances"), "Watering Chances: 0");
    for (int can = 0; can < 5; ++can) {
        push("btn_buy_water");
        agree();
        water();
    }
    EXPECT_EQ(at("panelMC.treeMC").currentLabel(), "tree_plum");
    push("treeMC.ripeMC");
    agree();
    EXPECT_EQ(text("panelMC.txt_level"), "Seedling");
    // The account began with 20000, so the purchases and the harvest together come to 20 less.
    EXPECT_EQ(text("panelMC.txt_token"), "19980");
    // Harvest and reward are counted by the game and by the server, and the two must agree.
    EXPECT_EQ(Character.account_tokens, server.account()["tokens"].toInt());
    EXPECT_EQ(Character.xp(), server.character()["xp"].toInt64());

    push("btn_milestone");
    // One harvest is enough for the first reward, the second stays locked.
    EXPECT_TRUE(shown("panelMC.milestoneMC.reward_1.lock"));
    push("milestoneMC.reward_0.btn_claim");
    agree();
    EXPECT_TRUE(shown("panelMC.milestoneMC.reward_0.star") && !shown("panelMC.milestoneMC.reward_0.btn_claim"));
    EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
    push("milestoneMC.btn_close");

    push("btn_leaderboard");
    EXPECT_EQ(text("panelMC.leaderboardMC.playerRankInfoMc.txt_total"), "1 Total Harvest");
    EXPECT_GT(text("panelMC.leaderboardMC.playerRankInfoMc.txt_rank").toInt(), 1);
    push("leaderboardMC.btn_next");
    // A page of the list has ten ranks, so the second begins with 11.
    EXPECT_EQ(text("panelMC.leaderboardMC.rankInfoMc0.txt_rank"), "11");
    EXPECT_EQ(at("panelMC.leaderboardMC.rankInfoMc0.headHolder").childCount(), 1);
}

TEST_F(Tree, StaysASeedlingOnAServerThatKeepsNoTrees)
{
    server.fault("DivineTree.*");
    // The harvests come from another service, which still answers, so the milestones show its 4.
    answer("ConfrontingDeathEvent2025.getBonusRewards", Value::record({{"status", 1}, {"milestone", 4}}));
    visit();
    water();
    push("btn_buy_water");
    agree();
    // Watering and buying have no server to count them, so experience, chances and tokens all stay
    // as they were and no message appears.
    EXPECT_EQ(text("panelMC.txt_experience"), "23 / 100");
    EXPECT_EQ(text("panelMC.txt_chances"), "Watering Chances: 3");
    EXPECT_EQ(text("panelMC.txt_token"), "20000");
    push("btn_open");
    EXPECT_TRUE(!shown("panelMC.buffMC.buff_1.lock") && shown("panelMC.buffMC.buff_2.lock"));
    push("buffMC.btn_close");
    push("btn_milestone");
    EXPECT_EQ(text("panelMC.milestoneMC.txt_total"), "Harvest 4");
    EXPECT_THAT(told(), testing::IsEmpty());
}

TEST_F(Tree, IsNotMadeUpWhenTheConnectionIsLost)
{
    server.breakConnection("DivineTree.getData");
    visit();
    EXPECT_EQ(told().size(), 1);
    // A seedling here would pass for the player's real tree, so the page doesn't open.
    EXPECT_FALSE(screen("DivineTree"));
}

TEST_F(Tree, SaysWhyItStaysASeedlingWhenTheServerRefuses)
{
    server.refuse("DivineTree.getData", "This server does not offer that.");
    visit();
    EXPECT_THAT(told(), testing::ElementsAre("This server does not offer that."));
    EXPECT_EQ(text("panelMC.txt_experience"), "23 / 100");
}

TEST_F(Tree, AWateringWhoseReplyIsLostShowsAllTheSame)
{
    visit();
    push("btn_seed");
    push("treeListMC.tree_0.btn_plant");
    server.loseReply("DivineTree.water");
    push("btn_watering_can");
    wait(1000);
    // The watering counts once: 50 points and one of the five chances gone. Sending it a second
    // time would show here as 3 chances.
    EXPECT_EQ(text("panelMC.txt_experience"), "50 / 100");
    EXPECT_EQ(text("panelMC.txt_chances"), "Watering Chances: 4");
}

TEST_F(Tree, GivesWayToTheHeadquartersAndStaysBeneathTheTopUp)
{
    visit();
    push("btn_buy_token");
    ASSERT_TRUE(screen("Panels.Recharge"));
    // Taking the top-up away uncovers the tree, which has been there all the time. Going to the
    // headquarters, by contrast, removes it.
    screen("Panels.Recharge").owner()->destroy();
    push("btn_Headquarter");
    wait(500);
    EXPECT_TRUE(screen("Headquarter"));
    EXPECT_FALSE(screen("DivineTree"));
}

} // namespace
