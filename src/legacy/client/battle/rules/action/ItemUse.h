#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What a consumable does for the attacker, and now and then to a boss.
class ItemUse : BattleRules {
public:
    using BattleRules::BattleRules;

    void use(Value action);

private:
    enum class Gives;
    struct Kind;
    struct Restored {
        int hp = 0, cp = 0, petCp = 0;
    };

    Restored open(Value action, const Kind& kind, const Value& item);
    static int portionOf(Gives gives, double maximum, double amount);
    void clearAndProtect(Value action, const Value& item);
    void spy(Value action, const Value& item);
    void seal(Value action, const Value& item);
    void addByGear(Restored& restored) const;
    void addByTalents(Restored& restored) const;
    void restore(Value action, const Restored& restored);
};

} // namespace legacy
