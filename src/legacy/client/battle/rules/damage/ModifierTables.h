// What bends the damage of a blow by its size alone. Whose effects they are decides which table counts.
#pragma once

#include "legacy/client/battle/rules/damage/Blow.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"

namespace legacy {

// One row of a table: an effect, the method of Blow that it calls, and how the size for that call
// follows from the effect's amount. An effect that needs a roll, a price or a record of its own
// doesn't fit in a row and has a branch in DamageModifiers instead.
struct DamageModifier {
    // A number, or one that goes with the effect's amount.
    struct Size {
        // The size is fixed + perPoint * amount; a row with only a fixed number leaves perPoint at
        // 0.
        double fixed = 0, perPoint = 0;
        // Reads the amount as an integer before it is multiplied.
        bool wholePoints = false;
    };

    const char* effect;
    // What the size means depends on this method: for scale it is the percentage that stays, for
    // strengthen or weaken the change.
    void (Blow::*bend)(double size);
    Size size;
    bool onCriticalHit = false; // only then

    void apply(Blow& blow, const Value& amount) const
    {
        const double points = size.wholePoints ? amount.toInt() : amount.toNumber();
        // Without perPoint the amount is left out altogether, so a row with a fixed size works for
        // effects whose amount is missing or means something else.
        if (!onCriticalHit || blow.action["critical"].toBool())
            (blow.*bend)(size.perPoint == 0 ? size.fixed : size.fixed + size.perPoint * points);
    }
};

namespace modifiers {

using Size = DamageModifier::Size;
// The amount as it is: 20 gives 20.
constexpr Size amount{0, 1};
// An amount of 20 gives 120 with the first and 80 with the second, which suits methods that take
// what stays.
constexpr Size withAmount{100, 1}, withoutAmount{100, -1}; // of the whole
constexpr Size withPoints{100, 1, true}, withoutPoints{100, -1, true};

// Counts only on a critical hit, because of the last field.
constexpr DamageModifier attackersWeapon[] = {
    {BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON_FIX_NUM, &Blow::deepen, amount, true},
};
// The first row adds a positive number to a negative damage and so makes it smaller.
constexpr DamageModifier targetsWeapon[] = {
    {BattleData::EFFECT_REDUCE_DAMAGE_BONUS, &Blow::add, amount},
    {BattleData::EFFECT_REDUCE_DAMAGE_BONUS_PRESENT, &Blow::scale, withoutAmount},
    {BattleData::EFFECT_REDUCE_DAMAGE_AMOUNT, &Blow::scale, amount}, // what is left: on other gear, what is taken
};
constexpr DamageModifier attackersGear[] = {
    {BattleData::EFFECT_ATTACKER_DAMAGE_BONUS, &Blow::scale, withAmount},
    {BattleData::EFFECT_ATTACKER_CRITICAL_DAMAGE_BONUS, &Blow::scaleAndCut, withAmount, true},
};
// The first effect also stands in the weapon table with the opposite reading: an amount of 30
// takes 30 percent here and leaves 30 percent there.
constexpr DamageModifier targetsGear[] = {
    {BattleData::EFFECT_REDUCE_DAMAGE_AMOUNT, &Blow::reduce, amount},
    {BattleData::EFFECT_REDUCE_DAMAGE_BONUS, &Blow::add, amount},
    {BattleData::EFFECT_REDUCE_DAMAGE_BONUS_PRESENT, &Blow::scale, withoutAmount},
};

// Modes have two sides, so some names stand here and among the target's buffs. Defence mode
// weakens the blows its holder deals and those it takes by 50, attack mode strengthens both by 50.
// Change one row and the other has to be looked at too.
constexpr DamageModifier attackersBuffs[] = {
    {BattleData::EFFECT_DAMAGE_BONUS, &Blow::strengthen, amount},
    {BattleData::EFFECT_DAMAGE_BONUS_WEAPON, &Blow::strengthen, amount},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS, &Blow::strengthen, amount},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE, &Blow::strengthen, amount},
    {BattleData::EFFECT_THUNDERSTORM_MODE, &Blow::strengthen, amount},
    {BattleData::EFFECT_BERSERKER_MODE, &Blow::strengthen, amount},
    {BattleData::EFFECT_CATALYTIC_MATTER, &Blow::strengthen, amount},
    {BattleData::EFFECT_PUMPKIN_POWER, &Blow::strengthen, amount},
    {BattleData::EFFECT_PET_DAMAGE_BONUS, &Blow::strengthen, amount},
    {BattleData::EFFECT_PET_LIGHTNING, &Blow::strengthen, amount},
    {BattleData::SKILL_369, &Blow::strengthen, amount},
    {BattleData::SKILL_501, &Blow::strengthen, amount},
    {BattleData::SKILL_2003, &Blow::strengthen, amount},
    {BloodlineData::EFFECT_DMG_BONUS_AND_DODGE_REDUCTION, &Blow::strengthen, amount},
    {SenjutsuData::EFFECT_SS_DAMAGE_BONUS, &Blow::strengthen, amount},
    {BattleData::EFFECT_GATE_OPENING, &Blow::strengthen, {50}},
    {BattleData::EFFECT_ATTACK_MODE, &Blow::strengthen, {50}},
    {BattleData::EFFECT_FRENZY, &Blow::strengthen, {20}},
    {BattleData::EFFECT_BATTLE_BUNNY_FRENZY, &Blow::strengthen, {25}},
    {BattleData::EFFECT_BUNNY_FRENZY, &Blow::scale, {200}},
    {BattleData::EFFECT_DEFENCE_MODE, &Blow::weaken, {50}},
    {BattleData::EFFECT_DAMAGE_BONUS_FIX_NUM, &Blow::deepen, amount},
    {BattleData::SKILL_310, &Blow::deepen, amount},
    {BattleData::EFFECT_CRIT_CHANCE_DMG, &Blow::scale, withAmount, true},
};
// Fear and other debuffs whose strength has a fallback, or that cost CP, are handled in
// byAttackersDebuff.
constexpr DamageModifier attackersDebuffs[] = {
    {BattleData::EFFECT_PET_FEAR_WEAKEN, &Blow::scale, withoutAmount},
    {BattleData::EFFECT_PET_WEAKEN, &Blow::scale, withoutPoints},
    {BattleData::SKILL_342, &Blow::scale, withoutPoints},
    {BattleData::EFFECT_ECSTATIC_SOUND, &Blow::scaleAndCut, withoutAmount},
    {BattleData::SKILL_359, &Blow::scaleAndCut, withoutAmount},
    {BattleData::EFFECT_CLEARBUFF_DAMAGEREDUCTION, &Blow::weaken, amount},
    {BattleData::EFFECT_DARK_CURSE, &Blow::scale, {90}},
    {BattleData::EFFECT_LIGHT_IMPLUSE, &Blow::scale, {75}, true},
};
// A scale of 0 leaves nothing of the damage. The frenzies make their holder take 120 percent, the
// price for the bonus in the attacker's table.
constexpr DamageModifier targetsBuffs[] = {
    {BattleData::EFFECT_DAMAGE_REDUCTION, &Blow::weaken, amount},
    {BattleData::EFFECT_PUMPKIN_POWER, &Blow::weaken, amount},
    {BattleData::EFFECT_PET_DAMAGE_REDUCTION, &Blow::weaken, amount},
    {BattleData::SKILL_251, &Blow::scale, withoutAmount},
    {BattleData::EFFECT_DEFENCE_MODE, &Blow::weaken, {50}},
    {BattleData::EFFECT_ATTACK_MODE, &Blow::strengthen, {50}},
    {BattleData::EFFECT_FRENZY, &Blow::scale, {120}},
    {BattleData::EFFECT_BUNNY_FRENZY, &Blow::scale, {120}},
    {BattleData::SKILL_307, &Blow::scale, {0}},
    {BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF, &Blow::scale, {0}},
};
// Berserker mode strengthens here as a debuff of the target, and in the attacker's table as a buff
// of the attacker.
constexpr DamageModifier targetsDebuffs[] = {
    {BattleData::EFFECT_BLEEDING, &Blow::scale, withPoints},
    {BattleData::EFFECT_PET_BLEEDING, &Blow::scale, withPoints},
    {BattleData::EFFECT_BERSERKER_MODE, &Blow::strengthen, amount},
    {BattleData::EFFECT_PET_FREEZE, &Blow::weaken, {80}},
};

} // namespace modifiers
} // namespace legacy
