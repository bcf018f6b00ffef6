/*
 * Plays the garden of bosses: choosing one, fighting it, skipping it, buying tries back, and being
 * turned away for a low level, a lost reply or a false hash. Battles and rewards go through the
 * helpers of the Hunter fixture, and expectInStep() then compares the client with the server. A
 * forced reply has to be set before the click that asks for it.
 */
#include "features/hunts/Hunter.h"

namespace gardenTest {
namespace {

using Garden = Hunter;

TEST_F(Garden, TriesAreFoughtSkippedAndBoughtBack)
{
    // Leaves the character at 88,899 XP, close enough to the next level for the skipped fights to
    // reach it.
    server.setCharacter(Value::record({{"xp", 118'899 - 30'000}}));
    enterVillage();
    click("btn_Scroll_Hunting");
    click("btn_EudemonGarden");
    click("boss_3");
    click("btn_fight");
    EXPECT_EQ(winOutright(), 2);
    takeRewards();
    EXPECT_EQ(text("boss_3.txt_attempt"), "x2");
    EXPECT_FALSE(shown("skBtn")) << "the first boss has not been beaten";

    // Read after the first fight, so the extra point comes from the skip. It must be above zero,
    // or a count that was reset to 1 would pass for one that grew.
    const int unspent = Character.atrrib_free;
    ASSERT_GT(unspent, 0);
    click("boss_3");
    click("skBtn");
    click("skPop.skBox.skMinus");
    click("skPop.skBox.skGo");
    takeRewards();
    EXPECT_EQ(Character.level(), 41);
    EXPECT_EQ(Character.atrrib_free, unspent + 1);
    click("boss_3");
    // Three tries less the fight and two skips leave none, so neither way to meet the boss is
    // offered.
    EXPECT_FALSE(shown("btn_fight") || shown("skBtn"));

    const int tokens = Character.account_tokens;
    click("btn_reset");
    click("popup.btn_confirm");
    EXPECT_EQ(text("boss_3.txt_attempt"), "x3");
    EXPECT_EQ(Character.account_tokens, tokens - 50);
    expectInStep({"material_01", "material_789"});
}

TEST_F(Garden, ALostStartLeavesTheBossChosenWithAllItsTries)
{
    enterVillage();
    open("EudemonGarden");
    click("boss_3");
    const QString boss = text("txt_title");
    // The reply is lost on the way to the client, which must then keep both the chosen boss and
    // the full three tries.
    server.loseReply("EudemonGarden.startHunting");
    click("btn_fight");
    EXPECT_EQ(text("txt_title"), boss);
    EXPECT_EQ(text("boss_3.txt_attempt"), "x3");
}

TEST_F(Garden, ABossAboveOnesLevelIsLockedButTheFirstOfAPageIsShown)
{
    enterVillageAs("Stint");
    open("EudemonGarden");
    EXPECT_TRUE(canClick("boss_1") && !shown("lock_1"));
    EXPECT_TRUE(!canClick("boss_2") && shown("lock_2"));
    click("btn_next");
    // There are two pages, so the second click must stay on the last one.
    click("btn_next");
    EXPECT_EQ(text("pageTxt"), "2/2");
    EXPECT_FALSE(shown("boss_3") || shown("lock_3"));
    EXPECT_EQ(text("txt_gold"), "8000");
    click("btn_fight");
    EXPECT_THAT(told(), ElementsAre("Level too low!"));
}

TEST_F(Garden, ALostConnectionIsNotBlamedOnTheTokens)
{
    enterVillageAs("Godwit");
    open("EudemonGarden");
    server.breakConnection("EudemonGarden.buyTries");
    click("btn_reset");
    EXPECT_THAT(text("popup.txt").toStdString(), HasSubstr("80 Tokens"));
    click("popup.btn_confirm");
    // Checks the number first, because the next line reads the first message.
    ASSERT_EQ(told().size(), 1);
    EXPECT_FALSE(told()[0].contains("tokens"));
    expectInStep();
}

TEST_F(Garden, ItsSkipStatusLeavesTheBadgesAlone)
{
    server.grant({"material_509:7"});
    // The status reports 0 of its material while the player owns 7 badges. The garden must not
    // write that number into the bag.
    answerSkipStatus({{"material", 0}});
    enterVillage();
    open("EudemonGarden");
    EXPECT_TRUE(shown("skBtn"));
    EXPECT_EQ(Character.getMaterialAmount("material_509"), 7);
}

TEST_F(Garden, AFalseHashStartsNothing)
{
    enterVillage();
    open("EudemonGarden");
    server.answer("EudemonGarden.startHunting", Value::record({{"status", 1}, {"code", "abc"}, {"hash", "0"}}));
    click("btn_fight");
    EXPECT_THAT(told(), ElementsAre("Invalid hash, please try again or re-logout"));
    EXPECT_FALSE(screen("Combat.Battle"));
}

} // namespace
} // namespace gardenTest
