#include "app/kit/Countdown.h"

void Countdown::start(qint64 seconds, Show show, Ended ended)
{
    constexpr int step = 10;
    const qint64 now = std::max<qint64>(seconds, 0);
    left = std::max<qint64>(now - step, 0);
    stop();
    nextTick = scope.after(step * 1000, [this, show, ended] {
        if (left == 0 && ended)
            ended();
        else
            start(left, show, ended);
    });
    show({.days = now / 86400, .hours = now / 3600 % 24, .minutes = now / 60 % 60});
}
