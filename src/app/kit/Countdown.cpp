#include "app/kit/Countdown.h"

Countdown::TimeLeft Countdown::TimeLeft::of(qint64 seconds)
{
    return {.days = seconds / 86400, .hours = seconds / 3600 % 24, .minutes = seconds / 60 % 60};
}

void Countdown::start(const Deadline& end, Show show, Ended ended)
{
    constexpr int step = 10'000;
    stop();
    const qint64 left = end.secondsLeft();
    if (left > 0)
        nextTick = scope.after(step, [this, end, show, ended] {
            if (end.secondsLeft() > 0)
                return start(end, show, ended);
            if (ended)
                nextTick = scope.after(step, ended);
            show({});
        });
    show(TimeLeft::of(left));
}
