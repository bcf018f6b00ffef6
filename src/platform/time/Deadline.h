#pragma once

#include "platform/time/Clock.h"

#include <algorithm>

// A moment of the world outside, learnt as "in so many seconds".
class Deadline {
public:
    explicit Deadline(qint64 seconds)
        : moment(Clock::instance().worldTime() + 1000 * std::clamp<qint64>(seconds, 0, aMillennium))
    {
    }

    // Rounded up: 0 only once it is over.
    qint64 secondsLeft() const
    {
        return std::max<qint64>(0, moment - Clock::instance().worldTime() + 999) / 1000;
    }

private:
    static constexpr qint64 aMillennium = 1000ll * 366 * 86400;

    qint64 moment;
};
