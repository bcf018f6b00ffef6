/*
 * Brings window input and the Clock's frames to the tree of elements under the root. Each input
 * runs as one event of the Clock, counts as the player's doing and ends by catching up; a frame
 * steps the timelines and then catches up too. Catching up takes the focus from what is out of
 * reach and lets the pointer look again if the tree has changed. A thread-local pointer leads to
 * the one Stage of a thread.
 */
#include "platform/display/Stage.h"

#include "platform/display/Complaints.h"
#include "platform/display/HitTest.h"
#include "platform/display/Pointer.h"
#include "platform/display/Timelines.h"
#include "platform/time/Clock.h"

#include <QScopedValueRollback>

namespace {

thread_local Stage* living = nullptr;

bool bubbles(Event::Type type)
{
    constexpr std::array staying{Event::RollOver, Event::RollOut, Event::AddedToStage, Event::RemovedFromStage};
    return std::ranges::find(staying, type) == staying.end();
}

const ClipOwner* nearestOwner(Clip element)
{
    while (element && !element.owner())
        element = element.parent();
    return element.owner().get();
}

// Whatever keeps the pointer from an element keeps the keys from it too, unless it is a part of the same screen.
bool isWithinReach(const Stage& stage, const Clip& element)
{
    if (!element.isShown())
        return false;
    // The centre stands for the whole element: if something of another owner lies over it, the
    // element is out of reach even where its edges still show. The root is the answer when nothing
    // is hit there, so it counts as no cover.
    const Clip uppermost = stage.elementAt(element.boundsIn(stage.root).center());
    return uppermost == stage.root || nearestOwner(uppermost) == nearestOwner(element);
}

} // namespace

Stage::Stage()
    : root(Clip::container()), timelines(std::make_unique<display::Timelines>()),
      hand(std::make_unique<display::Pointer>(*this))
{
    if (living)
        qFatal("There is a Stage already");
    living = this;
    root.element()->isStageRoot = true;
    display::forgetComplaints();
    Clock::instance().stepTimelines = [this] {
        timelines->step();
        catchUp();
    };
}

// Listeners hear nothing of the end: what they would act on may be gone already.
Stage::~Stage()
{
    root.element()->isStageRoot = false;
    root.removeChildren();
    Clock::instance().finishEvent();
    // The function holds the address of this Stage, so the Clock must let go of it before the
    // Stage is gone.
    Clock::instance().stepTimelines = nullptr;
    // This comes last because current() is fatal without it, and what finishEvent() runs may still
    // ask for the Stage.
    living = nullptr;
}

bool Stage::exists()
{
    return living != nullptr;
}

Stage& Stage::current()
{
    if (!living)
        qFatal("There is no Stage");
    return *living;
}

QPointF Stage::pointer() const
{
    return hand->position();
}

bool Stage::isPointerDown() const
{
    return hand->isDown();
}

void Stage::cancelClick()
{
    hand->cancelClick();
}

Stage::Reply Stage::expectReply()
{
    // Whose doing it is gets noted when the question is asked, since by the time the reply comes
    // the input is long over. The noted value holds only while `hear` runs, then the former one
    // returns.
    return [this, isPlayers = playersDoing, hasCome = hand->expectReply()](const std::function<void()>& hear) {
        const QScopedValueRollback doing(playersDoing, isPlayers);
        hasCome();
        hear();
    };
}

void Stage::runByItself(const std::function<void()>& act)
{
    const QScopedValueRollback doing(playersDoing, false);
    act();
}

Clip Stage::elementAt(QPointF point) const
{
    Element* target = display::targetAt(*root.element(), point);
    return target ? Clip(target->shared_from_this()) : root;
}

std::shared_ptr<void> Stage::hidePointer()
{
    // All holders share one token, whose value means nothing. The pointer stays hidden until the
    // last of them lets go, and the next call then makes a new token.
    auto hider = pointerHider.lock();
    if (!hider)
        pointerHider = hider = std::make_shared<char>();
    return hider;
}

bool Stage::showsHand() const
{
    return hand->showsHand();
}

Clip Stage::focus() const
{
    return Clip(focused.lock());
}

void Stage::setFocus(const Clip& element)
{
    const Clip former = focus(), next = element;
    if (former == next)
        return;
    // The new focus is in place before anyone hears of the change, so a listener to FocusOut that
    // asks for the focus already gets the new one.
    focused = next ? next.element()->weak_from_this() : std::weak_ptr<Element>();
    dispatch({.type = Event::FocusOut, .target = former});
    if (focus() == next) // a listener may have passed it on
        dispatch({.type = Event::FocusIn, .target = next});
}

void Stage::pointerMoved(QPointF point)
{
    input([&] { hand->move(point); });
}

void Stage::pointerPressed(QPointF point, qint64 pause)
{
    input([&] { hand->press(point, pause); });
}

void Stage::pointerReleased(QPointF point)
{
    input([&] { hand->release(point); });
}

void Stage::pointerLeft()
{
    input([&] { hand->leave(); });
}

void Stage::wheelTurned(QPointF point, double notches)
{
    input([&] { hand->turnWheel(point, notches); });
}

void Stage::keyPressed(int key, const QString& text, Qt::KeyboardModifiers modifiers)
{
    input([&] {
        dispatch({.type = Event::KeyDown, .target = keyTarget(), .key = key, .modifiers = modifiers, .text = text});
    });
}

void Stage::keyReleased(int key)
{
    input([&] { dispatch({.type = Event::KeyUp, .target = keyTarget(), .key = key}); });
}

void Stage::dispatch(Event event)
{
    display::Elements route = display::lineage(event.target.element());
    if (!route.empty() && !bubbles(event.type))
        route.resize(1);
    display::deliver(std::move(event), route);
}

void Stage::input(const std::function<void()>& handle)
{
    Clock::instance().runEvent([&] {
        // Catching up lies within this scope, so a loss of focus that an input causes is the
        // player's doing as well.
        const QScopedValueRollback doing(playersDoing, true);
        handle();
        catchUp();
    });
}

// What is hidden or covered loses the focus, and a resting pointer meets what has come under it.
void Stage::catchUp()
{
    if (!isWithinReach(*this, focus()))
        setFocus({});
    if (display::treeChanged)
        hand->lookAgain();
}

Clip Stage::keyTarget()
{
    const Clip target = focus();
    return isWithinReach(*this, target) ? target : root;
}
