#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Lands the attacker's action: on each target its effect first, and then the damage, after all that bends it.
class DamageProcessing : BattleRules {
public:
    using BattleRules::BattleRules;

    // Everyone the action reaches, in this order. Landing changes an effect, so each gets a copy; afterwards the
    // action has that of the defender.
    void processDamage(const std::vector<FighterPtr>& targets);
};

} // namespace legacy
