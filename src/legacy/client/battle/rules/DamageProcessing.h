#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

struct Blow;

// Lands the attacker's action: on each target its effect first, and then the damage, after all that bends it.
class DamageProcessing : BattleRules {
public:
    using BattleRules::BattleRules;

    // Everyone the action reaches, in this order. Landing changes an effect, so each gets a copy; afterwards the
    // action has that of the defender.
    void processDamage(const std::vector<FighterPtr>& targets);

private:
    void heedBattleRules(Value action);
    void strike(Blow& blow);

    void addCriticalHit(Blow& blow) const;
    void addTalentsAndSageMode(Blow& blow);
    static void changeBeside(Blow& blow, int change);
    void reduceAndConvert(Blow& blow);
    void addClanBonus(Blow& blow) const;
    void heedElements(Blow& blow) const;
    void takeShareOfHp(Blow& blow) const;
    void delay(Blow& blow) const;
    void feedAttacker(Blow& blow) const;
    void sealOrTeach(Blow& blow) const;

    void changeHp(Blow& blow);
    void addFurtherHits(const Blow& blow) const;
    void restoreCpByPain(const Blow& blow) const;
    void restoreAttackerByLostCp(const Blow& blow) const;
    void applyEntry(Blow& blow);
    void teachSage(const Blow& blow) const;
    bool isUntouchable() const; // the attacker
};

} // namespace legacy
