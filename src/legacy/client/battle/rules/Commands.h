#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Turns what a fighter would do into its action, with its cost and its damage. What an effect forbids, and what it
// can't pay for, becomes a pass.
class Commands : BattleRules {
public:
    using BattleRules::BattleRules;

    void setCommand(const Value& command); // only the player's counts: all others choose for themselves
    void setCharacterCommand(const Value& command);

private:
    struct Cost {
        int cpRequire = 0;
        bool withoutCp = false;
    };

    // ---- Who chooses.
    void setPetCommand();
    void setComputerCommand();
    void takeOwnAction();
    void aimAsShown();

    // ---- What was chosen.
    void pass() { attacker->setCommand("pass"); }
    void attackWithWeapon();
    void useClassSkill(const Value& command);
    bool isUnder(std::initializer_list<const char*> debuffs) const; // the attacker, any of them
    static Value effectOf(const Value& source);                     // of a skill or a piece of gear

    // ---- Skills.
    void useSkill(const Value& command);
    bool isBarred(const Value& skill) const;
    Cost costOf(const Value& skill) const;
    Cost checkWpnReduceCp(int cost) const;
    void prepareEffect(Value action, const Value& skill);
    void healMember(Value action);
    void strikeItself(Value action, const Value& skill);
};

} // namespace legacy
