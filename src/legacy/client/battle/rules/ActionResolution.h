#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Carries out the attacker's action: what it costs, what it does to the chosen defender, the heal and the damage, and
// at last the effects and sums that have gathered.
class ActionResolution : BattleRules {
public:
    using BattleRules::BattleRules;

    void processBattleAction();

private:
    void hitTarget();
    void healTarget();
    void damageTarget();
};

} // namespace legacy
