// A mark is a saved moment: when a season began, or until when something takes. The clock may have been ahead as it was
// made, or the game started with --date. So one that lies too far in the future counts as the present, from now on.
#pragma once

#include "server/common/Season.h"

namespace server {

// Before the first season it is the clock that is wrong now, as after a night without a battery, and no mark.
inline bool isClockDead(const Call& call)
{
    return call.now.date() < firstSeason(call);
}

// Of the beginning of what runs or is paid. Some hours are no fault: a clock is also put right around midnight.
inline bool isAhead(const Call& call, const QDateTime& began)
{
    return began.isValid() && began > call.now.addDays(1) && !isClockDead(call);
}
inline bool isAhead(const Call& call, QDate began)
{
    return began.isValid() && isAhead(call, call.startOf(began));
}
inline bool isAhead(const Call& call, const Value& secondsSince1970)
{
    return isAhead(call, call.moment(secondsSince1970));
}

// The seconds that are left until a mark in `notes`, of something that takes so long at most.
inline qint64 secondsUntil(const Call& call, Value notes, const char* mark, qint64 longest)
{
    const qint64 now = call.now.toSecsSinceEpoch(), left = notes[mark].toInt64() - now;
    if (left > longest && !isClockDead(call))
        notes.set(mark, now + longest);
    return std::clamp<qint64>(left, 0, longest);
}

} // namespace server
