/*
 * What a place stands for and when it last changed are kept as properties of the clips themselves.
 * Lookups climb through the parents, so a mark on a container holds for all within it.
 */
#include "platform/display/QuickTaps.h"

#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

// What is filled for the first time has changed nothing.
void standFor(const Clip& slot, const Value& thing)
{
    const Value before = slot.property("standsFor");
    slot.setProperty("standsFor", thing);
    if (!before.isMissing() && before != thing)
        noteChange(slot);
}

Value whatStandsAt(Clip place)
{
    while (place && place.property("standsFor").isMissing())
        place = place.parent();
    return place.property("standsFor");
}

void keepFromTaps(const Clip& place)
{
    place.setProperty("changedAt", Clock::instance().now());
}

void noteChange(const Clip& place)
{
    if (!Stage::current().isPlayersDoing())
        keepFromTaps(place);
}

qint64 lastChangeAt(Clip place)
{
    constexpr qint64 longAgo = -1'000'000;
    qint64 latest = longAgo;
    // The latest counts: a slot marked at 500 in a page marked at 900 gives 900.
    for (; place; place = place.parent())
        latest = std::max(latest, place.property("changedAt").orElse(longAgo).toInt64());
    return latest;
}
