/*
 * Counts a turn down on the dial once a second and calls timeUp when the count reaches zero.
 */
#include "Combat/controls/BattleTimer.h"

BattleTimer::BattleTimer(Clip dial, Scope::Action timeUp) : dial(std::move(dial)), timeUp(std::move(timeUp))
{
    stopTurnTimer();
}

void BattleTimer::startTurnTimer()
{
    secondsLeft = turn_timer_seconds;
    dial["txt"].setText(secondsLeft);
    dial.show();
    resume();
}

void BattleTimer::stopTurnTimer()
{
    pause();
    secondsLeft = 0;
    dial["txt"].setText("");
    dial.hide();
}

void BattleTimer::resume()
{
    pause();
    if (secondsLeft > 0)
        turn_timer = scope.every(1000, [this] { turnTimerTick(); });
}

void BattleTimer::turnTimerTick()
{
    dial["txt"].setText(--secondsLeft);
    if (secondsLeft > 0)
        return;
    // Stopped before the call, so that a countdown started by timeUp isn't stopped in its turn.
    stopTurnTimer();
    timeUp();
}
