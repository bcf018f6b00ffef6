#pragma once

#include "platform/time/Scope.h"

namespace pvp {

// Counts a turn down in whole seconds. It can be paused, and goes on with the seconds that were left.
class BattleTimer {
public:
    static constexpr int DEFAULT_TURN_DURATION_SECONDS = 20;

    explicit BattleTimer(int seconds = DEFAULT_TURN_DURATION_SECONDS)
        : duration(seconds > 0 ? seconds : DEFAULT_TURN_DURATION_SECONDS)
    {
    }

    Scope::Action onTick, onComplete; // each second; and right after the last

    void startTurnTimer(int seconds = -1); // without a length the last one holds
    void stopTurnTimer();
    bool pauseTurnTimer();  // false unless it runs
    bool resumeTurnTimer(); // false unless it was paused with seconds left

    int secondsLeft() const { return duration - ticks; }
    bool isRunning() const { return timer.isActive(); }
    bool isPaused() const { return paused; }

private:
    void run();

    int duration, ticks = 0;
    bool paused = false;
    Running timer;
    Scope scope;
};

} // namespace pvp
