#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What all of the rules share: how HP and debuffs change while effects interfere, and who is struck or rises again.
class EffectRules : BattleRules {
public:
    using BattleRules::BattleRules;

    // Answers the change that was let through, before the fighter's limits.
    int updateHP(const FighterPtr& fighter, int change);
    // These answer the same effect. A debuff that was refused is marked `resisted`.
    Value setDebuff(const FighterPtr& fighter, const Value& effect);
    Value setBuff(const FighterPtr& fighter, const Value& effect);
    FighterPtr getPetMasterById(unsigned petId) const;

    // Sage skills.
    struct Effects {
        Value attackerBuff, attackerDebuff, defenderBuff, defenderDebuff;
    };
    void calcDmgRestoreSp(int damage, const FighterPtr& fighter);
    int calcSenjutsuRecoverSPBonus(int base, const Effects&, const QString& status = "") const;
    int calcSenjutsuDamageBonus(int damage, const Effects& effects) const;
    int calcSenjutsuDodgeBonus(double base, const Effects&) const { return int(base); }
    int calcSenjutsuRecoverHPBonus(double base, const Effects&) const { return int(base); }
    int calcSenjutsuRecoverCPBonus(double base, const Effects&) const { return int(base); }
    int calcSenjutsuAgiBonus(double base, const Effects&) const { return int(base); }

    int calcSkillDamage(const FighterPtr& fighter, const Value& skill) const; // rolled
    bool randomTarget(); // the defender is a living opponent from now on; false if there is none
    void checkResurrection();
    void letRise(const FighterPtr& fighter, const Value& action); // if it has fallen, and has an effect for it

private:
    static int passDebuffs(const CharacterBase& fighter, int change);
    static int passBuffs(const CharacterBase& fighter, int change);
    void reactToDebuff(const FighterPtr& fighter, Value effect);
};

} // namespace legacy
