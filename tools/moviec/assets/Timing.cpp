/*
 * Eases shares of time, and turns a clip's frame into a time of the motion by means of pinned
 * frames.
 */
#include "moviec/assets/Timing.h"

#include <algorithm>
#include <cmath>

namespace moviec {

double easedAs(const QString& ease, double share)
{
    const double t = std::clamp(share, 0.0, 1.0);
    if (ease == u"in")
        return t * t;
    if (ease == u"out")
        return 1 - (1 - t) * (1 - t);
    return ease == u"inout" ? t * t * (3 - 2 * t) : t;
}

double Timing::at(int frame) const
{
    const auto next = pins.upper_bound(frame);
    // There is a pin to go by even here, since the constructor sets one.
    if (next == pins.begin())
        return next->second + frame - next->first;
    const auto last = std::prev(next);
    if (next == pins.end())
        return last->second + frame - last->first;
    // With frame 1 pinned to 0 and frame 11 to 5, frame 5 is at 2.
    return std::lerp(last->second, next->second, double(frame - last->first) / (next->first - last->first));
}

} // namespace moviec
