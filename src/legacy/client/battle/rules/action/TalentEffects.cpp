/*
 * Carries out the instant effects of talents. A table leads from the effect's type to a method,
 * while updateHpAndCp and drainHp are called from outside directly. Most methods first ask
 * reachedBy who is meant, and get the fighter together with the action's keys for that side, so
 * that the rest needs no second look at the target. Some changes are made on the fighter at once;
 * others are only added to the action's sums, and the two must not be mixed for the same amount,
 * or it would count twice.
 */
#include "legacy/client/battle/rules/action/TalentEffects.h"

#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/data/BloodlineData.h"
#include "platform/data/Numbers.h"

namespace legacy {

// Pairs a type of effect with the method that carries it out.
struct TalentEffects::Instant {
    const char* effect;
    void (TalentEffects::*act)(const Value& effect, Value action);
};

void TalentEffects::SetBloodlineInstantEffect(const Value& effect, Value action)
{
    static constexpr Instant instants[] = {
        {BloodlineData::EFFECT_CLEAR_BUFF, &TalentEffects::clearBuffs},
        {BloodlineData::EFFECT_UPDATE_HP, &TalentEffects::updateHp},
        {BloodlineData::EFFECT_UPDATE_CP, &TalentEffects::updateCp},
        {BloodlineData::EFFECT_MODIFY_COOLDOWN, &TalentEffects::modifyCooldown},
        {BloodlineData::EFFECT_CLEAR_ALL_TARGET_BUFF, &TalentEffects::strikeAll},
        {BloodlineData::EFFECT_RESTORE_ALL_PARTY, &TalentEffects::restoreSide},
        {BloodlineData::EFFECT_DMG_HP_CP, &TalentEffects::burnCp},
    };
    // A type that isn't in the table passes without any change.
    for (const Instant& instant : instants)
        if (effect["type"].toString() == instant.effect)
            (this->*instant.act)(effect, action);
}

// ---- Whose HP and CP.

// A fighter may be its own defender: then the effect's target tells what it is struck as.
struct TalentEffects::Reached {
    FighterPtr fighter;
    bool isDefender = false;
    // These stay null when nobody is reached, so the fighter must be tested before any key is
    // used.
    Key::Key restoreHp = nullptr, damageHp = nullptr, restoreCp = nullptr, damageCp = nullptr, skillSlot = nullptr;
};

TalentEffects::Reached TalentEffects::reachedBy(const Value& effect) const
{
    // The fighter and its keys are chosen together; a target other than these two yields an empty
    // result, which callers take as nothing to do.
    switch (effect["target"].toInt()) {
    case BloodlineData::TARGET_SELF:
        return {attacker,
                false,
                Key::bl_attackerRestoreHp,
                Key::bl_attackerDamageHp,
                Key::bl_attackerRestoreCp,
                Key::bl_attackerDamageCp,
                Key::AttackerRandomSkillSlot};
    case BloodlineData::TARGET_ENEMY:
        return {defender,
                true,
                Key::bl_defenderRestoreHp,
                Key::bl_defenderDamageHp,
                Key::bl_defenderRestoreCp,
                Key::bl_defenderDamageCp,
                Key::DefenderRandomSkillSlot};
    default: return {};
    }
}

// The attacker's own buffs strengthen it, whoever it is for.
void TalentEffects::changeHp(const Reached& reached, int amount, Value action)
{
    // The strengthened figure is both applied and reported, and its sign picks the key. A change
    // of 0 leaves an earlier figure on the action as it is.
    const int change = the<EffectTriggers>().applySkill268HpEffect(amount);
    reached.fighter->updateHP(change);
    if (change != 0)
        action.set(change > 0 ? reached.restoreHp : reached.damageHp, change);
}

void TalentEffects::changeCp(const Reached& reached, int amount, Value action)
{
    // The CP amount goes in unaltered, unlike HP. For the defender the call also says that the
    // change comes from an opponent's side, as ActionEffects::takeCp does.
    reached.fighter->updateCP(amount, reached.isDefender, attacker);
    if (amount != 0)
        action.set(amount > 0 ? reached.restoreCp : reached.damageCp, amount);
}

void TalentEffects::updateHp(const Value& effect, Value action)
{
    // The sign of the amount decides between gain and loss: -10 with 500 max HP is a change of
    // -50, reported as damage.
    if (const Reached reached = reachedBy(effect); reached.fighter)
        changeHp(reached, shareOf(reached.fighter->maxHP(), effect["amount"].toNumber()), action);
}

void TalentEffects::updateHpAndCp(const Value& effect, Value action)
{
    updateHp(effect, action);
    // The same percentage is taken of each maximum separately, not of a common sum.
    if (const Reached reached = reachedBy(effect); reached.fighter)
        changeCp(reached, shareOf(reached.fighter->maxCP(), effect["amount"].toNumber()), action);
}

// The defender's CP change with the action's sums.
void TalentEffects::updateCp(const Value& effect, Value action)
{
    const Reached reached = reachedBy(effect);
    if (!reached.fighter)
        return;
    // The attacker's share is applied now. The defender's is left on the action as a size, so -40
    // adds 40 to the damage and the fighter's own CP aren't touched here.
    const int amount = shareOf(reached.fighter->maxCP(), effect["amount"].toNumber());
    if (!reached.isDefender)
        changeCp(reached, amount, action);
    else
        addTo(action, amount > 0 ? Key::defenderRestoreCp : Key::defenderDamageCp, std::abs(amount));
}

void TalentEffects::drainHp(const Value& effect, int damage, Value action)
{
    // Damage may come with either sign. It is made a double before its size is taken, because the
    // lowest int has no positive counterpart. At 25 percent, a damage of -200 gives 50.
    if (const Reached reached = reachedBy(effect); reached.fighter)
        changeHp(reached, shareOf(std::abs(double(damage)), effect["amount"].toNumber()), action);
}

// What the defender's CP don't pay for, its HP do. The attacker gains it all.
void TalentEffects::burnCp(const Value& effect, Value action)
{
    // With 200 max CP, 30 left and an amount of 25, 50 are burnt: 30 paid in CP, 20 in HP, and the
    // attacker is due 50 CP. These are only sums on the action, and the effect's target isn't
    // asked.
    const int burnt = shareOf(defender->maxCP(), effect["amount"].toInt()), paid = std::min(burnt, int(defender->cp()));
    addTo(action, Key::defenderDamageCp, paid);
    addTo(action, Key::defenderDamageHp, burnt - paid);
    addTo(action, Key::attackerRestoreCp, burnt);
}

// ---- And all else.

void TalentEffects::clearBuffs(const Value& effect, Value /*action*/)
{
    if (const Reached reached = reachedBy(effect); reached.fighter)
        reached.fighter->clearBuff();
}

// Of the skill in the slot that the action names.
void TalentEffects::modifyCooldown(const Value& effect, Value action)
{
    const Reached reached = reachedBy(effect);
    if (!reached.fighter)
        return;
    // The slot's key depends on the side, so attacker and defender can have different slots in one
    // action. A slot without a skill changes nothing.
    const Value skill = reached.fighter->getData(DBCharacterData::SKILLS)[action[reached.skillSlot].toInt()];
    if (skill.isNone())
        return;
    const QString id = skill.toString();
    const int turns = wrapToInt32(reached.fighter->getBattleSkillCooldown(id) + effect["amount"].toNumber());
    // A cooldown can't fall below 0: 2 turns changed by -3 leave 0.
    reached.fighter->setBattleSkillCooldown(id, std::max(0, turns));
}

// Their buffs go when the screen shows it.
void TalentEffects::strikeAll(const Value& effect, Value action)
{
    if (effect["target"].toInt() == BloodlineData::TARGET_ENEMY_ALL)
        action.set(Key::target, "allEnemy");
}

void TalentEffects::restoreSide(const Value& effect, Value /*action*/)
{
    // The amount is in points, the same for every fighter on the side, not a share of each one's
    // maximum.
    for (const FighterPtr& fighter : processor.characterArr)
        if (fighter->side == attacker->side)
            the<EffectRules>().updateHP(fighter, effect["amount"].toInt());
}

} // namespace legacy
