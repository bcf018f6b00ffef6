/*
 * Plays pointer and key input on a Stage and checks which clip receives it, which listeners hear
 * it and when a tap that follows a change too closely is dropped. Listeners append names to the
 * log and heard() empties it, so each expectation covers what has happened since the last call.
 * Time passes through the clock or through the pause given with a press, and replies are handed
 * over by hand, so the order of tap, change and reply is exact in every test.
 */
#include "platform/display/QuickTaps.h"
#include "platform/display/StageTest.h"

using namespace sketch;

namespace {

struct Input : StageTest {
    // Each face is a clip of its own, so a change of frame replaces what lies under the pointer.
    Clip showButton(const Clip& parent = {})
    {
        const Clip button = show(sprite({.frames = 4,
                                         .tracks = {track("", plate(), 1, 1), track("", plate(), 2, 2),
                                                    track("", plate(), 3, 3), track("", plate(), 4, 4)},
                                         .labels = {{"normal", 1}, {"over", 2}, {"down", 3}, {"disabled", 4}},
                                         .rules = {{1, {}}}}),
                                 parent);
        // The listener sits on the button, not on a face, so it outlives the faces that come and
        // go with the frames.
        scope.on(button, Event::Click, note("button"));
        return button;
    }

    // `inside` is the middle of a default plate; `outside` meets nothing unless a test puts art
    // there.
    const QPointF inside{50, 50}, outside{900, 900};
};

} // namespace

TEST_F(Input, TargetIsTheTopmostArtThatStopsThePointer)
{
    // `blocks` tells whether the prepared clip takes the pointer or lets it through to the plate
    // beneath.
    struct Case {
        const char* name;
        std::function<void(const Clip&)> prepare;
        bool blocks;
    };
    // The probe is (50, 50). The triangle ends at x + y = 90, so the point is within its bounds
    // but off its shape. The strokes are 8 wide and reach 4 to each side: the line shifted by 4
    // passes about 2.8 away and is hit, the one shifted by 8 passes about 5.7 away and isn't. The
    // corner ends at 20, well short of the probe.
    const QRectF all(0, 0, 100, 100), corner(0, 0, 20, 20);
    // Returns the prepared clip, not the rectangle just added, so that the setting under test
    // lands on the clip itself.
    const auto filled = [&](const Clip& top) { return top.add(Clip::of(rect(all))).parent(); };
    // clang-format off
    const Case cases[] = {
        {"transparent fill", [&](const Clip& top) { top.drawRect(all, Qt::transparent); }, true},
        {"within the bounds, beside the shape", [](const Clip& top) { top.drawPolygon(QPolygonF({{0, 0}, {90, 0}, {0, 90}}), Qt::red); }, false},
        {"on a stroke", [](const Clip& top) { top.drawLine({0, 4}, {100, 104}, {Qt::red, 8}); }, true},
        {"beside a stroke", [](const Clip& top) { top.drawLine({0, 8}, {100, 108}, {Qt::red, 8}); }, false},
        {"a plain text's box", [&](const Clip& top) { top.add(Clip::textField({.box = all, .text = "A"})); }, true},
        {"an empty text", [&](const Clip& top) { top.add(Clip::textField({.box = all})); }, false},
        {"ignores the pointer", [&](const Clip& top) { filled(top).setPointerEnabled(false); }, false},
        {"scaled to nothing", [&](const Clip& top) { filled(top).setScale(0); }, false},
        {"masked away", [&](const Clip& top) { filled(top).setMask(Clip::of(rect(corner))); }, false},
        {"within its mask", [&](const Clip& top) { filled(top).setMask(show(rect(all))); }, true},
        {"masked away by the art", [&](const Clip& top) {
            // Here the mask belongs to the art: the corner track masks the plate that comes after
            // it.
            movie::Track mask = track("", rect(corner));
            mask.masks = 1;
            show(sprite({.tracks = {mask, track("", plate())}}), top);
        }, false},
        {"answers for its children", [&](const Clip& top) { show(plate(), top); top.setChildrenAnswer(false); }, true},
        {"hidden hit area", [&](const Clip& top) { top.setHitArea(show(plate(), top)); top.childAt(0).hide(); }, true},
        {"outside its hit area", [&](const Clip& top) { filled(top).setHitArea(Clip::of(rect(corner))); }, false},
    };
    // clang-format on
    for (const Case& each : cases) {
        stage.root.removeChildren();
        // Both are built anew for each case, with `top` above `under`, so a case can't inherit
        // masks or scales from the one before.
        const Clip under = show(plate()), top = stage.root.add(Clip::container());
        each.prepare(top);
        EXPECT_EQ(stage.elementAt(inside), each.blocks ? top : under) << each.name;
    }
}

