/*
 * Lets the people of PersonTest play the photo hunt in both chapters and checks that they win
 * often enough. Each look takes one picture from the way along the bench and taps it if it is in
 * mind. When either list is empty, or the first picture in mind has left the bench, a look at the
 * icons fills both anew.
 */
#include "PersonTest.h"
#include "PhotoHands.h"

namespace photoHuntChancesTest {
namespace {

// Keeps three of the missing in mind, and looks along the bench for them. By night the hand carries the lamp.
class PhotoHuntChances : public PersonTest, protected PhotoHands {
protected:
    PhotoHuntChances() : PhotoHands(*static_cast<Playthrough*>(this)) {}

    void expectFairHunt(const Chapter& chapter)
    {
        expectFair(chapter, {"panel", "noPayBtn", "winNoPay", "play"}, [this] { lookAtNext(); });
    }

private:
    std::vector<Clip> inMind, ahead;

    static QPointF placeOf(const Clip& picture) { return picture.toStage({0, 0}); }
    static bool isMarked(const Clip& picture) { return picture["ans"].childCount() > 0; }
    bool isBenchHeld() { return std::ranges::any_of(at("panel.container").children(), isMarked); }

    void lookAtNext()
    {
        constexpr double lamplight = 250, thickness = 50;
        if (inMind.empty() || ahead.empty() || !inMind.front().parent())
            return lookAtRoll();
        const Clip picture = ahead.back();
        ahead.pop_back();
        if (at("panel").find("night") && wayTo(placeOf(picture)) > lamplight)
            reach(placeOf(picture), lamplight);
        think(100, 200);
        // A slip here overlooks a wanted picture, apart from the hand's own slip in tap; it stays
        // in mind for the next way along the bench.
        if (std::ranges::find(inMind, picture) == inMind.end() || slips())
            return;
        while (isBenchHeld())
            wait(50);
        if (!picture.parent())
            return; // the time is up
        PersonTest::tap(seenAt(picture), thickness);
        // Without a mark the tap missed, and the picture is still to be found.
        if (isMarked(picture))
            std::erase(inMind, picture);
    }
    void lookAtRoll()
    {
        inMind = pictures(true);
        std::erase_if(inMind, isMarked);
        if (inMind.empty())
            return wait(50);
        inMind.resize(std::min<size_t>(inMind.size(), 3));
        think(timeToSee * double(inMind.size()));

        // there on the far side, and back on the near one
        ahead = at("panel.container").children();
        // Near places come first with falling x, then far ones with rising x. Taken from the back,
        // far 800 and 200 are followed by near 300 and 900.
        std::ranges::sort(ahead, {}, [](const Clip& picture) {
            const QPointF place = placeOf(picture);
            const bool isFar = place.y() < 540;
            return std::pair(isFar, isFar ? place.x() : -place.x());
        });
        // The way is taken from the back, so it is turned round if its front end is nearer the
        // hand.
        if (!ahead.empty() && wayTo(placeOf(ahead.front())) < wayTo(placeOf(ahead.back())))
            std::ranges::reverse(ahead);
    }
};

TEST_F(PhotoHuntChances, AreAJounins)
{
    expectFairHunt({ExamManager::Exam::SpecialJounin, "stage1c1", 11});
}

TEST_F(PhotoHuntChances, AreATutors)
{
    expectFairHunt({ExamManager::Exam::DiduvTutor, "stage1c1", 24});
}

} // namespace
} // namespace photoHuntChancesTest
