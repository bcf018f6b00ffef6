#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// What the effects of talents and sage skills do when a fighter acts or is struck.
class EffectTriggers : BattleRules {
public:
    using BattleRules::BattleRules;

    // The filled slots of a `SkillLevel`.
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
    void SetBloodlineInstantEffect(const Value& effect, const QString& skillId, const Value& action);
    void SetBloodlineBuffOrDebuffEffect(const Value& effect, const QString& skillId);
    void SetSenjutsuInstantEffect(const Value& effect, const QString& skillId, const Value& action);
    void SetSenjutsuBuffOrDebuffEffect(const Value& effect, const QString& skillId);
};

} // namespace legacy
