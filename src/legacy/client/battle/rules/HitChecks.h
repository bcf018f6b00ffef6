#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Whether the attacker's action hits, and how well. All are rolled before anything happens.
class HitChecks : BattleRules {
public:
    using BattleRules::BattleRules;

    void checkDodge();
    void checkDamageModifier();
    void checkCritical();
    void checkStun();
};

} // namespace legacy
