/*
 * Carries out the effects that an action brings along, for talents and sage skills alike. The
 * numbered slots of the action are unfolded into a list, one roll decides which effects hit, and
 * each hit either acts at once or is placed on a fighter to last. Whether a slot hit is written
 * back into the action. The marks for resisted effects are read from the action, so
 * `HitChecks::checkStun` has to come before. The amounts at the end serve the damage of a blow:
 * stronger healing, draining, and the share of a single hit.
 */
#include "legacy/client/battle/rules/EffectTriggers.h"

#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/action/SageEffects.h"
#include "legacy/client/battle/rules/action/TalentEffects.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

#include <span>

namespace legacy {

// ---- The effects of an action.

Value EffectTriggers::getBloodlineEffectArr(const Value& level) const
{
    // Empty slots are left out, so an effect's place in the list says nothing about its slot: with
    // slots 1 and 3 filled there are two effects, numbered 1 and 3. `trigger` needs that number to
    // write its result back.
    Value effects = Value::list();
    for (int slot = 1; slot <= SkillLevel::slots; ++slot)
        if (Value effect = SkillLevel::effect(level, slot); !effect["type"].toString().isEmpty())
            effects.push(effect.set("slot", slot)
                             .set("resisted", level[QString("effect_resisted_%1").arg(slot)].toBool())
                             .set("hit", false));
    return effects;
}

// What sets talents and sage skills apart for `trigger`: where the action keeps the skill's id,
// which sums it resets, what handles an effect without duration, and what handles one that lasts.
struct EffectTriggers::Kind {
    Key::Key skillId;
    std::span<const Key::Key> sums;
    std::function<void(const Value& effect, Value action)> act;
    void (EffectTriggers::*last)(Value effect, const QString& skillId);
};

void EffectTriggers::checkBloodlineEffect()
{
    static constexpr Key::Key sums[] = {Key::bl_attackerRestoreHp, Key::bl_attackerRestoreCp, Key::bl_attackerDamageHp,
                                        Key::bl_attackerDamageCp,  Key::bl_defenderRestoreHp, Key::bl_defenderRestoreCp,
                                        Key::bl_defenderDamageHp,  Key::bl_defenderDamageCp};
    trigger({Key::BLSKILLID, sums, std::bind_front(&TalentEffects::SetBloodlineInstantEffect, &the<TalentEffects>()),
             &EffectTriggers::SetBloodlineBuffOrDebuffEffect});
}

void EffectTriggers::checkSenjutsuEffect()
{
    static constexpr Key::Key sums[] = {
        Key::sen_attackerRestoreHp, Key::sen_attackerRestoreCp, Key::sen_attackerRestoreSp, Key::sen_attackerDamageHp,
        Key::sen_attackerDamageCp,  Key::sen_attackerDamageSp,  Key::sen_defenderRestoreHp, Key::sen_defenderRestoreCp,
        Key::sen_defenderRestoreSp, Key::sen_defenderDamageHp,  Key::sen_defenderDamageCp,  Key::sen_defenderDamageSp};
    trigger({Key::SENSKILLID, sums, std::bind_front(&SageEffects::SetSenjutsuInstantEffect, &the<SageEffects>()),
             &EffectTriggers::SetSenjutsuBuffOrDebuffEffect});
}

// One roll is for all effects: what is likelier comes whenever the others do. A dodge stops them, unless all of them
// are for the attacker's own side.
void EffectTriggers::trigger(const Kind& kind)
{
    static const QList<int> ownSide{BloodlineData::TARGET_SELF, BloodlineData::TARGET_ARRACKER_DEBUFF,
                                    BloodlineData::TARGET_MAIN_CHARACTER_BUFF};
    Value action = attacker->getBattleAction(), level = action[Key::effect];
    const Value effects = getBloodlineEffectArr(level);
    const double roll = NumberUtil::getRandom();
    // One effect aimed at anyone else is enough for a dodge to stop the whole list, even the parts
    // meant for the attacker.
    const bool reaches = !action[Key::dodge].toBool() ||
                         std::all_of(effects.begin(), effects.end(),
                                     [](const Value& effect) { return ownSide.contains(effect["target"].toInt()); });

    // The sums start at 0 before any effect acts, and stay there if nothing hits, so nothing of an
    // earlier pass remains in them.
    for (const Key::Key sum : kind.sums)
        action.set(sum, 0);
    for (Value effect : effects) {
        // With a roll of 0.4, an effect with a chance of 50 hits and one with 30 does not.
        const bool hits = reaches && roll <= effect["chancetohit"].toNumber() / 100;
        if (hits && effect["duration"].toInt() == 0)
            kind.act(effect, action);
        else if (hits)
            (this->*kind.last)(effect, action[kind.skillId].toString());
        effect.set("hit", hits);
        level.set(QString("effect_hit_%1").arg(effect["slot"].toInt()), hits);
    }
}

// ---- Those that last.

void EffectTriggers::SetBloodlineBuffOrDebuffEffect(Value effect, const QString& skillId)
{
    // The name is kept because placing the effect replaces its type with a key made from name,
    // skill and requirement, and the check at the end needs the plain name.
    const QString name = effect["type"].toString();
    // Against a captured defender this skill counts threefold: 10 becomes 30. It happens before
    // the effect is handed out, so a leader gets the larger amount as well.
    if (skillId == "skill1011" && defender->isBattleDebuffActive(BloodlineData::EFFECT_CAPTURE))
        effect.set("amount", effect["amount"].toNumber() * 3);
    if (effect["target"].toInt() != BloodlineData::TARGET_MAIN_CHARACTER_BUFF)
        place(effect.set("type", BloodlineData::keyOf(name, skillId, effect["requirement"].toString())));
    else if (const FighterPtr leader = leaderOfSide())
        leader->SetBloodlineBuffOrDebuffEffect(effect, skillId);
    // A leader receives the effect with its plain type and the skill's id, not with the key.
    if (name == BloodlineData::EFFECT_MAX_CP_RECOVER)
        defender->updateCP(0); // within its maximum, which may have fallen
}

void EffectTriggers::SetSenjutsuBuffOrDebuffEffect(Value effect, const QString& skillId)
{
    // One skill does something else to the poisoned.
    const bool isPoisoned = defender->isBattleDebuffActive(BattleData::EFFECT_POISON);
    // The skill carries two versions of one effect, and this names the one to leave out: the
    // poisoned get only the extra version, all others only the plain one.
    const char* otherwise =
        isPoisoned ? SenjutsuData::EFFECT_SS_MAX_CP_CHANGE : SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA;
    if (skillId == "skill3103" && effect["type"].toString() == otherwise)
        return;
    if (effect["target"].toInt() != SenjutsuData::TARGET_MAIN_CHARACTER_BUFF)
        place(effect);
    else if (const FighterPtr leader = leaderOfSide())
        leader->SetSenjutsuBuffOrDebuffEffect(effect, skillId);
}

// What is for the main character helps the player, and on the other side whoever uses it.
FighterPtr EffectTriggers::leaderOfSide() const
{
    return attacker->side == BattleData::SIDE_HOSTILE ? attacker : FighterPtr(the<Party>().getMainChar());
}

void EffectTriggers::place(const Value& effect)
{
    // Sage effects come through here as well, so their target numbers must agree with those of the
    // talents. A target without a case places nothing.
    switch (effect["target"].toInt()) {
    case BloodlineData::TARGET_SELF: attacker->setBattleBuff(effect); break;
    case BloodlineData::TARGET_ENEMY: defender->setBattleDebuff(effect); break;
    case BloodlineData::TARGET_ENEMY_ALL:
        for (const FighterPtr& fighter : opponents())
            fighter->setBattleDebuff(effect);
        break;
    case BloodlineData::TARGET_ARRACKER_DEBUFF: attacker->setBattleDebuff(effect); break;
    case BloodlineData::TARGET_SELF_AND_ENEMY_DEBUFF:
        defender->setBattleDebuff(effect);
        attacker->setBattleDebuff(effect);
        break;
    }
}

// ---- Amounts.

int EffectTriggers::applySkill268HpEffect(int amount) const
{
    // Several buffs build on each other: with two of 20, 100 becomes 120 and then 144. The
    // attacker's buffs count here, whoever is being healed.
    for (const auto& [key, buff] : activeIn(attacker->getBattleBuff()))
        if (key == BattleData::SKILL_268 || key == BattleData::SKILL_268_2)
            amount = cutShareOf(amount, 100 + buff["amount"].toNumber());
    return amount;
}

void EffectTriggers::processDrainHp(const Value& action, int damage)
{
    // A drain depends on the damage done, which `trigger` does not know, so it is run apart, once
    // for each slot that drains.
    for (const Value& effect : getBloodlineEffectArr(action[Key::effect]))
        if (effect["type"].toString() == BloodlineData::EFFECT_DRAIN_HP)
            the<TalentEffects>().drainHp(effect, damage, action);
}

int EffectTriggers::updateDamageByHitNum(const Value& action, int amount) const
{
    const bool isSkill = action[Key::action].toString() == BattleData::ACTION_SKILL;
    const int hits = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()]["skill_hit_num"].toInt();
    // Only skills are split, and only from two hits up, which also keeps a missing count of 0 from
    // dividing. -100 over three hits gives -33 each, so the hits need not add up to the whole.
    return isSkill && hits > 1 ? int(roundHalfUp(double(amount) / hits)) : amount;
}

} // namespace legacy
