// The rules of the stage, on which every screen leans.
#include "platform/display/StageTest.h"

using namespace sketch;

namespace {

// A card of six frames: `row` with its `button` throughout, `badge` on 2 to 4, the text `title` from "open" on.
movie::SpritePtr cardArt()
{
    // The row is a clip with a wider rectangle behind its button, so listeners can sit on either
    // and a click on the button can bubble.
    const auto row = sprite({.tracks = {track("", rect({0, 0, 300, 100})), track("button", plate())}});
    const auto title = std::make_shared<const movie::Text>(movie::Text{.box = {0, 200, 200, 40}});
    // The stop at frame 6 belongs to the art; an action that code sets on that frame takes its
    // place.
    return sprite({.frames = 6,
                   .tracks = {track("row", row, 1, 6), track("badge", plate({400, 0, 50, 50}), 2, 4),
                              track("title", title, 5, 6)},
                   .labels = {{"idle", 1}, {"open", 5}},
                   .rules = {{6, {movie::EndRule::Stop}}},
                   .className = "Card"});
}

struct Scene;
// A plain function pointer suffices because the checks capture nothing; they reach the fixture
// through their argument.
struct Rule {
    const char* name;
    void (*check)(Scene&);
};

// googletest builds a new Scene for each rule, so every check begins with a card that hasn't
// entered its first frame.
struct Scene : StageTest, testing::WithParamInterface<Rule> {
    const Clip card = show(cardArt());
    const QPointF onButton{50, 50}, onBadge{425, 25};
};

using Log = StageTest::Log;

// clang-format off
const Rule rules[] = {
    {"JumpBuildsTheFrameBeforeItReturns", [](Scene& s) {
        s.card.gotoAndStop("open");
        // The title exists only from frame 5 on, so this works only if the jump has already built
        // it. The text must also survive the next frame.
        s.card["title"].setText("Welcome");
        s.frames(1);
        EXPECT_EQ(s.card["title"].text(), "Welcome");
        EXPECT_TRUE(s.card["title"].isShown());
    }},
    {"JumpRunsTheActionAmongItsElements", [](Scene& s) {
        s.scope.atFrame(s.card, 5, [&] { s.log.push_back(s.card.find("title") ? "built" : "bare"); });
        // No time passes before the check, so the action runs within the jump itself, after the
        // elements of the frame are in place.
        s.card.gotoAndStop(5);
        EXPECT_EQ(s.heard(), Log{"built"});
    }},
    {"JumpToAMissingLabelChangesNothingAndSaysSoOnce", [](Scene& s) {
        s.card.gotoAndStop(3);
        EXPECT_FALSE(s.card.gotoAndPlay("shut"));
        EXPECT_FALSE(s.card.gotoAndPlay("shut"));
        // A failed jump doesn't start the stopped clip playing either, so it still stands on 3
        // after two frames.
        s.frames(2);
        EXPECT_EQ(s.card.currentFrame(), 3);
        EXPECT_EQ(s.errors.take().size(), 1);
    }},
    {"JumpToWhereTheClipStandsRunsNoAction", [](Scene& s) {
        s.card.gotoAndStop(3);
        s.scope.atFrame(s.card, 3, s.note("three"));
        s.card.gotoAndStop(3);
        s.frames(2);
        EXPECT_EQ(s.heard(), Log{});
    }},
    {"FramesOutsideTheTimelineShowItsEnds", [](Scene& s) {
        s.card.gotoAndStop(99);
        EXPECT_EQ(s.card.currentFrame(), 6);
        s.card.gotoAndStop(0);
        EXPECT_EQ(s.card.currentFrame(), 1);
    }},
    {"LaterActionReplacesTheEarlierAndTheArts", [](Scene& s) {
        s.scope.atFrame(s.card, 6, s.note("earlier"));
        s.scope.atFrame(s.card, 6, s.note("later"));
        // The first step enters frame 1 and the sixth enters 6. With the stop of the art replaced,
        // the seventh wraps round to 1.
        s.frames(7);
        EXPECT_EQ(s.heard(), Log{"later"});
        EXPECT_EQ(s.card.currentFrame(), 1);
    }},
    {"SilencedActionLeavesTheFrameWithoutAny", [](Scene& s) {
        s.scope.atFrame(s.card, 6, s.note("six"));
        // Clearing the scope doesn't bring the art's stop back, so the clip wraps here too.
        s.scope.clear();
        s.frames(7);
        EXPECT_EQ(s.heard(), Log{});
        EXPECT_EQ(s.card.currentFrame(), 1);
    }},
    {"ActionThatStopsWinsOverPlay", [](Scene& s) {
        s.scope.atFrame(s.card, 3, [&] { s.card.stop(); });
        // The action runs in the jump, and its stop must outlast the playing that the jump asked
        // for.
        s.card.gotoAndPlay(3);
        s.frames(2);
        EXPECT_EQ(s.card.currentFrame(), 3);
        s.card.play();
        s.frames(1);
        EXPECT_EQ(s.card.currentFrame(), 4);
    }},
    {"NewClipEntersFrameOneUnlessCodeTookOver", [](Scene& s) {
        const Clip taken = s.card.another();
        s.scope.atFrame(s.card, 1, s.note("untouched"));
        s.scope.atFrame(taken, 1, s.note("taken over"));
        // Calling play before the first step counts as taking over: this clip goes straight on to
        // frame 2 without running the action of frame 1.
        taken.play();
        s.frames(1);
        EXPECT_EQ(s.heard(), Log{"untouched"});
        EXPECT_EQ(s.card.currentFrame(), 1);
        EXPECT_EQ(taken.currentFrame(), 2);
    }},
    {"LateDrawingSkipsNoFrame", [](Scene& s) {
        for (int frame = 1; frame <= 5; ++frame)
            s.scope.atFrame(s.card, frame, s.note(std::to_string(frame)));
        // One advance of five frames' time, as after a late drawing, must still run all five
        // actions in order.
        s.frames(5);
        EXPECT_EQ(s.heard(), (Log{"1", "2", "3", "4", "5"}));
    }},
    {"ActionMayEmptyMoveAndDestroyItsClip", [](Scene& s) {
        Clip doomed = s.show(cardArt());
        s.scope.atFrame(doomed, 2, [&] {
            doomed.removeChildren();
            s.card.add(doomed);
            // Gives up the test's own handle while the clip's action is still running, after the
            // clip has been emptied and moved to another parent. The line after it must still run,
            // and frame 3 must never come.
            std::exchange(doomed, {}).removeFromParent();
            s.log.push_back("two");
        });
        s.scope.atFrame(doomed, 3, s.note("three"));
        s.frames(6);
        EXPECT_EQ(s.heard(), Log{"two"});
    }},
    {"HiddenByCodeStaysHiddenAndDeaf", [](Scene& s) {
        s.card.gotoAndStop(2);
        s.scope.on(s.card["badge"], Event::Click, s.note("badge"));
        s.card["badge"].hide();
        // Frames 2 and 4 lie in the same range of the badge, so the element and its hidden state
        // carry over.
        s.card.gotoAndStop(4);
        s.click(s.onBadge);
        EXPECT_FALSE(s.card["badge"].isVisible());
        EXPECT_EQ(s.heard(), Log{});
    }},
    {"RangeEnteredAnewGivesAFreshElement", [](Scene& s) {
        s.card.gotoAndStop(2);
        const Clip first = s.card["badge"], row = s.card["row"];
        s.scope.on(first, Event::Click, s.note("old badge"));
        // Frame 5 lies beyond the badge's range, so coming back builds a new one without the old
        // listener. The row spans all frames and stays the same clip.
        s.card.gotoAndStop(5);
        s.card.gotoAndStop(3);
        s.click(s.onBadge);
        EXPECT_NE(s.card["badge"], first);
        EXPECT_EQ(s.card["row"], row);
        EXPECT_EQ(s.heard(), Log{});
    }},
    {"ClickBubblesUnlessUnwiredOrStopped", [](Scene& s) {
        s.scope.on(s.card["row"], Event::Click, s.note("row"));
        s.scope.on(s.card["row.button"], Event::Click, s.note("button"));
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), (Log{"button", "row"}));

        // Stopping the event keeps it from the row, while the listener added earlier on the same
        // button is still heard.
        const Running stopper = s.scope.on(s.card["row.button"], Event::Click, [](Event& event) { event.stop(); });
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{"button"});

