/*
 * Plays the front line run with exact timing, where FrontLineChances plays it with human error.
 * Each test begins a chapter and pays with start, then either lets runAlong meet the obstacles or
 * follows the prompt itself through "wait", "tap" and "idle". Results are read from the clock, the
 * road and the exam's record. Tests that play several runs call restart between them, so that each
 * run begins afresh.
 */
#include "MiniGameTest.h"
#include "features/minigames/QuickHands.h"
#include "platform/time/Clock.h"

namespace frontLineTest {
namespace {

using quickHands::runAlong;
using testing::ElementsAre;

class FrontLineTest : public MiniGameTest {
protected:
    static constexpr Chapter inSummer{ExamManager::Exam::SpecialJounin, "stage2c1", 13};
    static constexpr Chapter inWinter{ExamManager::Exam::DiduvTutor, "stage2c1", 26};

    void start(const Chapter& chapter)
    {
        begin(chapter);
        click("panelMC.btnPay");
    }
    QString asks() { return at("bgMC.mouseMC").currentLabel(); }
    // Polls every 20 milliseconds and has no limit of its own, so a label that never comes keeps
    // the test here.
    void waitFor(const QString& asked)
    {
        while (asks() != asked)
            wait(20);
    }
    void tap(int times) // in a hurry, and on the prompt itself
    {
        for (; times > 0; --times)
            click(at("bgMC.mouseMC").toStage({}), 100);
    }
    int secondsLeft() { return text("bgMC.timerMC.timer").remove('s').toInt(); }
};

TEST_F(FrontLineTest, WhoIsOnTimeThreeTimesHasPassedTheChapter)
{
    for (const Chapter& chapter : {inSummer, inWinter}) {
        start(chapter);
        for (int stage = 1; stage <= 3; ++stage) {
            EXPECT_EQ(text("bgMC.stageTxt"), QString("Stage %1/3").arg(stage));
            runAlong(*this);
            if (stage < 3)
                click("panelMC.btnNext");
        }
        // The third stage offers no next button to click. The chapter closes by itself after this
        // pause, and then its last words can be heard.
        wait(1600);
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_TRUE(isPassed());
        restart();
    }
}

TEST_F(FrontLineTest, OneMissIsForgivenAndTheSecondIsTooLate)
{
    start(inSummer);
    runAlong(*this, {3});
    click("panelMC.btnNext");
    runAlong(*this, {1, 9});
    click("panelMC.btnQuit");
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
    // Beginning at stage 13 finishes 11 and 12 on the way, which makes the two calls. A third
    // would mean that the lost run was reported as finished.
    EXPECT_THAT(server.calls("SpecialJouninExam.finishStage"), testing::SizeIs(2)); // the chapters before
}

// The stakes of the winter want two taps.
TEST_F(FrontLineTest, AnObstacleWantsExactlyItsTapsWhileThePromptIsOpen)
{
    struct {
        int early, taps;
        // Early taps neither spoil nor help: five of them before the right two still pass, and two
        // early ones without any later fail.
        bool passes;
    } const cases[]{{0, 2, true}, {0, 1, false}, {0, 3, false}, {5, 2, true}, {2, 0, false}};
    for (const auto& [early, taps, passes] : cases) {
        start(inWinter);
        waitFor("wait");
        tap(early);
        waitFor("tap");
        tap(taps);
        waitFor("idle");
        wait(100);
        // A miss costs five seconds more than a success, hence 50 instead of 55.
        EXPECT_EQ(secondsLeft(), passes ? 55 : 50) << early << " and " << taps;
        EXPECT_EQ(at("bgMC.mouseMC.successAniMC").currentLabel(), passes ? "show" : "idle");
        restart();
    }
}

TEST_F(FrontLineTest, TheRunKeepsItsTimeAtEveryFrameRate)
{
    constexpr double pixelsATick = 30; // and the last frame may be that old
    std::vector<std::pair<int, double>> states;
    for (const double rate : {24, 30, 40}) {
        start(inSummer);
        waitFor("wait");
        Clock::instance().setFrameRate(rate);
        wait(20'000);
        // Every run ends at the same rate before it is measured. At 24 a frame lasts about 42
        // milliseconds, at 40 only 25, so the 50 here bring fresh frames and the roads differ by a
        // tick at most.
        Clock::instance().setFrameRate(40);
        wait(50);
        states.emplace_back(secondsLeft(), at("bgMC.road").x());
        restart();
    }
    for (const auto& [seconds, road] : states) {
        EXPECT_EQ(seconds, states[0].first);
        EXPECT_NEAR(road, states[0].second, pixelsATick);
    }
}

TEST_F(FrontLineTest, TenSecondsForThirtyTokensForgiveTwoMoreMisses)
{
    start(inSummer);
    Character.account_tokens = 29;
    click("bgMC.payPanel.confirmBtn");
    EXPECT_THAT(told(), ElementsAre("Token not enough"));
    Character.account_tokens = 20'000;
    click("bgMC.payPanel.confirmBtn");
    EXPECT_EQ(Character.account_tokens, 19'970);
    // One miss is forgiven anyway, and the ten seconds bought cover two more at five seconds each,
    // so three still pass.
    runAlong(*this, {1, 2, 3});
    EXPECT_TRUE(shown("panelMC.btnNext"));
}

TEST_F(FrontLineTest, TheHelpStopsTheRun)
{
    start(inSummer);
    waitFor("wait");
    const int seconds = secondsLeft();
    const double road = at("bgMC.road").x();
    click("bgMC.btnHelp");
    EXPECT_EQ(text("instructionMC.timeReqTxt"), "Time Requirement: 70s");
    wait(30'000);
    EXPECT_EQ(secondsLeft(), seconds);
    EXPECT_EQ(at("bgMC.road").x(), road);
    click("instructionMC.btnPay");
    runAlong(*this);
    EXPECT_TRUE(shown("panelMC.btnNext"));
}

} // namespace
} // namespace frontLineTest
