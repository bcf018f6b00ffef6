/*
 * Lets the defender's buffs answer the attacker's action, and adds the titan's blow where one is
 * due. The methods share the attacker's action record: one step leaves marks and amounts in it,
 * and later ones read them. `checkFeedbackEffectBefore` has to run before the damage is dealt,
 * because `DamageProcessing::processDamage` takes up its rebound percentage. `checkExtraAttack`
 * has to run after it, as it looks for a blow that hurt in the list of damage entries.
 * `checkFeedback` gathers the defender's revenge as entries first and takes the HP off the
 * attacker at the end.
 */
#include "legacy/client/battle/rules/Countermoves.h"

#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// Every call rolls anew, so asking twice about the same effect can give two different answers.
// Names are compared instead of keys, since a key may end in a skill's id, like `.skill1039`
// below. A buff without `chancetoeffect` doesn't answer at all.
std::vector<int> Countermoves::answers(const char* effect) const
{
    std::vector<int> amounts;
    for (const auto& [key, buff] : activeIn(defender->getBattleBuff()))
        if (CharacterBase::effectName(key) == effect && !buff["chancetoeffect"].isNone() &&
            succeeds(buff["chancetoeffect"].toInt()))
            amounts.push_back(buff["amount"].toInt());
    return amounts;
}

// A skill that the attacker uses on itself counts as none, so it can be neither reflected nor
// copied.
Value Countermoves::usedSkill() const
{
    const Value action = attacker->getBattleAction();
    const bool isSkill = action[Key::action].toString() == BattleData::ACTION_SKILL &&
                         attacker->getCharacterId() != defender->getCharacterId();
    return isSkill ? the<GameTables>().SKILL_DATA[action[Key::skillId].toString()] : Value();
}

// Then the defender can use no skill itself.
bool Countermoves::isTongueTied() const
{
    constexpr const char* debuffs[] = {
        BattleData::EFFECT_BUNDLE, BattleData::EFFECT_MERIDIANS_SEAL, BattleData::EFFECT_ECSTATIC_SOUND,
        BattleData::EFFECT_STUN,   BattleData::EFFECT_SLEEP,          BloodlineData::EFFECT_MERIDIAN_BLOCK,
        BattleData::SKILL_377};
    return std::ranges::any_of(debuffs, [&](const char* debuff) { return defender->isBattleDebuffActive(debuff); });
}

// ---- Before the blow.

void Countermoves::checkFeedbackEffectBefore()
{
    Value action = attacker->getBattleAction();
    if (const std::vector<int> percentages = answers(BloodlineData::EFFECT_REFLECT_DAMAGE); !percentages.empty()) {
        action.set(Key::rebound, true);
        // For now this is a percentage; `processDamage` reads it and then uses the same field for
        // the HP that the attacker loses. If several buffs answer, say with 20 and 35, the last
        // one counts: 35.
        action.set(Key::reboundDamage, percentages.back());
    }

    const Value skill = usedSkill();
    Value effect = action[Key::effect];
    const bool canReflect = !answers(BloodlineData::EFFECT_REFLECT_GENJUTSU).empty() && !isTongueTied() &&
                            skill["type"].toString() == SkillData::TYPE_GENJUTSU &&
                            skill["target"].toInt() != SkillData::TARGET_SINGLE_FRIENDLY;
    if (!canReflect || effect.isNone())
        return;
    // The effect moves from one field to the other, so that it no longer lands on the defender. A
    // mark that it was resisted must not go along with it.
    effect.set("resisted", false);
    action.set(Key::reflectEffect, effect);
    action.set(Key::effect, nullptr);
}

// ---- After it.

void Countermoves::checkFeedbackEffectAfter()
{
    // This comes before the checks for copying because it has to run for every action, also where
    // nothing can be copied.
    Value action = the<EffectTriggers>().reactiveBufforDebuffTarget(attacker->getBattleAction());
    const Value skill = usedSkill(), effect = action[Key::effect];
    if (answers(BloodlineData::EFFECT_COPY_JUTSU).empty() || skill.isNone())
        return;

    const QString type = skill["type"].toString();
    const bool isCopyable = SkillData::ALL_NINJUTSU_TYPES.contains(type) || type == SkillData::TYPE_GENJUTSU ||
                            type == SkillData::TYPE_TAIJUTSU;
    // The defender needs as much CP as the skill cost the attacker: with 80 CP it can copy a skill
    // of 80, but not one of 81.
    if (isCopyable && int(defender->cp()) >= action[Key::cp].toInt() && !isTongueTied())
        action.set(Key::copyJutsu, true);
    const bool stuns = effect["type"].toString() == BattleData::EFFECT_STUN && action[Key::stun].toBool();
    // This has the last word and takes back a copy granted just above: one that would follow a
    // stun, or one of a skill whose effect is meant for a friend.
    if (stuns || effect["target"].toInt() == SkillData::TARGET_SINGLE_FRIENDLY)
        action.set(Key::copyJutsu, false);
}

