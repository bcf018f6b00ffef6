/*
 * Checks clips as nodes of a tree: how scale, angle and size are read back from their matrix, how
 * bounds pass between spaces, and which events and lifetimes follow from adding and removing. Clip
 * is a handle that keeps its element alive, so the lifetime tests hold weak pointers and let go of
 * their handles before they look. Expected points and sizes are exact wherever the arithmetic
 * allows it.
 */
#include "platform/display/Element.h"
#include "platform/display/StageTest.h"

using namespace sketch;

namespace {

using Tree = StageTest;

// An owner with a clip of its own. Taking the clip from its parent is all that destroy() does; the
// release of the owner follows from that.
struct Owner : ClipOwner {
    Owner() : clip(Clip::of(plate())) {}
    void destroy() override { clip.removeFromParent(); }

    static std::weak_ptr<Owner> open(const Clip& parent)
    {
        const auto owner = std::make_shared<Owner>();
        // This cannot move into the constructor, as no shared pointer to the owner exists until
        // make_shared returns.
        owner->clip.setOwner(owner);
        parent.add(owner->clip);
        // Returned as a weak pointer: the local strong one ends here, so from now on only the tie
        // between clip and owner keeps the owner alive.
        return owner;
    }

    Clip clip;
    // Declared after clip and therefore destroyed before it.
    Scope scope;
};

} // namespace

TEST_F(Tree, MirroringAndAngleSurviveAScaleOfNothing)
{
    const Clip clip = show(plate());
    clip.setScaleX(-2);
    clip.setRotation(450);
    // A scale of 0 makes the determinant 0, so the matrix alone can no longer tell that the clip
    // is mirrored. The sign has to outlast it.
    clip.setScaleY(0);
    clip.setScaleY(1);
    EXPECT_EQ(clip.scaleX(), -2);
    EXPECT_EQ(clip.rotation(), 90);
    // Scaling takes (10, 5) to (-20, 5), and the quarter turn takes (x, y) to (-y, x), which gives
    // (-5, -20).
    EXPECT_EQ(clip.toStage({10, 5}), QPointF(-5, -20));
}

TEST_F(Tree, MirroredArtReadsAsANegativeScale)
{
    const Clip clip = show(plate());
    clip.setMatrix(QTransform::fromScale(-3, 2));
    // The same matrix could be read as scales 3 and -2 with a half turn. The reading kept here
    // puts the sign on scaleX and leaves the angle at 0.
    EXPECT_EQ(std::tuple(clip.scaleX(), clip.scaleY(), clip.rotation()), std::tuple(-3.0, 2.0, 0.0));
}

TEST_F(Tree, WidthAndHeightScaleToTheMeasure)
{
    const Clip bar = show(plate({0, 0, 200, 20}));
    bar.setScaleX(-1);
    bar.setWidth(0);
    bar.setWidth(50);
    // 50 of 200 is a quarter, and the sign has survived the width of 0.
    EXPECT_EQ(bar.scaleX(), -0.25);
    bar.setRotation(90);
    // After the quarter turn the bar's length runs downwards, so the height is reached through
    // scaleX, 400 / 200 = 2, and the width stays 20.
    bar.setHeight(400);
    EXPECT_NEAR(bar.height(), 400, 1e-6);
    EXPECT_NEAR(bar.width(), 20, 1e-6);

    const Clip empty = Clip::container();
    empty.setWidth(50);
    empty.setX(std::nan(""));
    EXPECT_TRUE(empty.matrix().isIdentity());

    const Clip text = Clip::textField({.box = {0, 0, 100, 40}});
    text.setWidth(300);
    EXPECT_EQ(std::pair(text.width(), text.scaleX()), std::pair(300.0, 1.0));
}

