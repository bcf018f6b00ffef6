/*
 * Plays the healing tent at a steady pace and checks its rules: patience, wrong remedies, the
 * score, the paid heron and both ways of closing. start goes through the rules and waits out the
 * countdown, after which the inherited HealingHands reads the icons over the patients and taps for
 * the player. Slots are numbered 1 to 4, and 0 means that nobody is waiting.
 */
#include "HealingHands.h"
#include "MiniGameTest.h"

namespace healingGameTest {
namespace {

class HealingGameTest : public MiniGameTest, protected HealingHands {
protected:
    // MiniGameTest stands first among the bases and is therefore built before HealingHands takes
    // its reference to it.
    HealingGameTest() : HealingHands(*static_cast<Playthrough*>(this)) {}

    const Chapter teammates{ExamManager::Exam::SpecialJounin, "stage5c1", 19};
    const Chapter animals{ExamManager::Exam::DiduvTutor, "stage5c1", 32};

    void start(const Chapter& tent)
    {
        begin(tent);
        click("panel.instructionMC.btnRight");
        click("panel.instructionMC.btnGo");
        wait(introAndCountdown);
    }

    // Wins stages 1 and 2 and stops when the third has begun. ASSERT_TRUE returns from the
    // function it stands in, so this one has to stay void.
    void reachLastStage(int millisecondsATap)
    {
        for (int stage = 1; stage < 3; ++stage) {
            ASSERT_TRUE(playStage(millisecondsATap)) << "stage " << stage;
            click("panel.winNoPay");
            wait(introAndCountdown);
        }
    }
    void expectPassed()
    {
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_TRUE(isPassed());
    }
};

TEST_F(HealingGameTest, AnUnhurriedHandPassesThreeStagesAndTheChapter)
{
    start(teammates);
    reachLastStage(480);
    EXPECT_TRUE(playStage(480));
    wait(1700);
    expectPassed();
}

TEST_F(HealingGameTest, TheTutorsPatientsAreMoreAndWhoLeavesAllOfThemHealedHasPassed)
{
    start(animals);
    EXPECT_EQ(text("panel.scoreNowTxt"), "0/16");
    reachLastStage(480);
    // playStage would go on until a closing panel shows. This loop stops at the last patient
    // instead, so that the player closes the tent himself and must still pass. The second
    // condition ends it if the stage is lost.
    while (text("panel.scoreNowTxt") != "16/16" && !shown("panel.againBtn")) {
        treat();
        wait(480);
    }
    click("panel.btnClose");
    expectPassed();
}

TEST_F(HealingGameTest, WhoWaitsTooLongFaintsAndTheStageIsLost)
{
    start(teammates);
    EXPECT_TRUE(isWaiting(patient(firstWaiting())));
    const int slot = firstWaiting();
    // Patience lasts 5000 milliseconds, so the patient has just fainted here. The slot is kept in
    // a variable because firstWaiting could now name another one.
    wait(5100);
    EXPECT_EQ(patient(slot)["score.txt"].text(), "-50");
    EXPECT_FALSE(isWaiting(patient(slot)));
    wait(7000);
    EXPECT_TRUE(isWaiting(patient(slot)));

    wait(36'000);
    ASSERT_TRUE(shown("panel.againBtn"));
    EXPECT_EQ(text("panel.displayTxt"), "Stage 1/3");
    click("panel.againBtn");
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
}

TEST_F(HealingGameTest, AWrongRemedyBeginsTheRowAgainAndEachPatientCountsOnce)
{
    start(animals);
    const int slot = firstWaiting();
    const int first = nextRemedy(patient(slot));
    click(patient(slot).numbered("btn", first));
    const int second = nextRemedy(patient(slot));
    // Gives one of the three remedies that is surely wrong: 1 becomes 2, 2 becomes 3 and 3 becomes
    // 1.
    click(patient(slot).numbered("btn", second % 3 + 1));
    wait(700);
    EXPECT_EQ(patient(slot)["step1"].currentLabel(), "select");
    EXPECT_EQ(nextRemedy(patient(slot)), first);

    // Who is quick begins again while the cross is still there.
    click(patient(slot).numbered("btn", first % 3 + 1));
    click(patient(slot).numbered("btn", first));
    wait(700);
    EXPECT_EQ(patient(slot)["step1"].currentLabel(), "tick");
    EXPECT_EQ(patient(slot)["step2"].currentLabel(), "select");

    heal(slot);
    EXPECT_EQ(text("panel.scoreNowTxt"), "1/16");
    EXPECT_TRUE(patient(slot)["score.txt"].text().startsWith('+'));
    wait(1000);
    // A healed patient must not be counted again while he is still in the tent.
    EXPECT_EQ(text("panel.scoreNowTxt"), "1/16");
}

TEST_F(HealingGameTest, TheHeronHealsAllWhileTheClockWaits)
{
    start(teammates);
    wait(5000);
    const double left = at("panel.bars.timebarMC").scaleX();
    click("panel.payPanel.confirmBtn");
    wait(1000);
    EXPECT_EQ(at("panel.bars.timebarMC").scaleX(), left);
    wait(450);
    EXPECT_EQ(text("panel.scoreNowTxt"), "3/15");
    for (int slot = 1; slot <= 4; ++slot) { // somebody had fainted, and gets up with a number all the same
        const Clip score = patient(slot).find("score");
        EXPECT_TRUE(!score || score.isPlaying()) << slot;
    }
    wait(2000);
    // The heron heals once. Those who come after it still need the player, so the score stays at
    // three.
    EXPECT_EQ(text("panel.scoreNowTxt"), "3/15");
}

TEST_F(HealingGameTest, WhoClosesTheRulesBeginsAndWhoClosesTheGameHasLeft)
{
    begin(teammates);
    click("panel.btnClose");
    wait(introAndCountdown);
    EXPECT_TRUE(isWaiting(patient(firstWaiting())));
    click("panel.btnClose");
    // This is longer than an untended stage lasts, so a game still running unseen would have shown
    // its defeat by now.
    wait(50'000);
    EXPECT_FALSE(shown("panel.againBtn"));
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
}

} // namespace
} // namespace healingGameTest
