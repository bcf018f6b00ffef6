/*
 * Bends the course of a motion by one of ten curves. Each family is written once, as it starts
 * slowly; out and inOut derive the rest by mirroring it. Time is held within 0 to 1, but the back
 * curves leave that range on the way.
 */
#include "platform/time/Ease.h"

#include <algorithm>

namespace {

using Curve = double (*)(double);

double quad(double time)
{
    return time * time;
}

double cubic(double time)
{
    return time * time * time;
}

double back(double time)
{
    constexpr double overshoot = 1.70158; // swings out by a tenth of the way
    return time * time * (time + overshoot * (time - 1));
}

double out(Curve curve, double time)
{
    return 1 - curve(1 - time);
}

double inOut(Curve curve, double time)
{
    // Two half-size copies meet in the middle: quad at 0.75 gives 1 - 0.25 / 2 = 0.875.
    return time < 0.5 ? curve(2 * time) / 2 : 1 - curve(2 - 2 * time) / 2;
}

} // namespace

double eased(Ease ease, double time)
{
    time = std::clamp(time, 0.0, 1.0);
    switch (ease) {
    case Ease::Linear: break;
    case Ease::QuadIn: return quad(time);
    case Ease::QuadOut: return out(quad, time);
    case Ease::QuadInOut: return inOut(quad, time);
    case Ease::CubicIn: return cubic(time);
    case Ease::CubicOut: return out(cubic, time);
    case Ease::CubicInOut: return inOut(cubic, time);
    case Ease::BackIn: return back(time);
    case Ease::BackOut: return out(back, time);
    case Ease::BackInOut: return inOut(back, time);
    }
    return time;
}
