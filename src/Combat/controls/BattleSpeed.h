#pragma once

#include "app/kit/EventHandler.h"

class Battle;

// Runs the frames two or three times as fast for as long as the battle is on the stage. Delays and the turn timer
// keep their lengths.
class BattleSpeed {
public:
    explicit BattleSpeed(Battle& battle);
    ~BattleSpeed();

    int speedGet() const; // the saved multiplier
    void speedApply();
    void speedCycle();

private:
    void noticeNewBase();
    void restore();

    Battle& battle;
    const Clip speedBtn;
    Scope scope;
    EventHandler eventHandler;
    Running speedWatch;
    double speedBase = 0;
    double appliedRate = 0; // 0 while the stage runs at its own
};
