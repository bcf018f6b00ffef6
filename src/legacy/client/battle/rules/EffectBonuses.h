#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of talents and sage skills add to a blow, take off it, and turn it into. Damage is a change of HP, 0
// or below, and so is what is added to it. Whoever is struck, the effects are those of the attacker and the defender.
class EffectBonuses : BattleRules {
public:
    using BattleRules::BattleRules;

    // The skill is missing if the action uses none. One effect takes the attacker's CP, at every call.
    int CalculateBloodlineDamagebonus(const Value& action, const Value& skill, int damage);
    // What is taken off the damage; of the second, the defender gains HP and CP at once.
    int calculateSkillDamageReduction(int damage) const;
    int CalculateBloodlineDamageConvert(Value action, int damage);

    // Fractions that are added to the defender's chance.
    double CalculateBloodlineDodgebonus() const;
    double CalculateSenjutsuDodgebonus() const;

    // From these maps; missing if nothing can be removed.
    Value getOneRandomNonPassiveEffectFromLists(const std::vector<Value>& effects) const;
    static void setBattleActionFeedback(const Value& action, const Value& entry); // {type, damage}

private:
    void drainAttacker(Value action, const Value& effect);
};

} // namespace legacy
