#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of sage skills do at once. SP wait on the fighters until the screen shows them.
class SageEffects : BattleRules {
public:
    using BattleRules::BattleRules;

    void SetSenjutsuInstantEffect(const Value& effect, Value action);

private:
    struct Instant;

    void restoreHpAndCp(const Value& effect, Value action);
    void burnHpAndCp(const Value& effect, Value action);
    void strikeTheWounded(const Value& effect, Value action);
    void raiseShield(const Value& effect, Value action);
    void drainSp(const Value& effect, Value action);
    void stealSkill(const Value& effect, Value action);
    void turnHpIntoSp(const Value& effect, Value action);
    void gainSp(int amount);
};

} // namespace legacy
