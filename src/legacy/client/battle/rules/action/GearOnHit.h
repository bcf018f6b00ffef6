#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

#include <span>

namespace legacy {

// What both fighters' gear does when an action hits. Most of it waits in the action for its end.
class GearOnHit : BattleRules {
public:
    using BattleRules::BattleRules;

    void act(Value action);

private:
    struct Lasting;
    void gather(std::span<const Lasting> table, Value action, const Value& effect) const;

    void confuse(Value action) const;
    void strike(Value action);
    bool isFireproof(const Value& effect) const;
    void reduceCooldown(const QString& code, int turns);

    void reactWithWeapon(Value action) const;
    void reactWith(const Value& gear, Value action) const;
};

} // namespace legacy
