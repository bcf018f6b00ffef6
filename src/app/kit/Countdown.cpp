#include "app/kit/Countdown.h"

Countdown::TimeLeft Countdown::TimeLeft::of(qint64 seconds)
{
    return {.days = seconds / 86400, .hours = seconds / 3600 % 24, .minutes = seconds / 60 % 60};
}

void Countdown::start(const Deadline& end, Show show, Ended ended)
{
    constexpr int step = 10;
    stop();
    nextTick = scope.after(step * 1000, [this, end, show, ended] {
        if (end.secondsLeft() == 0 && ended)
            ended();
        else
            start(end, show, ended);
    });
    show(TimeLeft::of(end.secondsLeft()));
}