TEST_F(Input, ButtonFollowsThePointerAndIsClickedThoughItsFaceChanges)
{
    const Clip button = showButton();
    stage.pointerMoved(inside);
    EXPECT_EQ(button.currentLabel(), "over");
    EXPECT_TRUE(stage.showsHand());
    // The press swaps the face under the pointer, so the art that was pressed is gone by the
    // release. The click has to be judged by the button, not by the face.
    stage.pointerPressed(inside);
    EXPECT_EQ(button.currentLabel(), "down");
    stage.pointerReleased(inside);
    EXPECT_EQ(heard(), Log{"button"});
    stage.pointerLeft();
    EXPECT_EQ(button.currentLabel(), "normal");
    EXPECT_FALSE(stage.showsHand());

    // A button that code has put on "disabled" isn't moved to "over" by the pointer.
    button.gotoAndStop("disabled");
    stage.pointerMoved(inside);
    EXPECT_EQ(button.currentLabel(), "disabled");
}

TEST_F(Input, PressAndReleaseOnDifferentButtonsIsNoClick)
{
    // The row listens too, since a press on one child and a release on another might otherwise
    // pass for a click on their common parent.
    const Clip row = stage.root.add(Clip::container());
    scope.on(row, Event::Click, note("row"));
    showButton(row);
    showButton(row).setX(100);
    for (const QPointF end : {QPointF(150, 50), outside}) {
        stage.pointerPressed(inside);
        stage.pointerReleased(end);
    }
    // A release without a press before it must do nothing either.
    stage.pointerReleased(inside);
    EXPECT_EQ(heard(), Log{});
}

TEST_F(Input, AHurriedSecondTapCountsOnlyIfTheFirstHasChangedNothingThere)
{
    // Holds the reply still awaited; calling it with a function delivers it.
    Stage::Reply reply;
    const auto ask = [&](const Clip&) { reply = stage.expectReply(); };
    const auto close = [](const Clip& button) { button.hide(); };
    struct Case {
        const char* name;
        std::function<void(const Clip& button)> firstTap;
        bool counts;
        int pause = 150;
        // The default second tap lands 5 units from the first, as a hand would. The case that goes
        // elsewhere uses (54, 115), below the 100-high button but still on the 150-high plate
        // beneath.
        QPointF second = {54, 47};
        bool isQuick = false;
    };
    const Case cases[] = {
        {"steps", [](const Clip&) {}, true},
        {"closes a box", close, false},
        {"closes a box, and the hand looks", close, true, 500},
        {"closes a box, and the hand goes elsewhere", close, true, 150, {54, 115}},
        {"opens a box", [this](const Clip&) { scope.on(show(plate()), Event::Click, note("second")); }, false},
        {"is listened to anew",
         [this](const Clip& button) {
             scope.off(button);
             scope.on(button, Event::Click, note("second"));
         },
         false},
        {"shows something else in its slot", [](const Clip& button) { standFor(button.parent(), "the next"); }, false},
        {"gets a reply", ask, false},
        {"turns a page, with a reply", ask, true, 150, {54, 47}, true},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        reply = stage.expectReply(); // of a poll, which is nobody's tap
        stage.root.removeChildren();
        // Lies under the button, so that a second tap has something to hit once the button is
        // hidden.
        scope.on(show(plate({0, 0, 100, 150})), Event::Click, note("second"));
        const Clip button = show(plate());
        if (each.isQuick)
            takeQuickTaps(button);
        int taps = 0;
        // The first tap runs the case and later ones log "second", the same word the plate beneath
        // uses. The log thus tells whether the second tap counted, whoever received it.
        scope.on(button, Event::Click, [&](Event&) { taps++ == 0 ? each.firstTap(button) : log.push_back("second"); });

        click(inside);
        // The reply arrives between the taps and changes nothing by itself; in the cases that
        // asked for it within the tap, its arrival is enough to hold up the second.
        reply([] {});
        // A press that counts takes the focus from this input, so a dropped one must leave it:
        // dropping covers the whole press, not only its click.
        const Clip input = stage.root.add(Clip::textField({.input = true}));
        input.focus();
        stage.pointerPressed(each.second, each.pause);
        EXPECT_EQ(stage.isPointerDown(), each.counts);
        EXPECT_EQ(stage.focus() == input, !each.counts);
        stage.pointerReleased(each.second);
        EXPECT_EQ(heard(), each.counts ? Log{"second"} : Log{});
    }
}

