#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of talents and sage skills add to a blow, take off it, and turn it into. Damage is a change of HP, 0
// or below, and so is what is added to it.
class EffectBonuses : BattleRules {
public:
    using BattleRules::BattleRules;

    int CalculateBloodlineDamagebonus(const Value& action, const Value& effect, const Value& skill, int damage);
    int CalculateBloodlineDamageConvert(const Value& action, int damage);
    int calculateSkillDamageReduction(const Value& action, const Value& effect, const Value& skill, int damage) const;

    // Fractions that are added to the defender's chance.
    double CalculateBloodlineDodgebonus() const;
    double CalculateSenjutsuDodgebonus() const;

    // From these maps; missing if nothing can be removed.
    Value getOneRandomNonPassiveEffectFromLists(const std::vector<Value>& effects) const;
    static void setBattleActionFeedback(const Value& action, const Value& entry); // {type, damage}
};

} // namespace legacy
