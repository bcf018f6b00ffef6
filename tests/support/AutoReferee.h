#pragma once

#include "Combat/rules/Referee.h"
#include "Combat/rules/actions/AutoTurn.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/scene/FightSetup.h"

namespace combat {

// Takes the player's turns as the lit button does, and passes one that it leaves open.
class AutoReferee : public Referee {
public:
    AutoReferee(Setup setup, Dice& dice) : Referee(std::move(setup), clientTables(), dice)
    {
        choose = [this](CharacterModel& hero) {
            takeAutoTurn(hero, {.autoPtr = autoPtr, .recent = recent});
            if (fight.vars.IS_CHOOSING)
                hero.actions_manager.onDodgeTurn(Trigger::Plain);
        };
    }

private:
    int autoPtr = 0;
    std::vector<const Skill*> recent;
};

} // namespace combat
