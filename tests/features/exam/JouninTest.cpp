// The jounin exam, stage by stage.
#include "features/exam/Candidate.h"

namespace jouninTest {
namespace {

using JouninExam = Candidate;

TEST_F(JouninExam, TheTowerIsClimbedPastThreeExaminersAndOneself)
{
    skipToStage(jounin, 2);
    walkTo("enterMc");
    EXPECT_EQ(map().name(), "Map_1") << "nobody leaves while somebody speaks";
    EXPECT_EQ(listen(), 4);
    walkTo("exitMc");
    walkTo("enterMc");
    walkTo(QPointF(260, 550)); // round the examiner, to the stairs that are shut
    walkTo("enterMc");
    for (const char* examiner : {"95", "96", "97"}) {
        const QString floor = map().name();
        EXPECT_EQ(map()["enterMc"].currentLabel(), "shut");
        EXPECT_EQ(beat(), examiner);
        EXPECT_EQ(map()["enterMc"].currentLabel(), "open");
        EXPECT_FALSE(map()["enemy_mc"].isVisible());
        walkTo("enterMc");
        EXPECT_NE(map().name(), floor);
    }
    EXPECT_EQ(beat(), Character.fighterId());
    EXPECT_EQ(listen(), 3);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 2);
}

TEST_F(JouninExam, WhoFallsInTheTowerBeginsAnewAtItsFoot)
{
    skipToStage(jounin, 2);
    for (const bool wins : {true, false}) {
        listen();
        walkTo("enterMc");
        walkTo("enemy_mc");
        endBattle(wins);
    }
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 1);

    startStage(jounin, 2);
    listen();
    walkTo("enterMc");
    EXPECT_EQ(beat(), "95");
}

} // namespace
} // namespace jouninTest
