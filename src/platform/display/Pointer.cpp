/*
 * Every accepted input passes through arriveAt, which stores the point, pulls a dragged clip along
 * and compares the lineage now under the point with the remembered one. The difference goes out as
 * Out, RollOut, RollOver and Over before the input's own event is sent. A press also remembers its
 * lineage and its button, against which the release is matched to decide on a click. What is
 * remembered between inputs is weak, so elements may die meanwhile.
 */
#include "platform/display/Pointer.h"

#include "platform/display/Faces.h"
#include "platform/display/HitTest.h"
#include "platform/display/QuickTaps.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QScopedValueRollback>

namespace display {

namespace {

Elements survivors(const std::vector<std::weak_ptr<Element>>& trail)
{
    Elements alive;
    for (const auto& entry : trail) {
        if (auto element = entry.lock())
            alive.push_back(std::move(element));
    }
    return alive;
}

bool isAmong(const std::shared_ptr<Element>& element, const Elements& elements)
{
    return std::ranges::find(elements, element) != elements.end();
}

bool isButton(const std::shared_ptr<Element>& element)
{
    return listens(*element, Event::Click);
}

std::shared_ptr<Element> innermostButton(const Elements& line)
{
    const auto found = std::ranges::find_if(line, isButton);
    return found == line.end() ? nullptr : *found;
}

// In this order, each stands in for the next if the art lacks that one.
enum Face { Normal, Over, Down };
const std::array<QString, 3> faceLabels{"normal", "over", "down"};

void showFace(const Clip& button, Face face)
{
    if (facesOf(button) == Faces::None)
        return;
    if (facesOf(button) == Faces::Numbered && !button.hasLabel(faceLabels[Normal])) {
        // Over and Down share frame 2. A button that stands at frame 3 or later is left there.
        if (button.totalFrames() > 1 && button.currentFrame() <= 2)
            button.gotoAndStop(face == Normal ? 1 : 2);
        return;
    }
    const auto standsOn = [&](const QString& label) {
        return button.labelFrames(label).start == button.currentFrame();
    };
    if (std::ranges::none_of(faceLabels, standsOn))
        return;
    // With only "normal" and "over" in the art, a Down starts at 2, finds no label, and shows
    // "over" at 1.
    for (int shown = face; shown >= Normal; --shown) {
        if (button.hasLabel(faceLabels[size_t(shown)])) {
            button.gotoAndStop(faceLabels[size_t(shown)]);
            return;
        }
    }
}

} // namespace

// A listener on the root hears every click, which makes no button of the whole stage.
bool Pointer::showsHand() const
{
    const Elements line = survivors(hovered);
    if (line.empty())
        return false;
    if (isLinkAt(*line.front(), point))
        return true;
    const auto button = innermostButton(line);
    return button && !button->isStageRoot && !line.front()->takesFocus();
}

void Pointer::move(QPointF to)
{
    arriveAt(to);
    send(Event::Move, survivors(hovered));
}

// A press gives the focus to a text that takes it, and otherwise takes it away.
void Pointer::press(QPointF at, qint64 pause)
{
    constexpr qint64 timeToSee = 700; // milliseconds
    const qint64 now = Clock::instance().now();
    // A refused press returns before it sets down, so the release after it does nothing either. A
    // place that changed at 1000 refuses a press at 1700 and takes one at 1701.
    if (!lastTap.accept(at, pause) || now - lastChangeAt(stage.elementAt(at)) <= timeToSee)
        return;
    pressedAt = now;
    const QScopedValueRollback tapping(isTapping, true);
    arriveAt(at);
    // Looked up only after arriveAt, whose listeners may have changed the tree.
    const Elements line = lineage(stage.elementAt(at).element());
    down = true;
    pressed.assign(line.begin(), line.end());
    pressedButton = innermostButton(line);
    stage.setFocus(line.front()->takesFocus() ? Clip(line.front()) : Clip());
    showButtonFaces();
    send(Event::Press, line);
}

void Pointer::release(QPointF at)
{
    if (!down)
        return;
    // Let go 60 pixels or more from the press, it was no tap, and the next press isn't measured
    // against it.
    if (!lastTap.isNear(at))
        lastTap.forget();
    const QScopedValueRollback tapping(isTapping, true);
    arriveAt(at);
    const Elements line = lineage(stage.elementAt(at).element());
    down = false;
    showButtonFaces();
    send(Event::Release, line);
    // Worked out after the Release listeners have run, so that a cancelClick() or a noted change
    // by one of them still prevents the click.
    const Elements route = clickRoute(line);
    pressed.clear();
    send(Event::Click, route);
}

void Pointer::cancelClick()
{
    // Without this trail clickRoute finds nothing in common and answers an empty route. The button
    // still counts as down, so the Release itself is sent.
    pressed.clear();
    lastTap.forget();
}

std::function<void()> Pointer::expectReply() const
{
    // Outside a press or release no tap has asked for anything, so the reply mustn't make the next
    // tap count as blind.
    return isTapping ? lastTap.expectReply() : [] {};
}

void Pointer::leave()
{
    present = false;
    lookAgain();
}

void Pointer::turnWheel(QPointF at, double notches)
{
    arriveAt(at);
    deliver({.type = Event::Wheel, .stagePoint = point, .wheel = notches}, survivors(hovered));
}

// Out takes the route by which Over came, so that a clip hears it even if the child under the pointer is gone.
void Pointer::lookAgain()
{
    // Cleared first, so that a change made by the listeners below sets it again.
    treeChanged = false;
    const Elements now = present ? lineage(stage.elementAt(point).element()) : Elements();
    const Elements before = survivors(hovered);
    // The sizes tell of elements that have died. If the trail was a child and its button and the
    // child is gone, the survivors may equal the new lineage although the target has changed.
    const bool targetChanged = before.size() != hovered.size() || before != now;
    // Stored before any event goes out, so that a listener which leads back here compares with the
    // new state and doesn't send the same events twice.
    hovered.assign(now.begin(), now.end());
    showButtonFaces();
    if (!targetChanged)
        return;

    send(Event::Out, before);
    for (const auto& left : before) {
        if (!isAmong(left, now))
            send(Event::RollOut, {left});
    }
    // Entering runs from the outermost inwards, leaving from the innermost outwards.
    for (auto entered = now.rbegin(); entered != now.rend(); ++entered) {
        if (!isAmong(*entered, before))
            send(Event::RollOver, {*entered});
    }
    send(Event::Over, now);
}

void Pointer::startDrag(const Clip& clip, std::optional<QRectF> limits)
{
    lastTap.forget();
    const QPointF inParent = clip.parent() ? clip.parent().fromStage(point) : point;
    // The grip keeps the clip from jumping to the pointer: at x 100 with the pointer at 110 it is
    // -10, so a pointer at 150 puts the clip at 140.
    drag = {clip.element()->weak_from_this(), clip.position() - inParent, limits};
}

void Pointer::stopDrag(const Clip& clip)
{
    if (drag.element.lock().get() == clip.element())
        drag = {};
}

void Pointer::arriveAt(QPointF to)
{
    point = to;
    present = true;
    // Before the look, since the moved clip may change what lies under the point.
    pullDragged();
    lookAgain();
}

void Pointer::send(Event::Type type, const Elements& route) const
{
    deliver({.type = type, .stagePoint = point}, route);
}

// Press and release make a click if they fall on the same button, whose face may have changed between them. Its target
// is the innermost element that was under both.
Elements Pointer::clickRoute(const Elements& released) const
{
    const Elements atPress = survivors(pressed);
    const auto shared = std::ranges::find_first_of(released, atPress);
    // A change noted at the shared element or around it since the press voids the click.
    if (shared == released.end() || !Clip(*shared).isShown() || lastChangeAt(Clip(*shared)) >= pressedAt)
        return {};
    // The trail can't be empty here, as an element of it has just been found. Pressed on a
    // button's label and released on its icon, the targets differ but the button is the same, so
    // the route starts at the button.
    const bool sameTarget = shared == released.begin() && *shared == pressed.front().lock();
    const auto button = pressedButton.lock();
    const bool sameButton = button && button == innermostButton(released);
    return sameTarget || sameButton ? Elements(shared, released.end()) : Elements();
}

void Pointer::showButtonFaces()
{
    Elements buttons = survivors(hovered);
    std::erase_if(buttons, std::not_fn(isButton));
    const Elements atPress = down ? survivors(pressed) : Elements();

    // The new list is stored while the old one is walked, so buttons that the pointer has left go
    // back to normal even while it is held down.
    for (const auto& button : survivors(std::exchange(litButtons, Trail(buttons.begin(), buttons.end())))) {
        if (!isAmong(button, buttons))
            showFace(Clip(button), Normal);
    }
    for (const auto& button : buttons)
        showFace(Clip(button), isAmong(button, atPress) ? Down : Over);
}

void Pointer::pullDragged() const
{
    const Clip clip(drag.element.lock());
    if (!clip.parent())
        return;
    QPointF to = clip.parent().fromStage(point) + drag.grip;
    if (drag.limits) {
        // Limits of negative width or height are turned round, as qBound needs its lower bound
        // first.
        const QRectF limits = drag.limits->normalized();
        to = {qBound(limits.left(), to.x(), limits.right()), qBound(limits.top(), to.y(), limits.bottom())};
    }
    clip.moveTo(to.x(), to.y());
}

} // namespace display
