#pragma once

#include "legacy/client/battle/rules/BattleRules.h"
#include "legacy/client/battle/rules/damage/Blow.h"

#include <span>

namespace legacy {

struct DamageModifier;

// How gear, talents, buffs and debuffs of both fighters bend the damage of a blow. Some take their toll, too: on the
// attacker when the action ends, on the target with the blow.
class DamageModifiers : BattleRules {
public:
    using BattleRules::BattleRules;

    void bend(Blow& blow);

private:
    using Table = std::span<const DamageModifier>;
    using Others = void (DamageModifiers::*)(Blow& blow, const QString& key, const Value& effect);

    // What the table doesn't know is left to the others.
    void byGear(Blow& blow, const Value& gear, Table table, Others others = nullptr);
    void byEffects(Blow& blow, const Value& effects, Table table, Others others);
    void byEffect(Blow& blow, const QString& key, const Value& effect, Table table, Others others);

    void byAttackersWeapon(Blow& blow, const QString& type, const Value& effect);
    void byTargetsWeapon(Blow& blow, const QString& type, const Value& effect);
    void byAttackersGear(Blow& blow, const QString& type, const Value& effect);
    void byAttackersBuff(Blow& blow, const QString& key, const Value& buff);
    void byAttackersDebuff(Blow& blow, const QString& key, const Value& debuff);
    void byTargetsBuff(Blow& blow, const QString& key, const Value& buff);
    void byTargetsDebuff(Blow& blow, const QString& key, const Value& debuff);
    void byAttackersTalents(Blow& blow) const;
    void byTargetsTalents(Blow& blow) const;

    int shareOfHit(const Blow& blow, const Value& amount) const;
    void burnAttacker(Blow& blow, double percent);
};

} // namespace legacy
