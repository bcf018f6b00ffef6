#include "app/kit/Countdown.h"

void Countdown::start(qint64 seconds, Show show)
{
    constexpr int step = 10;
    left = std::max<qint64>(seconds, 0);
    stop();
    nextTick = scope.after(step * 1000, [this, show] { start(left - step, show); });
    show({.days = left / 86400, .hours = left / 3600 % 24, .minutes = left / 60 % 60});
}
