/*
 * Applies what weapons, other gear and talents do to a blow when a table row can't express it,
 * because it needs a roll, a condition, a cost or a new effect. The gear methods get one effect at
 * a time with its type, while the talent methods go through all talents of their side themselves.
 * Damage is changed on the blow directly; CP losses are noted on blow.entry, and new buffs or
 * debuffs of the attacker on blow.action.
 */
#include "legacy/client/battle/rules/damage/DamageModifiers.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"

namespace legacy {

void DamageModifiers::byAttackersWeapon(Blow& blow, const QString& type, const Value& effect)
{
    const CharacterBattle& target = *blow.target;
    const bool isWeaponAttack = blow.action[Key::action].toString() == BattleData::WEAPON_ATTACK;
    const double amount = effect["amount"].toNumber();
    // Rolls anew at each call, so it is called only in the branches that need a roll.
    const auto comes = [&] { return succeeds(effect["chance"].toNumber()); };

    if (type == BattleData::EFFECT_DAMAGE_BONUS_WEAPON_FIX_NUM) {
        blow.deepen(shareOfHit(blow, effect["amount"]));
    } else if (type == BattleData::EFFECT_ADD_DAMAGE_BONUS) {
        // The order matters: for a skill the roll is not even made.
        if (!isWeaponAttack || comes()) // skills always have it
            blow.scale(100 + amount);
    } else if (type == BattleData::EFFECT_REDUCE_HP_PRESENT) {
        if (comes())
            blow.deepen(shareOf(defender->hp(), amount));
    } else if (type == BattleData::EFFECT_INSTANT_KILL_BELOW_HP) {
        // Below the threshold, not at it: with amount 10 and 2000 maxHP, 199 HP is struck down and
        // 200 is not.
        if (isWeaponAttack && target.hp() * 100.0 < amount * target.maxHP()) {
            // A whole maxHP on top of the blow is more than a target below the threshold still
            // has.
            blow.deepen(target.maxHP());
            blow.action.set(Key::weapon_activated, true);
        }
    } else if (type == BattleData::EFFECT_REDUCE_TARGET_CP) {
        // The lower bound keeps a negative amount from turning the loss into a gain.
        if (isWeaponAttack)
            addTo(blow.entry, Key::defenderDamageCp, std::max(0, shareOf(target.maxCP(), amount)));
    } else if (type == BattleData::EFFECT_CRITICAL_SUCCESS_TO_ADD_CHANCE) {
        if (blow.action[Key::critical].toBool())
            appendTo(
                blow.action, Key::attackerBuff,
                effectEntry(BattleData::EFFECT_CRITICAL_CHANCE_BONUS, effect["duration"].toInt(), effect["amount"]));
    }
}

void DamageModifiers::byTargetsWeapon(Blow& blow, const QString& type, const Value& effect)
{
    if (type == BattleData::EFFECT_ATTACKER_BLIND) {
        appendTo(blow.action, Key::attackerDebuff,
                 effectEntry(BattleData::EFFECT_BLIND, effect["duration"].toInt(), effect["amount"].toInt()));
    } else if (type == BattleData::EFFECT_WEAPON_MANA_SHIELD) { // it holds even if its price can't be paid
        // Negative like the damage itself. At -200 and an amount of 30 it is -60; the price is
        // half of that, 30 CP, and the blow ends at -140.
        const int held = shareOf(blow.damage, effect["amount"].toNumber());
        // The same buff scales the damage to nothing in the table of the target's buffs; here it
        // waives the price.
        const bool isFree = blow.target->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF);
        const int cost = isFree ? 0 : shareOf(std::abs(double(held)), 50);
        if (int(blow.target->cp()) >= cost)
            addTo(blow.entry, Key::defenderDamageCp, cost);
        blow.add(-double(held));
    }
}

void DamageModifiers::byAttackersGear(Blow& blow, const QString& type, const Value& effect)
{
    if (type == BattleData::EFFECT_DAMAGE_BONUS_FIX_NUM)
        blow.deepen(shareOfHit(blow, effect["amount"]));
}

// ---- Talents go by how much CP the target has left. Who never has any lacks none, and hides behind none.

void DamageModifiers::byAttackersTalents(Blow& blow) const
{
    // Kept as doubles, since a division of integers would drop the fraction. With 250 of 1000 CP
    // and an amount of 40 the bonus is 30; at full CP it is 0.
    const double cp = blow.target->cp(), maxCP = blow.target->maxCP();
    for (const Value& effect : talentEffects(*attacker))
        if (effect["type"].toString() == BloodlineData::EFFECT_ADD_DMG_BONUS_RELATE_CP && maxCP > 0)
            blow.strengthen((1 - cp / maxCP) * effect["amount"].toInt());
}

void DamageModifiers::byTargetsTalents(Blow& blow) const
{
    const double cp = blow.target->cp(), maxCP = blow.target->maxCP();
    // The reverse of the attacker's talent: 250 of 1000 CP and an amount of 40 leave 90 percent of
    // the blow, full CP leaves 60.
    for (const Value& effect : talentEffects(*blow.target))
        if (effect["type"].toString() == BloodlineData::EFFECT_REDUCE_DMG_BY_CP_PERCENT && maxCP > 0)
            blow.scale(100 - cp / maxCP * effect["amount"].toInt());
}

} // namespace legacy
