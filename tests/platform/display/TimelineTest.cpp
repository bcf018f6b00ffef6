/*
 * Drives clips through their frames and checks where they stand, which children they hold and
 * which actions have run. Sprites are written out in place as frames, labels, rules and tracks,
 * then mostly put on the stage of the shared fixture. Time passes through frames(), called
 * directly or by watch(), while a goto takes effect within the call. A freshly shown clip spends
 * its first tick on frame 1 and moves on from the second, and the expected numbers count on this.
 */
#include "platform/display/StageTest.h"

#include <thread>

using namespace sketch;
using movie::EndRule;

namespace {

struct Timeline : StageTest {
    // Notes the frame after each tick, so the first entry is where the clip stands one tick after
    // the call. A count of zero or less gives an empty list.
    std::vector<int> watch(const Clip& clip, int count)
    {
        std::vector<int> seen;
        while (count-- > 0) {
            frames(1);
            seen.push_back(clip.currentFrame());
        }
        return seen;
    }

    // A label reaches up to the next one: "stand" holds frames 1 to 3, "hit" 4 to 6 and "dead"
    // frame 7 alone.
    const movie::SpritePtr fighter = sprite({.frames = 7, .labels = {{"stand", 1}, {"hit", 4}, {"dead", 7}}});
};

QString namesIn(const Clip& clip)
{
    QStringList names;
    for (const Clip& child : clip.children())
        names << child.name();
    return names.join(' ');
}

} // namespace

TEST_F(Timeline, EndRulesLoopStopAndGoOn)
{
    const Clip clip = show(fighter);
    clip.loopAtEndOf("stand");
    clip.goOnAtEndOf("hit", "stand");
    clip.loopAtEndOf("dead");
    clip.gotoAndPlay("hit");
    // A jump is made in the tick that reaches the last frame, so 6 and 3 do not turn up: from 4 to
    // 5, past 6 to 1, then 2, then past 3 to 1.
    EXPECT_EQ(watch(clip, 5), (std::vector{5, 1, 2, 1, 2}));
    clip.stopAtEndOf("hit");
    clip.gotoAndPlay("hit");
    EXPECT_EQ(watch(clip, 3), (std::vector{5, 6, 6}));
    EXPECT_EQ(clip.currentLabel(), "hit");
    clip.gotoAndPlay("dead");
    EXPECT_EQ(watch(clip, 2), (std::vector{7, 7}));
}

TEST_F(Timeline, WrappingKeepsAnElementThatLastsThroughout)
{
    const Clip clip = show(sprite({.frames = 2, .tracks = {track("body", plate(), 1, 2)}}));
    const Clip body = clip["body"];
    EXPECT_EQ(watch(clip, 3), (std::vector{1, 2, 1}));
    EXPECT_EQ(clip["body"], body);
}

TEST_F(Timeline, ChildKeepsTimeWithTheFrameThatBringsIt)
{
    const Clip clip = show(sprite({.frames = 9, .tracks = {track("spark", fighter, 3, 9)}}));
    frames(5);
    // After five ticks the clip is on 5. The child came with frame 3 as its own frame 1, so it
    // stands on 5 - 3 + 1 = 3.
    EXPECT_EQ(clip["spark"].currentFrame(), 3);
}

TEST_F(Timeline, ClipSentOnByAnothersActionShowsThatFrameFirst)
{
    const Clip before = show(fighter), caller = show(fighter), after = show(fighter);
    // One target was shown before the caller and one after, so either order of visiting is
    // covered. A step in the same tick as the jump would give 5.
    scope.atFrame(caller, 2, [&] {
        before.gotoAndPlay("hit");
        after.gotoAndPlay("hit");
    });
    frames(2);
    EXPECT_EQ(before.currentFrame(), 4);
    EXPECT_EQ(after.currentFrame(), 4);
}

TEST_F(Timeline, KeysLeaveAloneWhatCodeHasSet)
{
    movie::Track moving = track("moved", plate(), 1, 2);
    moving.keys.push_back({2, QTransform::fromTranslate(70, 0), {{1, 1, 1, 0.5}}, {Glow()}});
    movie::Track fading = moving;
    fading.name = "faded";
    const Clip clip = show(sprite({.frames = 2, .tracks = {moving, fading}}));
    clip["moved"].setX(5);
    clip["faded"].setAlpha(0.25);
    // An empty list counts as set by code too, so the glow of key 2 must stay away.
    clip["faded"].setFilters({});
    clip.gotoAndStop(2);

    const auto looks = [](const Clip& child) {
        return std::tuple(child.x(), child.alpha(), int(child.filters().size()));
    };
    // Place, colour and filters leave the track one by one: "moved" keeps its x of 5 but takes the
    // key's alpha and glow, "faded" takes x 70 but keeps the other two.
    EXPECT_EQ(looks(clip["moved"]), std::tuple(5.0, 0.5, 1));
    EXPECT_EQ(looks(clip["faded"]), std::tuple(70.0, 0.25, 0));
    clip.gotoAndStop(1);
    EXPECT_EQ(clip["faded"].x(), 0);
}

