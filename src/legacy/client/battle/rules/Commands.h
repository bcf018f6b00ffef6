#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// Turns what a fighter would do into its action, with its cost and its damage, unless an effect forbids it: then the
// fighter passes.
class Commands : BattleRules {
public:
    using BattleRules::BattleRules;

    void setCharacterCommand(const Value& command);
    void setPetCommand(const Value& command);

private:
    struct Cost {
        int cpRequire = 0;
        bool withoutCp = false;
    };

    void pass() { attacker->setCommand("pass"); }
    void attackWithWeapon();
    void charge();
    void useSkill(const Value& command);
    void useClassSkill(const Value& command);

    Cost costOf(const Value& skill) const;
    Cost checkWpnReduceCp(int cost) const;
};

} // namespace legacy
