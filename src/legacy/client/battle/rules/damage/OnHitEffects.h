/*
 * Turns the one effect that an action carries into changes of the fighters, the blow and the
 * effect's own record. land() is the only way in; it picks one of the private handlers by the
 * effect's type. They all have the same signature, so that a table can point to them.
 */
#pragma once

#include "legacy/client/battle/rules/BattleRules.h"
#include "legacy/client/battle/rules/damage/Blow.h"

namespace legacy {

// What the action's effect does to a target that is hit. Its record says afterwards what came of it: `resisted`, what
// it took (`damageHp`, `damageCp`), and whether there was more to it (`extraEffect`).
class OnHitEffects : BattleRules {
public:
    using BattleRules::BattleRules;

    // The blow needs its target and action set; the attacker comes from BattleRules.
    void land(Blow& blow);

private:
    // Defined in the source file, as only land() uses it.
    struct Landing;
    // Rolls the dice, so two calls may answer differently.
    bool isFireproof(const CharacterBase& target) const;

    // The common way to set a debuff, on which several other handlers build.
    void afflict(Blow& blow, Value effect);
    // Goes straight to the target, without EffectRules.
    void strengthen(Blow& blow, Value effect) { blow.target->setBattleBuff(effect); }
    void transform(Blow& blow, Value effect) { blow.target->setBattleDebuff(effect); }
    void stun(Blow& blow, Value effect);
    void burn(Blow& blow, Value effect);
    void blind(Blow& blow, Value effect);

    void drainHp(Blow& blow, Value effect);
    void drainCp(Blow& blow, Value effect);
    void drainCpAndConfuse(Blow& blow, Value effect);
    void drainHpAndCp(Blow& blow, Value effect);
    void suckCp(Blow& blow, Value effect);
    void frightenAwayCp(Blow& blow, Value effect);
    // Not a handler but a helper for those that take CP; the caller works out the amount.
    void takeCp(const Blow& blow, Value effect, int amount);

    void injureAndFrighten(Blow& blow, Value effect);
    void injureAndDarken(Blow& blow, Value effect);
    void injureAndBleed(Blow& blow, Value effect);
    void healInDarkness(Blow& blow, Value effect);

    void hinderWind(Blow& blow, Value effect);
    void hinderLightning(Blow& blow, Value effect);
    void hinderFire(Blow& blow, Value effect);
    void hinderEarth(Blow& blow, Value effect);

    void clearDebuffs(Blow& blow, Value effect);
    void clearAndStun(Blow& blow, Value effect);
    void clearBuffs(Blow& blow, Value effect);
    void clearOneAnother(Blow& blow, Value effect);
    void clearAllAndBurnCp(Blow& blow, Value effect);
    void clearPickedAndBurnCp(Blow& blow, Value effect);
    void burnCp(Blow& blow, Value effect);
    void refresh(Blow& blow, Value effect);
    void strikeFinally(Blow& blow, Value effect);
    void delayDamage(Blow& blow, Value effect);
};

} // namespace legacy
