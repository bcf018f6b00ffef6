#pragma once

#include "app/kit/EventHandler.h"

class Battle;
class BattleSpeed;
class PlayerControls;

namespace combat {
struct Skill;
}

// Takes the player's turns while its button is lit: by the saved order, or else by a choice of its own.
class AutoBattle {
public:
    AutoBattle(Battle& battle, const PlayerControls& controls, const BattleSpeed& speed);

    void autoTurn(); // a turn has begun to wait for the player

private:
    void autoToggle();
    void autoDraw();
    void autoSchedule();
    void autoAct();

    Battle& battle;
    const PlayerControls& controls;
    const BattleSpeed& speed;
    const Clip autoBtn;
    Scope scope;
    EventHandler eventHandler;
    Running autoPending;
    std::vector<const combat::Skill*> autoRecent; // the last two skills of its own choice
};
