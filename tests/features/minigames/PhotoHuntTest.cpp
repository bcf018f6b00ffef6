/*
 * Plays the photo hunt through the pointer and checks stages, hearts, clock, lamp and the ways
 * out. Most tests start a hunt, tap pictures found by PhotoHands, let game time pass, and hear out
 * the closing words before they look at the village and the chapter's result. The waits matter,
 * since a picked picture and the countdown between stages both take their time.
 */
#include "PhotoHunter.h"

namespace photoHuntTest {
namespace {

using testing::ElementsAre;

class PhotoHuntTest : public PhotoHunter {
protected:
    size_t reports() { return server.calls("SpecialJouninExam.finishStage").size(); }
};

TEST_F(PhotoHuntTest, WhoFindsAllInSevenStagesHasPassedTheChapter)
{
    start(byDay);
    for (int stage = 1; stage <= 7; ++stage) {
        EXPECT_EQ(text("panel.stageTxt"), QString("Stage %1 / 7").arg(stage));
        EXPECT_EQ(targets().size(), size_t(stage));
        clearStage();
        if (stage == 7)
            break;
        // The count already tells of the stage to come: after the third it reads x4.
        EXPECT_EQ(text("panel.lbl_itemCount"), "x" + QString::number(stage + 1));
        click("panel.winNoPay");
        wait(countdown);
    }
    wait(1600);
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_TRUE(isPassed());
}

TEST_F(PhotoHuntTest, TheTutorsHuntIsHarderAndWonOnceAllIsFound)
{
    start(byNight);
    EXPECT_EQ(pictures(false).size() + pictures(true).size(), 10u);
    EXPECT_EQ(secondsLeft(), 25);
    reachLastStage();
    // This is clearStage without its last half second, so the hunt is closed right after the last
    // picture and must count as won by then.
    for (const Clip& picture : pictures(true))
        pick(picture);
    click("panel.btnClose");
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_TRUE(isPassed());
}

TEST_F(PhotoHuntTest, ARefusedReportIsToldAndStillLeadsToTheVillage)
{
    start(byDay);
    clearAllStages();
    // The refusal comes after all stages are cleared, so the test relies on the report going out
    // only while the closing words are heard.
    server.refuse("SpecialJouninExam.finishStage", "The examiner has lost his seal.");
    hearOut();
    EXPECT_THAT(told(), ElementsAre("The examiner has lost his seal."));
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
}

TEST_F(PhotoHuntTest, HelpAndTheWayOutAnswerBeforeTheFirstStageAsWell)
{
    begin(byDay);
    click("panel.btnHelp");
    EXPECT_EQ(text("tutmc11.lbl_timeCount0"), "30s");
    click("tutmc11.btnClose");
    click("panel.btnClose");
    hearOut();
    EXPECT_TRUE(isInVillage());
}

TEST_F(PhotoHuntTest, AFingerThatSlidesCarriesTheLampAndPicksNothing)
{
    start(byNight);
    const QPointF wrong = pictures(false).front().toStage({0, 0});
    Stage& stage = client().stage;
    // The press lies 60 to the left of the picture and the release on it. The lamp must follow,
    // but only a press and release on the picture itself may cost a heart.
    stage.pointerPressed(wrong - QPointF(60, 0));
    stage.pointerMoved(wrong);
    EXPECT_NEAR(at("panel.night").x(), wrong.x(), 1);
    stage.pointerReleased(wrong);
    EXPECT_EQ(at("panel.mc_heart_3").currentLabel(), "full");
    stage.pointerPressed(wrong);
    stage.pointerReleased(wrong);
    EXPECT_EQ(at("panel.mc_heart_3").currentLabel(), "empty");
}

TEST_F(PhotoHuntTest, AHurriedSecondTapOnASheetPicksNothingFromTheBenchBeneath)
{
    start(byDay);
    const Clip wrong = pictures(false).front();
    QPointF button;
    for (const auto& [opener, closer] :
         {std::pair("panel.btnHelp", "tutmc11.btnClose"), {"panel.payBtn", "panel.payPanel.confirmBtn"}}) {
        click(opener);
        button = pointOn(at(closer)).value();
        // A picture is placed in its parent's coordinates, while the button's point is on the
        // stage. Without this step the picture would not lie beneath the button.
        const QPointF onTheBench = wrong.parent().fromStage(button);
        wrong.moveTo(onTheBench.x(), onTheBench.y());
        // The first tap closes the sheet, and the second falls where the wrong picture now lies
        // open.
        clickTwice(button);
        EXPECT_FALSE(shown(closer));
        EXPECT_EQ(at("panel.mc_heart_3").currentLabel(), "full") << closer;
    }
    // One more tap at the same point does cost a heart, which proves that the picture was there to
    // be hit.
    click(button);
    EXPECT_EQ(at("panel.mc_heart_3").currentLabel(), "empty");
}

TEST_F(PhotoHuntTest, TheThirdWrongPictureLosesAndReportsNothing)
{
    start(byDay);
    const std::vector<Clip> wrong = pictures(false);
    pick(wrong[0]);
    EXPECT_EQ(at("panel.mc_heart_3").currentLabel(), "empty");
    EXPECT_EQ(at("panel.mc_heart_2").currentLabel(), "full");
    pick(wrong[1]);
    pick(wrong[2]);
    EXPECT_TRUE(shown("panel.againBtn"));
    click("panel.againBtn");
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
    EXPECT_EQ(reports(), 0u);
}

TEST_F(PhotoHuntTest, TheClockEndsAStageUnlessTheLastTargetIsOnItsWay)
{
    start(byDay);
    // With 30 on the clock this waits 29,600 milliseconds. The tap then comes 400 before the end,
    // less than the 1250 that a picture takes, so the stage is won after its time.
    wait(1000 * secondsLeft() - 400);
    tap(pictures(true).front());
    wait(2500);
    ASSERT_TRUE(shown("panel.winNoPay"));

    click("panel.winNoPay");
    wait(countdown);
    EXPECT_EQ(secondsLeft(), 30);
    // The second stage wants two pictures. One is left, with none on its way, so the clock ends it
    // as lost.
    pick(pictures(true).front());
    wait(1000 * secondsLeft() + 2500);
    EXPECT_TRUE(shown("panel.againBtn"));
}

TEST_F(PhotoHuntTest, WhoLeavesHearsNoMoreOfTheGame)
{
    start(byDay);
    const Clip target = pictures(true).front();
    click("panel.btnClose");
    EXPECT_TRUE(shown("clickMc"));
    EXPECT_FALSE(canClick("panel.container"));
    // Longer than the whole clock, which would have run out by now if it still ran.
    wait(40'000);
    EXPECT_EQ(secondsLeft(), 30);
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_EQ(reports(), 0u);
}

TEST_F(PhotoHuntTest, APictureUnderThePointerIsALittleLargerHoweverOftenItIsVisited)
{
    start(byDay);
    const Clip picture = pictures(true).front();
    const QPointF middle = picture.toStage({0, 0});
    // One visit would not show a size that grows upon itself: five times 1.1 would come to about
    // 1.61.
    for (int visit = 0; visit < 5; ++visit) {
        client().stage.pointerMoved(middle);
        EXPECT_NEAR(picture.scaleX(), 1.1, 0.001);
        client().stage.pointerMoved({960, 20});
        EXPECT_NEAR(picture.scaleX(), 1, 0.001);
    }
}

} // namespace
} // namespace photoHuntTest
