/*
 * Runs a blow through the modifiers of both fighters, from gear over talents to buffs and debuffs.
 * For gear and effects, a table row is looked up by the effect's name and changes the blow; names
 * without a row go to a method for the special cases, where there is one.
 */
#include "legacy/client/battle/rules/damage/DamageModifiers.h"

#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/battle/rules/damage/ModifierTables.h"

namespace legacy {

void DamageModifiers::bend(Blow& blow)
{
    using namespace modifiers;
    const CharacterBattle& target = *blow.target;
    // The order is part of the result, as percentages work on what is left so far: 100 deepened by
    // 20 and then strengthened by 50 percent gives 180, the other way round 170.
    byGear(blow, attackerWeapon, attackersWeapon, &DamageModifiers::byAttackersWeapon);
    byGear(blow, weaponOf(target), targetsWeapon, &DamageModifiers::byTargetsWeapon);
    byGear(blow, attackerBackItem, attackersGear, &DamageModifiers::byAttackersGear);
    byGear(blow, attackerAccessory, attackersGear, &DamageModifiers::byAttackersGear);
    byAttackersTalents(blow);
    // No method is passed for the rest here, so effects that the table lacks are ignored.
    byGear(blow, backItemOf(target), targetsGear);
    byGear(blow, accessoryOf(target), targetsGear);
    byTargetsTalents(blow);
    byEffects(blow, attacker->getBattleBuff(), attackersBuffs, &DamageModifiers::byAttackersBuff);
    byEffects(blow, attacker->getBattleDebuff(), attackersDebuffs, &DamageModifiers::byAttackersDebuff);
    byEffects(blow, target.getBattleBuff(), targetsBuffs, &DamageModifiers::byTargetsBuff);
    byEffects(blow, target.getBattleDebuff(), targetsDebuffs, &DamageModifiers::byTargetsDebuff);
}

void DamageModifiers::byGear(Blow& blow, const Value& gear, Table table, Others others)
{
    for (const Value& effect : gear["effect"])
        byEffect(blow, effect["type"].toString(), effect, table, others);
}

void DamageModifiers::byEffects(Blow& blow, const Value& effects, Table table, Others others)
{
    for (const auto& [key, effect] : activeIn(effects))
        byEffect(blow, key, effect, table, others);
}

void DamageModifiers::byEffect(Blow& blow, const QString& key, const Value& effect, Table table, Others others)
{
    // The first matching row wins and sees only the amount. A name that has a row never reaches
    // the special cases.
    const auto row = std::ranges::find_if(table, [&](const DamageModifier& one) { return key == one.effect; });
    if (row != table.end())
        row->apply(blow, effect["amount"]);
    else if (others)
        (this->*others)(blow, key, effect);
}

// A fixed amount is spread over the hits of a skill that has several.
int DamageModifiers::shareOfHit(const Blow& blow, const Value& amount) const
{
    return the<EffectTriggers>().updateDamageByHitNum(blow.action, amount.toInt());
}

} // namespace legacy