void Countermoves::checkFeedback()
{
    Value action = attacker->getBattleAction();
    // A dodged action brings no revenge, so feedback left in the record is cleared before anything
    // can strike back.
    if (action[Key::dodge].toBool()) {
        action.set(Key::feedback, nullptr);
        action.set(Key::AttackerRandomSkillSlot, 999);
        action.set(Key::DefenderRandomSkillSlot, 999);
        return;
    }
    if (attacker == defender || attacker->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF))
        return;

    const auto add = [&](const char* type, const Value& damage = {}) {
        Value entry = Value::record({{"type", type}});
        EffectBonuses::setBattleActionFeedback(action, damage.isMissing() ? entry : entry.set("damage", damage));
    };
    // The sign is dropped, as the shares below are amounts to lose. For a damage of 250 the
    // reactive force adds an entry of 75 and the berserker mode one of 250, and both can come from
    // the same action.
    const int damage = std::abs(action[Key::dmg].toInt());
    reactWithDebuff(action);
    if (reactiveForce() >= NumberUtil::getRandom())
        add(BattleData::EFFECT_REACTIVE_FORCE, shareOf(damage, 30));
    const bool isExempt = action[Key::action].toString() == BattleData::ACTION_CLASS_SKILL &&
                          action[Key::effect]["type"].toString() == BattleData::SKILL_2004;
    if (defender->isBattleBuffActive(BattleData::EFFECT_BERSERKER_MODE) && !isExempt)
        add(BattleData::EFFECT_BERSERKER_MODE, damage);
    const Value stuns = defender->getBattleBuff()[BloodlineData::EFFECT_PASSIVE_STUN + QString(".skill1039")];
    // The draw is cut to whole points, so a chance of 10 wins on 0 to 9, and a chance of 0 doesn't
    // win.
    if (CharacterBase::isActive(stuns) && int(NumberUtil::getRandom() * 100) < stuns["chancetohit"].toInt()) {
        the<EffectRules>().setDebuff(attacker, effectEntry(BattleData::EFFECT_STUN, 2));
        add(BloodlineData::EFFECT_PASSIVE_STUN);
    }
    // What the defender's loss of CP has brought about in the meantime.
    for (const Value& entry : action[Key::feedback_skipcheck])
        EffectBonuses::setBattleActionFeedback(action, entry);
    // The entries have been taken over by now. If they stayed, another call for the same action
    // would add them again.
    action.remove(Key::feedback_skipcheck);
    strikeBack(action[Key::feedback]);
}

// It takes its revenge once, on anybody but a pet.
void Countermoves::reactWithDebuff(Value action)
{
    constexpr const char* debuffs[] = {BattleData::EFFECT_STUN, BattleData::EFFECT_SLEEP, BattleData::EFFECT_BUNDLE,
                                       BattleData::EFFECT_MERIDIANS_SEAL};
    const Value revenge = defender->getBattleBuff()[BattleData::EFFECT_REACTIVE_DEBUFF];
    if (!CharacterBase::isActive(revenge) || attacker->type == CharacterBase::TYPE_PET)
        return;
    // The buff's amount becomes the duration of the debuff, whose own amount is zero. The draw
    // runs from 1 to 4, and one less is the index into the list.
    const Value debuff =
        effectEntry(debuffs[NumberUtil::randomInt(1, std::size(debuffs)) - 1], revenge["amount"].toInt(), 0);
    action.set(Key::reactiveEffect, the<EffectRules>().setDebuff(attacker, debuff));
    defender->removeBuff(BattleData::EFFECT_REACTIVE_DEBUFF);
}

