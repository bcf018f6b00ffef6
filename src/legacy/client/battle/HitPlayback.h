#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// Each time an animation strikes: what the attacker's action does is shown over the fighters, and in a network battle
// happens.
class HitPlayback : BattlePart {
public:
    using BattlePart::BattlePart;

    void attackHit_CB();
    void healTarget();

    // ---- Resistance and cooldowns
    bool checkResisted(const Value& resisted, const FighterPtr& fighter) const;
    bool haveSkill268HpEffect() const;
    void addSkillCoolDown(const Value& effect, const Value& action);

    // ---- Pools that change beside the damage
    void checkBloodlineHpCpChange(const Value& action);
    void checkSenjutsuHpCpChange(const Value& action);
    void checkReflectGenjutsu(const Value& effect);

    // ---- How much the enemies now fear the attacker
    void sethealThreat(int heal);
    void setchargeThreat();
    void setbuffThreat(const Value& effect = {});
    void setdamageThreat(int damage, const Value& effect);
    void setDebuffThreat(const Value& effect = {});

private:
    void damageTarget();
};

} // namespace legacy
