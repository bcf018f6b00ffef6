#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effect that an action carries does when the action hits, to the one defender that it was meant for and to
// the attacker. Other effects land on everyone who is struck, with the damage.
//
// The effect's record says afterwards what came of it: `resisted`, whether its chance came (`activated`), and what was
// taken and given (`damageHp`, `damageCp`, `flameEaten`, `restoreHp`).
class ActionEffects : BattleRules {
public:
    using BattleRules::BattleRules;

    void land(Value action);

private:
    struct Landing;

    // ---- A debuff, at once.
    void afflict(Value action, Value effect);
    void afflictBy(double percent, Value action, Value effect);
    void freeze(Value action, Value effect) { afflictBy(effect["amount"].toNumber(), action, effect); }
    void bleed(Value action, Value effect) { afflictBy(effect["chance"].toInt(), action, effect); }
    void afflictByChance(Value action, Value effect);
    void chain(Value action, Value effect);
    void stunTwice(Value action, Value effect);

    // ---- At the end of the action.
    void buffAttacker(Value action, Value effect);
    void clearAndBuffAttacker(Value action, Value effect);
    void goBerserk(Value action, Value effect);
    void calmSide(Value action, Value effect);
    void exciteFire(Value action, Value effect);
    void buffDefender(Value action, Value effect);
    void guardAndProtect(Value action, Value effect);
    void weakenDefender(Value action, Value effect);
    void hinderWater(Value action, Value effect);

    // ---- Other effects end.
    void clearBuffs(Value action, Value effect);
    void clearBuffsByChance(Value action, Value effect);
    void afflictAndClear(Value action, Value effect);
    void weakenAndClear(Value action, Value effect);
    void purify(Value action, Value effect);
    void wakeUp(Value action, Value effect);
    void pickEffects(Value action, Value effect);

    // ---- Pools and cooldowns.
    int takeHp(int amount);
    void takeCp(Value effect, int amount);
    void burnHp(Value action, Value effect);
    void burnHpAndCp(Value action, Value effect);
    void burnCp(Value action, Value effect);
    void eatFlames(Value action, Value effect);
    void haunt(Value action, Value effect);
    void slow(Value action, Value effect);
    void slowOne(Value action, Value effect);
    void drainHp(Value action, Value effect);
    void drainCp(Value action, Value effect);
    void spend(Value action, Value effect);
    void restoreCp(Value action, Value effect);
    void dedicate(Value action, Value effect);
    void rage(Value action, Value effect);
    void kill(Value action, Value effect);
    void halve(Value action, Value effect);
};

} // namespace legacy
