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
    struct Kind;

    void checkConditions();
    void evade(Value action);

    void carryOut(Value action);
    void charge(Value action);
    void useSkill(Value action);
    void useClassSkill(Value action);
    void useItem(Value action);
    void useTalent(Value action);
    void useSageSkill(Value action);

    void hitTarget(Value action);
    void healTarget(Value action);
    void healSide(Value action);
    void damageTarget(Value action);

    void suffer(Value action);
    void regenerate(Value action);
    void turnBack(Value action);
    void applyEffects(Value action);
    void applySums(Value action);
};

} // namespace legacy