        stopper.stop();
        // The row loses its listener while the click is on its way up, and must not be called any
        // more.
        s.scope.on(s.card["row.button"], Event::Click, [&](Event&) { s.scope.off(s.card["row"]); });
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{"button"});
    }},
    {"ListenerAddedInADispatchWaitsForTheNext", [](Scene& s) {
        s.scope.on(s.card["row.button"], Event::Click, [&](Event& event) {
            // The row comes later in this very click's path, yet its new listener hears only the
            // next one. The button then has none left, so "row" stands alone.
            s.scope.off(event.current);
            s.scope.on(s.card["row"], Event::Click, s.note("row"));
        });
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{});
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{"row"});
    }},
    {"ParentMayBeEmptiedInAClickOnItsChild", [](Scene& s) {
        const Clip holder = s.stage.root.add(Clip::container());
        s.scope.on(s.show(plate(), holder), Event::Click, [&](Event& event) {
            // The event's target stays usable after its removal, and the second click no longer
            // finds it.
            holder.removeChildren();
            s.log.push_back(event.target.isOnStage() ? "still there" : "gone");
        });
        s.click(s.onButton);
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{"gone"});
    }},
    {"SameDefinitionGivesTwoTrees", [](Scene& s) {
        s.card.another()["row.button"].hide();
        EXPECT_TRUE(s.card["row.button"].isVisible());
    }},
    {"DestroyedOwnerIsSilent", [](Scene& s) {
        auto owner = std::make_unique<Scope>();
        owner->after(10, s.note("delay"));
        owner->tween(s.card, {.x = 500}, 100, Ease::Linear, s.note("tween"));
        owner->on(s.card, Event::Click, s.note("click"));
        owner->atFrame(s.card, 2, s.note("action"));
        // guard wraps the callback so that it may be called after its owner is gone and then does
        // nothing.
        const auto reply = owner->guard(s.note("reply"));
        owner.reset();
        reply();
        // Six frames make 150, enough for the delay of 10 and the tween of 100 to have ended, had
        // they lived.
        s.frames(6);
        s.click(s.onButton);
        EXPECT_EQ(s.heard(), Log{});
        EXPECT_EQ(s.card.x(), 0);
    }},
    {"EmptyClipOverlapsNothing", [](Scene& s) {
        const Clip empty = s.card.add(Clip::container());
        // The point lies within the row, so the answer depends on the clip having no area, not on
        // its place.
        empty.moveTo(50, 50);
        EXPECT_FALSE(empty.overlaps(s.card["row"]));
        EXPECT_FALSE(s.card["row"].overlaps(Clip()));
        EXPECT_TRUE(s.card["row"].overlaps(s.card["row.button"]));
    }},
    {"MissingElementIsLoggedOnceAndIgnoresAll", [](Scene& s) {
        // Two paths lead to the same missing element, one by a dotted name and one step by step,
        // and give one message. find() asks without logging.
        s.card["row.tick"]["mark"].gotoAndStop("on");
        s.card["row"]["tick"].hide();
        EXPECT_FALSE(s.card.find("row.extra"));
        EXPECT_THAT(s.errors.take(), testing::ElementsAre("Missing element: Card.row.tick"));
    }},
    {"LookUpFindsWhatCodeHasMoved", [](Scene& s) {
        // add() takes the button out of the row, but the name it had there still leads to it.
        const Clip button = s.stage.root.add(s.card["row.button"]);
        EXPECT_EQ(s.card["row.button"], button);
    }},
};
// clang-format on

} // namespace

TEST_P(Scene, Holds)
{
    GetParam().check(*this);
}

// The names become test names, so they must be unique and hold only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(RulesOfTheStage, Scene, testing::ValuesIn(rules),
                         [](const auto& rule) { return std::string(rule.param.name); });
