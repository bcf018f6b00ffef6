// The chunin exam, stage by stage.
#include "features/exam/StageHands.h"

namespace chuninTest {
namespace {

using testing::ElementsAre;

using ChuninExam = StageHands;

// One candidate passes all five stages in one session, and the server's count is checked after
// each. The numbers of lines are exact, so a line that is added or lost in a dialogue shows up
// here.
TEST_F(ChuninExam, LeadsFromTheFirstQuestionToThePromotion)
{
    startStage(chunin, 1);
    // The border lies between this test and the next one: from question 3 on it is a pass, from
    // question 4 on it is a failure.
    answerQuestions([](int question) { return question > 2; });
    EXPECT_EQ(at("panelMC.resultMc").currentLabel(), "great");
    click("panelMC.okBtn");
    expectBackInTheVillage();
    EXPECT_EQ(passed(chunin), 1);

    startStage(chunin, 2);
    EXPECT_EQ(listen(), 4);
    fetchScrolls();
    EXPECT_EQ(listen(), 1);
    EXPECT_EQ(passed(chunin), 2);

    startStage(chunin, 3);
    // The lines come before the duel they stand with. The candidate fights all three alone.
    for (const auto& [lines, opponent] : {std::pair(5, "ene_65"), {1, "ene_63"}, {2, "ene_64"}}) {
        EXPECT_EQ(listen(), lines);
        EXPECT_EQ(alliesInBattle(), 1);
        EXPECT_THAT(endBattle(), ElementsAre(opponent));
    }
    EXPECT_EQ(listen(), 3);
    EXPECT_EQ(passed(chunin), 3);

    startStage(chunin, 4);
    EXPECT_EQ(listen(), 16);
    EXPECT_THAT(endBattle(), ElementsAre("ene_68", "ene_67", "ene_66"));
    EXPECT_EQ(listen(), 1);
    EXPECT_EQ(passed(chunin), 4);

    startStage(chunin, 5);
    EXPECT_EQ(listen(), 11);
    // The candidate and the two companions of the last battle.
    EXPECT_EQ(alliesInBattle(), 3);
    EXPECT_THAT(endBattle(), ElementsAre("ene_45", "ene_59"));
    EXPECT_EQ(listen(), 7);
    wait(2000);
    EXPECT_EQ(passed(chunin), 4) << "the certificate hasn't been taken yet";
    wait(1000);
    EXPECT_EQ(text("nameTxt"), "Stint");
    // The tap takes the certificate, and that reports the stage; until then the server still
    // counts four.
    tapAt({960, 540});
    settle();
    EXPECT_THAT(told(), ElementsAre("That was the last stage! Your promotion waits where the exam began."));
    expectBackInTheVillage();
    expectPromotion(chunin, 3);
}

TEST_F(ChuninExam, TwoRightAnswersAreTooFewAndAreNotReported)
{
    startStage(chunin, 1);
    answerQuestions([](int question) { return question > 3; });
    EXPECT_EQ(at("panelMC.resultMc").currentLabel(), "fail");
    click("panelMC.okBtn");
    expectBackInTheVillage();
    EXPECT_TRUE(server.calls("ChuninExam.finishStage").empty());
}

TEST_F(ChuninExam, TheGateOpensForTwoScrollsAndNothingElse)
{
    skipToStage(chunin, 2);
    listen();
    // Without scrolls this way is shut: somebody says a line and the map stays.
    walkTo(QPointF(1800, 800));
    EXPECT_EQ(map().name(), "Map_1");
    EXPECT_EQ(listen(), 1);
    walkTo(QPointF(960, 200));
    walkTo(QPointF(1700, 700));
    ASSERT_EQ(map().name(), "Map_10") << "past the crows";
    // The gate, too, answers with a line as long as the scrolls are missing.
    walkTo("exitMc");
    EXPECT_EQ(listen(), 1);
    walkTo(QPointF(80, 800));
    ASSERT_EQ(map().name(), "Map_5");

    walkTo(QPointF(1390, 420));
    endBattle();
    // Back to the same opponents, who were beaten a moment ago and mustn't fight twice for one
    // scroll.
    walkTo(QPointF(1300, 410));
    EXPECT_FALSE(main().combat) << "they have nothing left";
    walkTo(QPointF(730, 900));
    EXPECT_EQ(map().name(), "Map_6");
    // One battle was won, so one scroll of two is counted, and the count goes along to the next
    // map.
    EXPECT_EQ(map()["scrollTxt"].text(), "Scrolls 1 / 2");
}

// The next attempt knows nothing of this one.
TEST_F(ChuninExam, ALostDuelEndsTheStageAtItsResult)
{
    skipToStage(chunin, 3);
    listen();
    endBattle();
    listen();
    // The second duel is lost after a first one was won, so there is progress that could wrongly
    // be kept.
    endBattle(false);
    wait(2000);
    click("btn_claim");
    expectBackInTheVillage();
    startStage(chunin, 3);
    // Five lines and ene_65 belong to the first duel; the second would have one line and ene_63.
    EXPECT_EQ(listen(), 5);
    EXPECT_THAT(endBattle(), ElementsAre("ene_65"));
}

TEST_F(ChuninExam, ARefusedReportIsToldAndALostOneIsSentAgain)
{
    skipToStage(chunin, 4);
    listen();
    endBattle();
    // A refusal is an answer: it is shown, the stage ends and nothing is counted.
    server.refuse("ChuninExam.finishStage", "The examiners are at lunch.");
    listen();
    EXPECT_THAT(told(), ElementsAre("The examiners are at lunch."));
    expectBackInTheVillage();
    EXPECT_EQ(passed(chunin), 3);
    server.restoreAll();

    startStage(chunin, 4);
    listen();
    endBattle();
    // A broken connection is no answer. The report is repeated once the server is back, without
    // another battle.
    server.breakConnection("ChuninExam.finishStage");
    click("clickMc");
    wait(1000);
    server.restoreAll();
    wait(10'000);
    expectBackInTheVillage();
    EXPECT_EQ(passed(chunin), 4);
}

TEST_F(ChuninExam, ARankIsWorthMoreThanItsPaper)
{
    skipToStage(chunin, 5);
    listen();
    endBattle();
    // The certificate's movie can't be found now. The stage must be reported all the same, or a
    // missing picture would cost the promotion.
    LoadQueue::setResolver([this](const QString& path) { return path.contains("mission_59") ? "" : main().url(path); });
    listen();
    expectBackInTheVillage();
    EXPECT_EQ(passed(chunin), 5);
}

} // namespace
} // namespace chuninTest
