/*
 * Measures whether the run past the obstacles is fair to imperfect players, in both exams.
 * expectFair gets the buttons to press and calls meetObstacle as the player's single step, which
 * reads the prompt, hesitates and taps, sometimes once too often or too seldom.
 */
#include "PersonTest.h"

namespace frontLineChancesTest {
namespace {

// Who is quick goes by the ring, and others wait for the number.
class FrontLineChances : public PersonTest {
protected:
    void expectFairRun(const Chapter& chapter)
    {
        expectFair(chapter, {"panelMC", "btnPay", "btnNext", "exam"}, [this] { meetObstacle(); });
    }

private:
    void meetObstacle()
    {
        const int wanted = tapsWanted();
        if (wanted == 0)
            return wait(50);
        think(100, timeToSee);
        // A slip is one tap off, up or down with even chances: of two wanted, three or one are
        // made.
        const int miscounted = slips() ? (dice.nextDouble() < 0.5 ? 1 : -1) : 0;
        for (int tap = 0; tap < wanted + miscounted; ++tap) {
            if (tap > 0)
                think(180);
            tapAgain();
        }
    }
    int tapsWanted()
    {
        const Clip prompt = at("bgMC.mouseMC"), number = prompt.find("iconMC");
        const bool isOpen = prompt.currentLabel() == "tap" && number.isVisible();
        return isOpen ? number.currentLabel().remove("mouse").toInt() : 0;
    }
};

TEST_F(FrontLineChances, AreAJounins)
{
    expectFairRun({ExamManager::Exam::SpecialJounin, "stage2c1", 13});
}

TEST_F(FrontLineChances, AreATutors)
{
    expectFairRun({ExamManager::Exam::DiduvTutor, "stage2c1", 26});
}

} // namespace
} // namespace frontLineChancesTest
