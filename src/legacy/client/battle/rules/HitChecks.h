#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Whether the attacker's action hits, and how well. All of it is rolled before anything happens.
class HitChecks : BattleRules {
public:
    using BattleRules::BattleRules;

    void checkDodge();
    void checkDamageModifier() {} // nothing yet bends all damage
    void checkCritical();
    void checkStun();

private:
    bool isDodged() const;
    double dodgeByEffects() const;
    double dodgeByGear() const;
    double dodgeByAction() const;
    void rewardDodge();
    double bendCriticalRoll(double roll) const;
};

} // namespace legacy
