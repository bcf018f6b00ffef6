/*
 * Lets the people of PersonTest shoot in the target yard and checks that they win often enough in
 * both chapters. Each look gathers the boards worth a shot, then waits, takes in the surprise, or
 * taps one of them. Whether the last look found any is kept between looks, for only a yard that
 * was empty can surprise.
 */
#include "PersonTest.h"

namespace targetYardChancesTest {
namespace {

// What is about to leave goes first, and then what is nearest.
class TargetYardChances : public PersonTest {
protected:
    void expectFairYard(const Chapter& chapter)
    {
        expectFair(chapter, {"panelMC", "instMC.btnClose", "btnNext", "exam"}, [this] { shoot(); });
    }

private:
    void shoot()
    {
        std::vector<Clip> targets;
        for (int slot = 1; slot <= 10; ++slot)
            if (const Clip board = at("fieldMC").numbered("enemy", slot); isTarget(board))
                targets.push_back(board);
        // Stores whether there are targets now and asks whether there were none before. The first
        // look at a new board therefore only spends the time to see it, and the next one shoots.
        const bool isSurprised = !std::exchange(isBusy, !targets.empty());
        if (targets.empty())
            return wait(25);
        if (isSurprised)
            return think(timeToSee);
        const auto patience = [this](const Clip& board) {
            // Taking off a stage's width puts a leaving board before a staying one, unless it is
            // more than that width farther away.
            return wayTo(place(board).center()) - (isLeaving(board) ? Stage::width : 0);
        };
        const QRectF next = place(*std::ranges::min_element(targets, {}, patience));
        think(0, 100);
        tap(next.center(), next.width());
    }

    QRectF place(const Clip& board) { return board["area"].boundsIn(client().stage.root); }
    static bool isLeaving(const Clip& board) { return board["objectMC"].currentLabel() == "dummy_end"; }
    bool isTarget(const Clip& board)
    {
        // The fourth heart is the first to go, so while it is full a heart on a board would bring
        // nothing.
        const bool isHurt = at("heartBarMC.heart4").currentLabel() != "full";
        if (board.currentLabel() != "enemy" && !(board.currentLabel() == "heart" && isHurt))
            return false;
        const Clip dummy = board["objectMC"];
        // A board that still plays is rising, and one on its first frame is down. It counts once
        // it stands still, or when it is about to leave.
        return isLeaving(board) || (!dummy.isPlaying() && dummy.currentFrame() > 1);
    }

    bool isBusy = false;
};

TEST_F(TargetYardChances, AreAJounins)
{
    expectFairYard({ExamManager::Exam::SpecialJounin, "stage4c1", 17});
}

TEST_F(TargetYardChances, AreATutors)
{
    expectFairYard({ExamManager::Exam::DiduvTutor, "stage4c1", 30});
}

} // namespace
} // namespace targetYardChancesTest