TEST_F(Input, AnImpatientHandIsHeardAgainAfterAMoment)
{
    // Each click that gets through asks for a reply and has it at once, which starts the wait
    // again.
    scope.on(showButton(), Event::Click, [this](Event&) { stage.expectReply()([] {}); });
    for (int tap = 0; tap < 5; ++tap) {
        stage.pointerPressed(inside, 150);
        stage.pointerReleased(inside);
    }
    // A pause of 150 is too short after a reply, yet one more of the five taps gets through:
    // dropped taps mustn't prolong the wait, or a steady tapper would never be heard.
    EXPECT_EQ(heard(), (Log{"button", "button"}));
}

TEST_F(Input, WhatComesUnderAHandThatHasDraggedOrMetNothingIsMeant)
{
    // Puts a new clip under the hand and taps it at once, which would be too soon if the previous
    // tap had hit something and changed it.
    const auto tapOnNewcomer = [this](QPointF point) {
        scope.on(show(plate(QRectF(point, QSizeF(9, 9)))), Event::Click, note("newcomer"));
        stage.pointerPressed(point, 150);
        stage.pointerReleased(point);
    };
    showButton();
    // A drag: pressed on the button, released far from it, so no click came of it.
    stage.pointerPressed(inside);
    stage.pointerReleased(outside);
    tapOnNewcomer(inside);
    EXPECT_EQ(heard(), Log{"newcomer"});

    click(outside);
    tapOnNewcomer(outside);
    EXPECT_EQ(heard(), Log{"newcomer"});
}

TEST_F(Input, AKnobCanBeNudgedTwiceInAHurry)
{
    const Clip knob = show(plate({0, 0, 20, 20}));
    scope.on(knob, Event::Press, [knob](Event&) { knob.startDrag(); });
    // The first drag takes the knob from 0 to 30, where it spans 30 to 50, so the second press at
    // 40 still hits it and 30 more makes 60. Had the press been dropped because the knob moved
    // under the hand, x would stay at 30.
    for (const double x : {10, 40}) {
        stage.pointerPressed({x, 10}, 300);
        stage.pointerMoved({x + 30, 10});
        stage.pointerReleased({x + 30, 10});
        knob.stopDrag();
    }
    EXPECT_EQ(knob.x(), 60);
}

TEST_F(Input, AQuickHandMissesNothingBesideWhatItHasJustHit)
{
    const auto target = [&](const Clip& clip, const std::string& name) {
        takeQuickTaps(clip);
        scope.on(clip, Event::Click, [=, this](Event&) {
            clip.hide();
            log.push_back(name);
        });
    };
    target(show(plate()), "near");
    target(show(plate({100, 0, 100, 100})), "next");
    // The taps are 20 apart, on either side of the border at x = 100. The first hides its own
    // target, which mustn't cost the neighbour its tap.
    click({90, 50});
    stage.pointerPressed({110, 50}, 100);
    stage.pointerReleased({110, 50});
    EXPECT_EQ(heard(), (Log{"near", "next"}));
}

TEST_F(Input, AReplyHoldsUpNoHandThatIsElsewhereByNow)
{
    Stage::Reply reply;
    // Asked for on the press, so the reply belongs to the tap at `inside`. By the time it comes
    // the hand has tapped elsewhere, and the quick tap there still counts.
    scope.on(showButton(), Event::Press, [&](Event&) { reply = stage.expectReply(); });
    scope.on(show(plate(QRectF(outside, QSizeF(9, 9)))), Event::Click, note("elsewhere"));
    click(inside);
    click(outside);
    reply([] {});
    stage.pointerPressed(outside, 100);
    stage.pointerReleased(outside);
    EXPECT_EQ(heard(), (Log{"button", "elsewhere", "elsewhere"}));
}

