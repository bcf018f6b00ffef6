#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Lands the attacker's action on one target: its effect first, and then the damage, after all that bends it.
class DamageProcessing : BattleRules {
public:
    using BattleRules::BattleRules;

    void processDamage(const FighterPtr& target);
};

} // namespace legacy
