#pragma once

#include "app/kit/EventHandler.h"

class Battle;
class BattleSpeed;
class PlayerControls;

namespace combat {
class CharacterModel;
struct Skill;
} // namespace combat

// Takes the player's turns while its button is lit: by the saved order, or else by a choice of its own. It pauses while
// a dragon can be caught.
class AutoBattle {
public:
    AutoBattle(Battle& battle, const PlayerControls& controls, const BattleSpeed& speed);

    void autoTurn(); // a turn has begun to wait for the player

private:
    void autoToggle();
    bool isPaused() const;
    void autoDraw();
    void autoSchedule();
    void autoAct();
    void leaveTurnToPlayer(combat::CharacterModel& fighter);

    Battle& battle;
    const PlayerControls& controls;
    const BattleSpeed& speed;
    const Clip autoBtn;
    Scope scope;
    EventHandler eventHandler;
    Running autoPending;
    std::vector<const combat::Skill*> autoRecent; // the last two skills of its own choice
    bool isPauseTold = false;
};