// Adds up percentage points and returns a fraction to hold against a roll. With 50 in `EARTH`, 5
// from the weapon, a buff of 10 and a debuff of 8 it is 20 + 5 + 10 - 8 = 27, thus 0.27. A
// negative `EARTH` counts as zero, but the debuffs can still push the sum below it.
double Countermoves::reactiveForce() const
{
    double percent = 0.4 * std::max(0, defender->getData(DBCharacterData::EARTH).toInt());
    for (const Value& effect : attackerWeapon["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_ADD_FEEDBACK_CHANCE)
            percent += effect["amount"].toNumber();
    const auto pointsOf = [](const Value& effect, const char* field) {
        return CharacterBase::isActive(effect) ? effect[field].toInt() : 0;
    };
    const Value buffs = defender->getBattleBuff(), debuffs = defender->getBattleDebuff();
    percent += pointsOf(buffs[BattleData::EFFECT_REACTIVE_FORCE], "chance");
    percent += pointsOf(buffs[BattleData::EFFECT_PET_ENERGIZE], "amount");
    percent -= pointsOf(debuffs[BattleData::EFFECT_PET_DISORIENTED], "amount");
    percent -= pointsOf(debuffs[BattleData::SKILL_304], "amount");
    return percent / 100;
}

void Countermoves::strikeBack(const Value& feedback)
{
    // The defender must still stand to strike back; once it has fallen, its entries stay in the
    // action but cost the attacker nothing.
    for (const Value& entry : feedback)
        if (const int damage = entry["damage"].toInt(); damage != 0 && defender->hp() > 0)
            attacker->updateHP(-damage);
}

// ---- The titan.

void Countermoves::checkExtraAttack()
{
    Value action = attacker->getBattleAction();
    const bool follows = titanFollows(action);
    // The flag is written even if no titan follows, so that an earlier value in the record can't
    // pass for this turn's.
    action.set(Key::titan, follows);
    if (!follows)
        return;
    const int level = titanLevel();
    // The talent's level is itself the chance in percent: at level 7 the titan stuns 7 times of a
    // hundred.
    const bool stuns = succeeds(level);
    const int damage = titanDamage(level, action[Key::critical].toBool());
    action.set(Key::titanstun, stuns);
    // `updateHP` gives back the change that really took place, as a negative number for a loss,
    // and the action wants it as a positive one.
    action.set(Key::titanDamage, -the<EffectRules>().updateHP(defender, -damage));
    if (stuns)
        action.set(Key::titanEffect, titanStun());
}

bool Countermoves::titanFollows(const Value& action) const
{
    // The action that calls the titan has put its buff on the attacker already, and would
    // otherwise set off a blow at once.
    bool isTitans = false; // the action that calls it
    for (const char* slot : {"effect_type_1", "effect_type_2", "effect_type_3"})
        isTitans |= action[Key::action].toString() == "bloodline" &&
                    action[Key::effect][slot].toString() == BloodlineData::EFFECT_TITAN;
    const Value blows = action[Key::dmgArr];
    const bool hurt =
        std::any_of(blows.begin(), blows.end(), [](const Value& blow) { return blow["dmg"].toInt() != 0; });
    return attacker->isBattleBuffActive(BloodlineData::EFFECT_TITAN) && !isTitans && attacker->hp() > 0 &&
           defender->hp() > 0 && attacker->getCharacterId() != defender->getCharacterId() &&
           attacker->side != defender->side && !action[Key::dmg].isNone() && hurt;
}

int Countermoves::titanLevel() const
{
    int level = 0;
    for (const Value& learned : attacker->getBloodlineListArr())
        if (learned["skill_id"].toInt() == 1021)
            level = learned["level"].toInt();
    return level;
}

// The table's `skill_damage` is a percentage of the attacker's level: at level 60, 250 gives 150.
// A critical hit multiplies that by the bonus, so 1.5 makes it 225.
int Countermoves::titanDamage(int level, bool critical) const
{
    const Value skill = the<GameTables>().BLOODLINE_SKILL_DATA["bloodline_skill1021"];
    constexpr int levels = 10; // whatever else the table may have
    const int damage = shareOf(attacker->getLevel(), SkillLevel::of(skill, level, levels)["skill_damage"].toNumber());
    return critical ? wrapToInt32(damage * attacker->criticalBonus()) : damage;
}

// Easier to resist than a common stun: there is a roll for each of the defender's ways to, and then the common one.
Value Countermoves::titanStun()
{
    Value stun = effectEntry(BloodlineData::EFFECT_STUN, 2, 0);
    // The resistances must be set up before the list is read. One success among them is enough,
    // and the mark goes into `setDebuff` with the stun.
    defender->initResistance();
    for (const Value& resistance : defender->getEffectResistance())
        if (resistance["type"].toString() == BloodlineData::EFFECT_STUN && succeeds(resistance["change"].toNumber()))
            stun.set("resisted", true);
    return the<EffectRules>().setDebuff(defender, stun);
}

} // namespace legacy
