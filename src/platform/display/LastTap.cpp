#include "platform/display/LastTap.h"

#include "platform/display/QuickTaps.h"
#include "platform/display/Stage.h"

#include <QLineF>

namespace display {

namespace {

constexpr qint64 hurry = 400;        // milliseconds
constexpr double widthOfFinger = 60; // pixels

bool hearsTaps(const std::weak_ptr<Listener>& entry)
{
    const auto listener = entry.lock();
    return listener && listener->isActive() && (listener->type == Event::Click || listener->type == Event::Press);
}

bool isSame(const std::weak_ptr<Element>& one, const std::weak_ptr<Element>& other) // though it may be gone
{
    return !one.owner_before(other) && !other.owner_before(one);
}

} // namespace

// The swallowed one leaves the first as the last, so a hand that goes on tapping is soon heard again.
bool LastTap::accept(QPointF press, qint64 pause)
{
    age += pause;
    if (age < hurry && isNear(press) && isBlind(press))
        return false;
    if (!isNear(press)) // what was asked for elsewhere is of no concern here
        hasReply = std::make_shared<bool>();
    point = press;
    age = 0;
    aim = aimAt(press);
    *hasReply = false;
    return true;
}

std::function<void()> LastTap::expectReply() const
{
    return [hasReply = hasReply] { *hasReply = true; };
}

bool LastTap::isNear(QPointF place) const
{
    return QLineF(point, place).length() < widthOfFinger;
}

LastTap::Aim LastTap::aimAt(QPointF place) const
{
    Clip thing = stage.elementAt(place);
    while (!thing.element()->takesFocus() && std::ranges::none_of(thing.element()->listeners, hearsTaps)) {
        if (!thing.parent())
            return {};
        thing = thing.parent();
    }
    if (thing == stage.root) // which hears every tap
        return {};
    Aim found{thing.element()->weak_from_this(), {}, whatStandsAt(thing), false, takesQuickTaps(thing)};
    std::ranges::copy_if(thing.element()->listeners, std::back_inserter(found.listeners), hearsTaps);
    return found;
}

// Whoever has tapped on nothing has changed nothing, and means what has come there since.
bool LastTap::isBlind(QPointF press) const
{
    if (aim.isQuick && aimAt(press).isQuick)
        return false;
    const Aim now = aimAt(point);
    const bool isSameThing = isSame(aim.thing, now.thing) && aim.meaning == now.meaning;
    return *hasReply || (!aim.isNothing && (!isSameThing || !std::ranges::all_of(aim.listeners, hearsTaps)));
}

} // namespace display
