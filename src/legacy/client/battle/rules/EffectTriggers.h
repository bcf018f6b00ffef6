#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of talents and sage skills do when a fighter acts or is struck.
class EffectTriggers : BattleRules {
public:
    using BattleRules::BattleRules;

    // The filled slots of a `SkillLevel`: its effects, each with its `slot`, whether it was `resisted` and whether it
    // has `hit`.
    Value getBloodlineEffectArr(const Value& level) const;
    Value getSenjutsuEffectArr(const Value& level) const { return getBloodlineEffectArr(level); }
    void checkBloodlineEffect();
    void checkSenjutsuEffect();

    Value reactiveBufforDebuffTarget(const Value& action); // the same action
    int applySkill268HpEffect(int amount) const;
    double GetShadowCaptureBonus() const; // in percent
    void processDrainHp(const Value& action, int damage);
    int updateDamageByHitNum(const Value& action, int amount) const; // the share of one hit

private:
    struct Kind;
    struct Reaction;

    void trigger(const Kind& kind);
    void SetBloodlineBuffOrDebuffEffect(Value effect, const QString& skillId);
    void SetSenjutsuBuffOrDebuffEffect(Value effect, const QString& skillId);
    void place(const Value& effect);
    FighterPtr leaderOfSide() const;

    // What talents give to the defender, or to the attacker, and what they report of it.
    Value react(const Value& action, bool toDefender);
    bool comes(const Reaction& reaction, const Value& action, bool toDefender) const;
};

} // namespace legacy
