#include "legacy/client/battle/rules/ActionResolution.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/battle/rules/EffectRules.h"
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

[[gnu::weak]] int EffectRules::updateHP(const FighterPtr& fighter, int change)
{
    fighter->updateHP(change);
    return change;
}

[[gnu::weak]] Value EffectRules::setDebuff(const FighterPtr& fighter, const Value& effect)
{
    Value marked = effect;
    return marked.set("resisted", !fighter->setBattleDebuff(effect));
}

[[gnu::weak]] int EffectRules::calcSkillDamage(const FighterPtr& /*fighter*/, const Value& skill) const
{
    return skill["damage"].toInt();
}

[[gnu::weak]] bool EffectRules::randomTarget()
{
    for (const FighterPtr& fighter : processor.characterArr)
        if (fighter->side != attacker->side && fighter->hp() > 0) {
            defender = fighter;
            return true;
        }
    return false;
}

[[gnu::weak]] int EffectRules::calcSenjutsuRecoverSPBonus(int base, const Effects&, const QString&) const
{
    return base;
}

[[gnu::weak]] void EffectRules::checkResurrection() {}

[[gnu::weak]] double EffectBonuses::CalculateBloodlineDodgebonus() const
{
    return 0;
}

[[gnu::weak]] double EffectBonuses::CalculateSenjutsuDodgebonus() const
{
    return 0;
}

[[gnu::weak]] void EffectBonuses::setBattleActionFeedback(const Value& action, const Value& entry)
{
    appendTo(action, Key::feedback, entry);
}

[[gnu::weak]] Value EffectTriggers::reactiveBufforDebuffTarget(const Value& action)
{
    return action;
}

} // namespace legacy
