#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of talents do at once. Of HP and CP that they change there and then, the action tells the last gain
// and the last loss on either side, a loss below 0.
class TalentEffects : BattleRules {
public:
    using BattleRules::BattleRules;

    void SetBloodlineInstantEffect(const Value& effect, Value action);
    void updateHpAndCp(const Value& effect, Value action);
    void drainHp(const Value& effect, int damage, Value action); // of somebody who was struck

private:
    struct Instant;
    struct Reached; // the attacker or the defender; nobody for an effect on others

    Reached reachedBy(const Value& effect) const;
    void changeHp(const Reached& reached, int amount, Value action);
    void changeCp(const Reached& reached, int amount, Value action);

    void clearBuffs(const Value& effect, Value action);
    void updateHp(const Value& effect, Value action);
    void updateCp(const Value& effect, Value action);
    void modifyCooldown(const Value& effect, Value action);
    void strikeAll(const Value& effect, Value action);
    void restoreSide(const Value& effect, Value action);
    void burnCp(const Value& effect, Value action);
};

} // namespace legacy
