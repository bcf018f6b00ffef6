// The battles of the four exams, on auto battle, by characters who have only just reached the exam's level.
#include "support/Balance.h"

#include "features/exam/ExamBattles.h"

namespace examBalance {
namespace {

using namespace balance;

// One line of an exam's table. A battle may stand in it twice, once alone and once with allies,
// and each line is judged by itself.
struct ExamBout {
    QString battle;
    QStringList allies = {}; // who comes along, or can be hired
    int leastWon = 50;       // in per cent
};

class ExamBalance : public GameTest {
protected:
    // Fights every bout with one hero of each element and twelve seeds per hero, then judges the
    // sum. An element that does badly can therefore be made up for by the others. The seeds are
    // the same in each run, so a changed result comes from changed rules or content.
    void expectFair(int level, const std::vector<ExamBout>& bouts)
    {
        enterVillage();
        // This world is read from the server's content and serves to raise the heroes; the fights
        // don't touch the account that entered the village.
        server::World world(inContent("server"));
        for (const ExamBout& each : bouts) {
            // Auto battle would go on hitting the one boss who can't be hurt before his escorts.
            Character.battle = examKindOf(each.battle);
            const Twist twist = Character.battle.twist;
            // Just the guarded boss loses his twist here. Any other twist is passed on, so those
            // battles are measured under their own rules.
            const Bout bout{{.BATTLE_MODE = BattleVars::EXAM_MATCH.toString(),
                             .twist = twist == Twist::GuardedBoss ? Twist::None : twist},
                            enemiesOf(each.battle),
                            each.allies};
            Tally tally;
            for (int element = 0; element < std::ssize(elements); ++element) {
                const Value hero = Career(world, element, level).record();
                for (unsigned seed = 0; seed < 12; ++seed)
                    tally.add(fightOut(bout, hero, seed));
            }
            std::cout << each.battle.toStdString()
                      << (each.allies.isEmpty() ? "" : " with " + each.allies.join(' ').toStdString()) << ": "
                      << tally.winRate() << "% won, with " << tally.lifeLeftInAWin() << "% of life left\n";
            // The lower bound belongs to the bout, the upper one is shared: a victory that leaves
            // more than 85% of life on average is too easy, however often it is won.
            EXPECT_GE(tally.winRate(), each.leastWon) << each.battle.toStdString();
            EXPECT_LE(tally.lifeLeftInAWin(), 85) << each.battle.toStdString();
        }
    }
};

TEST_F(ExamBalance, TheChuninExamCanBeWonAtItsLevel)
{
    const QStringList companions{"npc_1", "npc_2"};
    // Stage 4 has to be fair both alone and in company, so it is listed twice. Stage 5 is measured
    // with its two companions alone, as they belong to that battle.
    expectFair(20, {{"stage2_1"},
                    {"stage2_2"},
                    {"stage3_1"},
                    {"stage3_2"},
                    {"stage3_3"},
                    {"stage4"},
                    {"stage4", companions},
                    {"stage5", companions}});
}

TEST_F(ExamBalance, TheJouninExamCanBeWonAtItsLevel)
{
    const QStringList hired{"npc_4", "npc_5"};
    // From stage 4 on, each battle is fought alone and again with two hired allies. Both must stay
    // within the bounds, so hired help may neither be necessary nor make the battle a walkover.
    expectFair(40, {{"jounin_stage2_1"},
                    {"jounin_stage2_2"},
                    {"jounin_stage2_3"},
                    {.battle = "jounin_stage2_4", .leastWon = 25},
                    {"jounin_stage4"},
                    {"jounin_stage4", hired},
                    {"jounin_stage5"},
                    {"jounin_stage5", hired},
                    {"jounin_stage5_2"},
                    {"jounin_stage5_2", hired}});
}

// With the class that the exam lends for it, if any.
TEST_F(ExamBalance, TheSpecialJouninExamCanBeWonAtItsLevel)
{
    // No allies are listed, so these bouts have to be won alone.
    expectFair(60, {{"special_jounin_s1c2_1"},
                    {"special_jounin_s1c2_2"},
                    {"special_jounin_s1c2_3"},
                    {"special_jounin_s2c2_1"},
                    {"special_jounin_s2c2_2"},
                    {"special_jounin_s2c2_3"},
                    {"special_jounin_s3c2_1"},
                    {"special_jounin_s3c2_2"},
                    {"special_jounin_s4c2_1"},
                    {"special_jounin_s5c2_1"},
                    {"special_jounin_s6c1_1"},
                    {"special_jounin_s6c2_1"},
                    {"special_jounin_s6c3_1"}});
}

TEST_F(ExamBalance, TheTutorExamCanBeWonAtItsLevel)
{
    // Also without allies, and with the usual half of the fights to be won.
    expectFair(80, {{"diduv_tutor_s1c2_1"},
                    {"diduv_tutor_s1c2_2"},
                    {"diduv_tutor_s1c2_3"},
                    {"diduv_tutor_s1c2_4"},
                    {"diduv_tutor_s2c2_1"},
                    {"diduv_tutor_s2c2_2"},
                    {"diduv_tutor_s3c2_1"},
                    {"diduv_tutor_s4c2_1"},
                    {"diduv_tutor_s5c2_1"},
                    {"diduv_tutor_s6c1_1"},
                    {"diduv_tutor_s6c1_2"},
                    {"diduv_tutor_s6c1_3"},
                    {"diduv_tutor_s6c1_4"},
                    {"diduv_tutor_s6c1_5"},
                    {"diduv_tutor_s6c2_1"},
                    {"diduv_tutor_s6c2_2"}});
}

} // namespace
} // namespace examBalance