TEST_F(Input, ATapThatWasOnItsWayWhenAPlaceChangedByItselfDoesntCount)
{
    const Clip slot = stage.root.add(Clip::container()), button = showButton(slot);
    int price = 0;
    // Tells the stage that the slot now stands for something new, though its art stays the same.
    const auto raise = [&] { standFor(slot, ++price); };
    std::vector<Stage::Reply> replies;
    // Empties the log first, then returns how many of the taps were heard.
    const auto taps = [&](int count) {
        heard();
        for (int tap = 0; tap < count; ++tap)
            click(inside);
        return heard().size();
    };
    raise();
    EXPECT_EQ(taps(1), 1u) << "what is there for the first time has changed nothing";
    raise();
    EXPECT_EQ(taps(2), 0u);
    clock.advance(800);
    EXPECT_EQ(taps(1), 1u) << "the player has had time to see it";

    // The press comes before the change and the release long after it. The wait alone doesn't save
    // the click, because the button was already held when its meaning changed.
    stage.pointerPressed(inside);
    raise();
    clock.advance(800);
    stage.pointerReleased(inside);
    EXPECT_EQ(heard(), Log{}) << "a button that was held meanwhile";

    // From here on each press changes the slot itself and asks for a reply.
    scope.on(button, Event::Press, [&](Event&) {
        raise();
        replies.push_back(stage.expectReply());
    });
    EXPECT_EQ(taps(2), 2u) << "the player has changed it";
    // This reply was asked for in a press, so the change it brings is the player's doing. The one
    // below is asked for outside any input, and its change holds up the next tap.
    replies.back()(raise);
    EXPECT_EQ(taps(1), 1u) << "the player has asked for it";
    stage.expectReply()(raise);
    EXPECT_EQ(taps(1), 0u) << "the game has asked for it";
}

TEST_F(Input, RollIgnoresMovesBetweenChildrenAndOverDoesNot)
{
    const Clip row = stage.root.add(Clip::container());
    show(plate(), row);
    show(plate(), row).setX(100);
    scope.on(row, Event::Over, note("over"));
    scope.on(row, Event::Out, note("out"));
    scope.on(row, Event::RollOver, note("roll over"));
    scope.on(row, Event::RollOut, note("roll out"));
    // Traced: the first point gives roll over and over, the second stays on the same plate and
    // gives nothing, the third crosses to the other plate with out and over, and the last leaves
    // with out and roll out.
    for (const QPointF point : {inside, QPointF(60, 50), QPointF(150, 50), outside})
        stage.pointerMoved(point);
    EXPECT_EQ(heard(), (Log{"roll over", "over", "out", "over", "out", "roll out"}));
}

TEST_F(Input, RestingPointerMeetsWhatComesAndGoes)
{
    const Clip slot = stage.root.add(Clip::container());
    scope.on(slot, Event::Over, note("over"));
    scope.on(slot, Event::Out, note("out"));
    stage.pointerMoved(inside);
    // The pointer doesn't move again: the stage has to look anew under it as frames pass, and
    // report a change just once.
    show(plate(), slot);
    frames(3);
    EXPECT_EQ(heard(), Log{"over"});
    slot.removeChildren();
    frames(3);
    EXPECT_EQ(heard(), Log{"out"});
}

TEST_F(Input, DragKeepsItsGripAndItsLimits)
{
    const Clip slider = stage.root.add(Clip::container()), knob = show(plate(), slider);
    // The grip is taken at (50, 50) and the slider is scaled by 2, so moving 60 on the stage
    // shifts the knob by 30. The limits have no height, which pins y to 0, and they hold in the
    // slider's coordinates, so the far move ends at 100.
    slider.setScale(2);
    stage.pointerPressed(inside);
    knob.startDrag(QRectF(0, 0, 100, 0));
    stage.pointerMoved({110, 300});
    EXPECT_EQ(knob.position(), QPointF(30, 0));
    stage.pointerMoved(outside);
    knob.stopDrag();
    stage.pointerMoved(inside);
    EXPECT_EQ(knob.position(), QPointF(100, 0));
}

TEST_F(Input, KeysGoToThePressedInputWhileItIsShown)
{
    const Clip form = stage.root.add(Clip::container());
    const Clip field = form.add(Clip::textField({.box = {0, 0, 200, 100}, .input = true}));
    scope.on(form, Event::FocusOut, note("focus out"));
    // Listens at the root, which keys reach by bubbling from the field, or directly when no input
    // has the focus.
    scope.on(stage.root, Event::KeyDown,
             [&](Event& event) { log.push_back(event.target == field ? "field" : "stage"); });
    click(inside);
    stage.keyPressed(Qt::Key_A, "a");
    form.hide();
    stage.keyPressed(Qt::Key_B, "b");
    // The focus out comes after the second key: hiding the form doesn't report the loss at once,
    // yet the hidden field no longer gets the key.
    EXPECT_EQ(heard(), (Log{"field", "stage", "focus out"}));
    EXPECT_EQ(field.text(), "a");

    form.show();
    field.focus();
    click(outside);
    EXPECT_FALSE(stage.focus());
}
