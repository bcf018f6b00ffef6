#pragma once

#include "platform/time/Scope.h"

// The twenty seconds that the player has for a turn.
class BattleTimer {
public:
    static constexpr int turn_timer_seconds = 20;

    BattleTimer(Clip dial, Scope::Action timeUp);

    void startTurnTimer();
    void stopTurnTimer();

    // The dial stands at its second. Neither does anything to a timer that has been stopped.
    void pause() { turn_timer.stop(); }
    void resume();

private:
    void turnTimerTick();

    const Clip dial;
    const Scope::Action timeUp;
    Scope scope;
    Running turn_timer;
    int secondsLeft = 0;
};
