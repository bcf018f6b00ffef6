// The chunin exam, stage by stage.
#include "features/exam/Candidate.h"

namespace chuninTest {
namespace {

using testing::ElementsAre;

using ChuninExam = Candidate;

TEST_F(ChuninExam, TwoScrollsOpenTheGateAndNothingElseDoes)
{
    skipToStage(chunin, 2);
    EXPECT_EQ(listen(), 4);
    EXPECT_EQ(map()["scrollTxt"].text(), "Scrolls 0 / 2");
    walkTo(QPointF(1800, 800));
    EXPECT_EQ(map().name(), "Map_1");
    EXPECT_EQ(listen(), 1);
    ASSERT_EQ(map().name(), "Map_6");

    // Past the crows, to the gate, and back with nothing.
    walkTo(QPointF(960, 200));
    ASSERT_EQ(map().name(), "Map_5");
    walkTo(QPointF(1700, 700));
    ASSERT_EQ(map().name(), "Map_10");
    walkTo("exitMc");
    EXPECT_EQ(listen(), 1);
    walkTo(QPointF(80, 800));
    ASSERT_EQ(map().name(), "Map_5");

    walkTo(QPointF(1390, 420));
    EXPECT_THAT(endBattle(), ElementsAre("ene_36", "ene_36", "ene_36"));
    EXPECT_EQ(map()["scrollTxt"].text(), "Scrolls 1 / 2");
    walkTo(QPointF(1300, 410));
    EXPECT_FALSE(main().combat) << "the crows have nothing left";
    walkTo(QPointF(730, 900));
    walkTo(QPointF(1800, 800));
    ASSERT_EQ(map().name(), "Map_9");
    EXPECT_EQ(beat(), "31 31 31");
    EXPECT_EQ(map()["scrollTxt"].text(), "Scrolls 2 / 2");

    walkTo(QPointF(80, 800));
    walkTo(QPointF(960, 740));
    walkTo(QPointF(960, 200));
    walkTo(QPointF(1700, 700));
    EXPECT_EQ(map()["exitMc"].currentLabel(), "open");
    walkTo("exitMc");
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(chunin), 2);
}

} // namespace
} // namespace chuninTest
