#include "legacy/client/battle/rules/ActionResolution.h"
#include "legacy/client/battle/rules/EffectTriggers.h"

// The rules of a blow at their plainest, until those of the battle are there: they go before these.
namespace legacy {

[[gnu::weak]] void ActionResolution::processBattleAction()
{
    Value action = attacker->getBattleAction();
    if (action[Key::dodge].toBool() || action[Key::dmg].isNone())
        return;
    const int change = -action[Key::dmg].toInt();
    defender->updateHP(change);
    action.set(Key::dmg, change);
    appendTo(action, Key::dmgArr, damageEntry(*defender).set("dmg", change));
}

[[gnu::weak]] Value EffectTriggers::reactiveBufforDebuffTarget(const Value& action)
{
    return action;
}

[[gnu::weak]] int EffectTriggers::applySkill268HpEffect(int amount) const
{
    return amount;
}

[[gnu::weak]] int EffectTriggers::updateDamageByHitNum(const Value& /*action*/, int amount) const
{
    return amount;
}

[[gnu::weak]] void EffectTriggers::processDrainHp(const Value& /*action*/, int /*damage*/) {}

} // namespace legacy
