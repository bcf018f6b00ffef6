#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// How the defender's effects answer an action, and the blow that may follow one.
class Countermoves : BattleRules {
public:
    using BattleRules::BattleRules;

    void checkFeedbackEffectBefore(); // damage and illusions are turned back
    void checkFeedbackEffectAfter();  // skills are copied
    void checkFeedback();             // the attacker is struck back
    void checkExtraAttack();          // the titan's
};

} // namespace legacy
