#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// All that happens to the attacker before it acts.
class RoundStart : BattleRules {
public:
    using BattleRules::BattleRules;

    Value nextRound();
    void checkAgility(const CharacterBattle& fighter); // tells the battle client how fast it is now

private:
    Value checkBuff();
    void addWeaponBuffs(Value buffs) const;
    void addCombustion(Value buffs) const;
    void updateRoundBuff(Value round);
    void updateRoundDebuff();
    Value checkPurify();
    void checkRestore(Value restored);
    void restoreByGear(Value restored);
    void restoreByBuff(const QString& key, const Value& buff, Value restored);
    void restoreByDebuff(const QString& key, const Value& debuff, Value restored);
    void gainSp();
};

} // namespace legacy
