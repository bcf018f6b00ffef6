#include "pvp/battle/BattleTimer.h"

namespace pvp {

void BattleTimer::startTurnTimer(int seconds)
{
    if (seconds > 0)
        duration = seconds;
    run();
}

void BattleTimer::run()
{
    stopTurnTimer();
    const auto tick = [this] {
        ++ticks;
        if (onTick)
            onTick();
    };
    const auto complete = [this] {
        if (onComplete)
            onComplete();
    };
    timer = scope.every(1000, tick, duration, complete);
}

void BattleTimer::stopTurnTimer()
{
    timer.stop();
    ticks = 0;
    paused = false;
}

bool BattleTimer::pauseTurnTimer()
{
    if (!timer.isActive())
        return false;
    duration = std::min(secondsLeft(), DEFAULT_TURN_DURATION_SECONDS);
    stopTurnTimer();
    paused = true;
    return true;
}

bool BattleTimer::resumeTurnTimer()
{
    if (!std::exchange(paused, false) || duration <= 0)
        return false;
    run();
    return true;
}

} // namespace pvp