TEST_F(Timeline, ChildrenFromCodeKeepTheirPlaceAmongTheArts)
{
    const Clip clip = show(sprite({.frames = 2,
                                   .tracks = {track("a", plate(), 2, 2), track("b", plate(), 1, 1),
                                              track("c", plate(), 1, 2), track("d", plate(), 2, 2)}}));
    clip.addAt(Clip::container("between"), 1);
    clip.addAt(Clip::container("bottom"), 0);
    clip.add(Clip::container("top"));
    clip.gotoAndStop(2);
    EXPECT_EQ(namesIn(clip), "bottom a between c d top");
    // Frame 1 lies in the range of "c", yet a child that code removed is not brought back by the
    // jump.
    clip["c"].removeFromParent();
    clip.gotoAndStop(1);
    EXPECT_EQ(namesIn(clip), "bottom b between top");
}

TEST_F(Timeline, ChildThatCodeMovedAwayOutlivesItsRange)
{
    const Clip clip = show(sprite({.frames = 2, .tracks = {track("tip", plate())}}));
    const Clip tip = stage.root.add(clip["tip"]);
    clip.gotoAndStop(2);
    EXPECT_TRUE(tip.isOnStage());
}

TEST_F(Timeline, ListenerOfADroppedChildMayJumpOn)
{
    const Clip clip = show(sprite({.frames = 3, .tracks = {track("intro", plate()), track("end", plate(), 3, 3)}}));
    scope.on(clip["intro"], Event::RemovedFromStage, [&](Event&) { clip.gotoAndStop(3); });
    scope.atFrame(clip, 3, note("three"));
    clip.gotoAndStop(2);
    // The listener jumps while the jump to 2 is still under way. The inner jump wins: frame 3 acts
    // once, and the outer one adds nothing of frame 2 afterwards.
    EXPECT_EQ(heard(), Log{"three"});
    EXPECT_EQ(namesIn(clip), "end");
}

TEST_F(Timeline, JumpsWithoutEndAreCutOff)
{
    const Clip looped = show(sprite({.frames = 2,
                                     .rules = {{1, {EndRule::GoToAndPlay, 2}}, {2, {EndRule::GoToAndPlay, 1}}},
                                     .className = "Looped"}));
    const Clip forked = show(fighter);
    for (const int frame : {1, 2, 3}) {
        scope.atFrame(forked, frame, [&, frame] {
            // Frame 1 asks for 2 and then 3, frame 2 for 3 and 1, frame 3 for 1 and 2. Each action
            // asks for two jumps, so they multiply instead of forming a single chain.
            forked.gotoAndStop(frame % 3 + 1);
            forked.gotoAndStop((frame + 1) % 3 + 1);
        });
    }
    scope.atFrame(show(fighter), 1, note("bystander"));
    frames(1);
    EXPECT_EQ(errors.take().size(), 2);
    EXPECT_FALSE(looped.isPlaying());
    EXPECT_EQ(heard(), Log{"bystander"});
}

TEST_F(Timeline, WholeTreesStopStepByHandAndPlay)
{
    const Clip clip = show(sprite({.frames = 9, .tracks = {track("arm", fighter, 1, 9)}}));
    clip.stopAll();
    frames(2);
    clip.stepAll();
    frames(2);
    EXPECT_EQ(std::pair(clip.currentFrame(), clip["arm"].currentFrame()), std::pair(2, 2));
    clip.playAll();
    frames(2);
    EXPECT_EQ(std::pair(clip.currentFrame(), clip["arm"].currentFrame()), std::pair(4, 4));
}

TEST_F(Timeline, ClipFromAnotherThreadRestsUntilItIsShown)
{
    Clip clip;
    std::thread([&] { clip = Clip::of(fighter); }).join();
    EXPECT_EQ(watch(clip, 2), (std::vector{1, 1}));
    stage.root.add(clip);
    // The tick after being added still shows frame 1, as for a clip made on this thread.
    EXPECT_EQ(watch(clip, 2), (std::vector{1, 2}));
}
