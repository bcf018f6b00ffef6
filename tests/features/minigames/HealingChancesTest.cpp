#include "HealingHands.h"
#include "PersonTest.h"

namespace healingChancesTest {
namespace {

// Stays with a patient until all is given, and goes on to who has waited longest.
class HealingChances : public PersonTest, protected HealingHands {
protected:
    HealingChances() : HealingHands(*static_cast<Playthrough*>(this)) {}

    void expectFairTent(const Chapter& chapter)
    {
        expectFair(chapter, {"panel", "btnClose", "winNoPay", "play"}, [this] { giveNext(); }); // closes the rules
    }

private:
    int slot = 0;

    void giveNext()
    {
        if (!nextRemedy(patient(slot)))
            slot = longestWaiting();
        if (!slot)
            return wait(25);
        think(100, 250);
        const int remedy = nextRemedy(patient(slot));
        if (!remedy)
            return;
        const QRectF dish = patient(slot).numbered("btn", remedy).boundsIn(client().stage.root);
        tap(dish.center(), dish.width());
    }
    // Their bars run down. Who has only just come hasn't been seen yet.
    int longestWaiting()
    {
        constexpr double patience = 5000, arrival = 200; // milliseconds
        int longest = 0;
        double leastLeft = 1 - (arrival + timeToSee * who.slowness) / patience;
        for (int each = 1; each <= 4; ++each) {
            const double left = patient(each).find("countBar")["percentBar"].scaleX();
            if (nextRemedy(patient(each)) && left < leastLeft) {
                longest = each;
                leastLeft = left;
            }
        }
        return longest;
    }
};

TEST_F(HealingChances, AreAJounins)
{
    expectFairTent({ExamManager::Exam::SpecialJounin, "stage5c1", 19});
}

TEST_F(HealingChances, AreATutors)
{
    expectFairTent({ExamManager::Exam::DiduvTutor, "stage5c1", 32});
}

} // namespace
} // namespace healingChancesTest
