#pragma once

#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/BattleProcessor.h"

namespace legacy {

// One subject of the rules. All of them work on the processor's turn, and write what they did into the attacker's
// action.
class BattleRules : protected Member {
public:
    explicit BattleRules(Context& context) : Member(context) {}
    BattleRules(const BattleRules&) = delete;

protected:
    using Key = BattleAction;

    BattleProcessor& processor = the<BattleProcessor>();
    FighterPtr &attacker = processor.attacker, &defender = processor.defender;
    const Value &attackerWeapon = processor.attackerWeapon, &attackerBackItem = processor.attackerBackItem,
                &attackerAccessory = processor.attackerAccessory;

    // A fresh roll, which succeeds so many times of a hundred.
    static bool succeeds(double percent);
    // Rounded, halves up.
    static int shareOf(double whole, double percent);
    static int cutShareOf(double whole, double percent);
    // Those of a fighter's buffs or debuffs that work now, in the order in which they came.
    static std::vector<Value::Field> activeIn(const Value& effects);
    // The attacker's, fallen or not. Pets are nobody's.
    std::vector<FighterPtr> opponents() const;

    // What a fighter wears, as the game's tables have it: missing if they don't. Its effects are
    // `gear["effect"]`: {type, duration, amount, chance}.
    Value weaponOf(const CharacterBase& fighter) const;
    Value backItemOf(const CharacterBase& fighter) const;
    Value accessoryOf(const CharacterBase& fighter) const;
    // The effects of its talents at the levels that it has learned, one after the other, as `SkillLevel::effect`.
    std::vector<Value> talentEffects(const CharacterBase& fighter) const;
};

} // namespace legacy
