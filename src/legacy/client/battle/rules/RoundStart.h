#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// All that happens to the attacker before it acts.
class RoundStart : BattleRules {
public:
    using BattleRules::BattleRules;

    Value nextRound();
    void checkAgility(const CharacterBattle& fighter) const; // tells the battle client how fast it is now

private:
    struct Gain {
        int hp = 0, cp = 0;
    };

    // Effects come …
    Value checkBuff() const;
    void addCombustion(Value buffs) const;
    void checkBuffEffect(const Value& buffs);
    // … and go.
    void updateRoundBuff(Value round);
    void endBuff(const QString& key, const Value& buff, const Value& round);
    void updateRoundDebuff();
    Value checkPurify();

    // What they, gear and talents restore.
    void checkRestore(Value restore);
    Gain gainByGearAndTalents() const;
    void restoreByEffect(const QString& key, const Value& effect, bool isBuff, Value report);
    Gain gainByEffect(const QString& key, const Value& effect, bool isBuff);
    void addTalentEffect(Gain& gained, const QString& kind, double amount, bool isBuff) const;
    void gainSp();

    // In percent, of an effect that works now.
    static double pointsOf(const Value& effect)
    {
        return CharacterBase::isActive(effect) ? effect["amount"].toNumber() : 0;
    }
};

} // namespace legacy