TEST_F(Tree, BoundsAreMeasuredInAnySpace)
{
    const Clip panel = stage.root.add(Clip::container()), other = show(plate());
    panel.moveTo(100, 0);
    panel.setScale(2);
    other.moveTo(0, 50);
    show(plate({10, 10, 20, 20}), panel).hide();
    panel.add(Clip::container()).moveTo(500, 500);
    // The hidden plate counts and the empty container does not. On the stage the plate starts at
    // 100 + 2 * 10 = 120 and 2 * 10 = 20; "other" lies 50 lower, hence -30.
    EXPECT_EQ(panel.boundsIn(other), QRectF(120, -30, 40, 40));
    panel.setScale(0);
    // A scale of 0 has no inverse, so a clip's bounds in its own space must not take the way over
    // the stage and back.
    EXPECT_EQ(panel.boundsIn(panel), QRectF(10, 10, 20, 20));
}

TEST_F(Tree, ImpossibleRequestsAreLoggedAndChangeNothing)
{
    const Clip outer = show(plate()), inner = show(plate(), outer), shape = show(rect({0, 0, 1, 1}));
    inner.add(outer);
    shape.add(inner);
    shape.gotoAndStop(2);
    EXPECT_EQ(errors.take().size(), 3);
    EXPECT_EQ(inner.parent(), outer);
    EXPECT_EQ(outer.parent(), stage.root);
}

TEST_F(Tree, AllWithinHearOfComingAndGoingButNotOfMoves)
{
    const Clip panel = Clip::container(), inner = show(plate(), panel);
    scope.on(inner, Event::AddedToStage, note("added"));
    scope.on(inner, Event::RemovedFromStage, note("removed"));
    stage.root.add(panel);
    // The panel goes from one parent on the stage to another, so "inner" hears nothing until the
    // next line takes it off the stage.
    show(plate()).add(panel);
    Clip::container().add(panel);
    EXPECT_EQ(heard(), (Log{"added", "removed"}));
}

TEST_F(Tree, OwnerLivesWhileItsClipHasAParentAndToTheEndOfTheEvent)
{
    const auto screen = Owner::open(stage.root);
    const auto popup = Owner::open(screen.lock()->clip);
    frames(1);
    // The strong pointer from lock() is gone after this line, so the test itself does not keep the
    // owner alive.
    Owner* owner = screen.lock().get();
    ASSERT_TRUE(owner);
    owner->scope.on(owner->clip, Event::Click, [&, owner](Event&) {
        // The owner's scope belongs to the callback now running, so the owner may go only once the
        // event is over.
        owner->destroy();
        log.push_back(screen.expired() ? "freed" : "alive");
    });
    click({50, 50});
    EXPECT_EQ(heard(), Log{"alive"});
    EXPECT_TRUE(screen.expired());
    EXPECT_TRUE(popup.expired());
}

TEST_F(Tree, ScopeHoldsNoElementAndForgetsTheCallbacksOfTheDead)
{
    const auto token = std::make_shared<int>();
    Clip clip = show(plate());
    const auto element = clip.element()->weak_from_this();
    scope.on(clip, Event::Click, [token](Event&) {});
    scope.atFrame(clip, 1, [token] {});
    scope.tween(clip, {.alpha = 0}, 50, Ease::Linear, note("done"));
    stage.pointerPressed({50, 50});
    // The exchange empties the local handle first. The temporary is then the last one and ends
    // with this statement, while a press on the clip and a tween are still pending.
    std::exchange(clip, {}).removeFromParent();
    EXPECT_TRUE(element.expired());
    EXPECT_EQ(token.use_count(), 1);
    frames(2);
    // The tween's end is still reported after its 50 ms, although the clip it moved is gone.
    EXPECT_EQ(heard(), Log{"done"});
}

TEST_F(Tree, TweenMovesOnlyWhatThePoseNames)
{
    const Clip clip = show(plate());
    clip.moveTo(100, 7);
    scope.tween(clip, {.x = 200, .rotation = 360}, 100);
    clip.setY(9);
    frames(1);
    // One frame is 25 of the 100 ms, a quarter of the way: x from 100 to 125 and the angle to 90
    // of 360. The pose names no y, so the 9 set meanwhile stays.
    EXPECT_EQ(std::tuple(clip.x(), clip.y(), clip.rotation()), std::tuple(125.0, 9.0, 90.0));
}
