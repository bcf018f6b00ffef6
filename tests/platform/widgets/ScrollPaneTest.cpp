/*
 * Drags, flicks, wheels and pages a scroll pane and checks its position, its bars and whether the
 * list beneath hears a click. The list is 1000 longer than the view, so positions run from 0 to
 * 1000. A press may turn out to be a click, a drag or the halt of a glide, and the list hears just
 * the first.
 */
#include "platform/widgets/ScrollPane.h"
#include "platform/display/StageTest.h"

using namespace sketch;

namespace {

// A view of 200 by 300 onto a list that is 1300 long.
struct Scrolling : StageTest {
    Scrolling()
    {
        stage.root.add(pane.clip);
        scope.on(list, Event::Click, note("list"));
        pane.update();
    }

    // Upwards, by 20 pixels in each 10 milliseconds.
    void dragUp(int steps, int rest)
    {
        QPointF point(50, 250);
        stage.pointerPressed(point);
        for (int step = 0; step < steps; ++step) {
            clock.advance(10);
            stage.pointerMoved(point -= QPointF(0, 20));
        }
        // A rest of 200 before the release lets the speed die, so the pane stays put; without a
        // rest it glides on.
        clock.advance(rest);
        stage.pointerReleased(point);
    }

    const Clip bar =
        Clip::of(sprite({.tracks = {track("track", plate({0, 0, 20, 100})), track("thumb", plate({0, 0, 20, 50}))}}));
    ScrollPane pane{{200, 300}, bar};
    const Clip list = show(plate({0, 0, 180, 1300}), pane.content);
};

} // namespace

TEST_F(Scrolling, DragScrollsAndIsNoClickButASlipIs)
{
    dragUp(5, 200);
    frames(40);
    EXPECT_EQ(pane.position(), QPointF(0, 100));
    EXPECT_EQ(heard(), Log{});

    stage.pointerPressed({50, 50});
    stage.pointerMoved({54, 45});
    stage.pointerReleased({54, 45});
    EXPECT_EQ(pane.position(), QPointF(0, 100));
    EXPECT_EQ(heard(), Log{"list"});
}

TEST_F(Scrolling, FlickGlidesOnUntilAPressHaltsIt)
{
    dragUp(5, 0);
    frames(4);
    const double halted = pane.position().y();
    EXPECT_GT(halted, 200);
    click({50, 50});
    frames(40);
    EXPECT_EQ(pane.position().y(), halted);
    EXPECT_EQ(heard(), Log{});
}

TEST_F(Scrolling, GlideThatMetTheEndSwallowsNoClick)
{
    // The drag takes it from 880 to 980 and the glide soon meets the end at 1000. With nothing
    // left to halt, the next press is an ordinary click.
    pane.scrollTo({0, 880});
    dragUp(5, 0);
    frames(2);
    click({50, 50});
    EXPECT_EQ(pane.position(), QPointF(0, 1000));
    EXPECT_EQ(heard(), Log{"list"});
}

TEST_F(Scrolling, BarAndWheelMoveContentAndThumb)
{
    pane.scrolled = note("scrolled");
    stage.pointerPressed({190, 10});
    // The thumb of 50 has 250 to travel in a height of 300, so 125 is half the way and half of
    // 1000. Leaving the bar sideways doesn't end the drag.
    stage.pointerMoved({500, 135});
    stage.pointerReleased({500, 135});
    stage.pointerMoved({190, 290});
    EXPECT_EQ(pane.position().y(), 500);
    stage.wheelTurned({50, 50}, -99);
    // Already at the end, so nothing moves and scrolled isn't called a third time.
    stage.wheelTurned({50, 50}, -1);
    EXPECT_EQ(bar["thumb"].boundsIn(pane.clip), QRectF(180, 250, 20, 50));
    EXPECT_EQ(heard(), (Log{"scrolled", "scrolled"}));
}

TEST_F(Scrolling, ChangedContentMovesRangeAndBars)
{
    EXPECT_EQ(stage.elementAt({50, 400}), stage.root);
    pane.scrollTo({0, 900});
    list.setHeight(200);
    list.setWidth(500);
    pane.update();
    EXPECT_EQ(pane.position(), QPointF(0, 0));
    EXPECT_FALSE(bar.isVisible());
    // The list is now 500 wide in a view of 200, and a click near the right end of the lower bar
    // goes to the end, 300.
    click({195, 290});
    EXPECT_NEAR(pane.position().x(), 300, 1e-6);
    pane.setDirections(Qt::Vertical);
    EXPECT_EQ(pane.position(), QPointF(0, 0));
}
