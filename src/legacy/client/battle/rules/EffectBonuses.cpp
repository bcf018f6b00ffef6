/*
 * Turns the effects that lie on both fighters into numbers for one blow: HP to add to its damage,
 * HP to take off it, and fractions for the chance of a dodge. Damage comes in as a change of HP,
 * so -200 is a blow of 200 points and a bonus below 0 makes it harder. The caller applies these
 * numbers to the damage. Two of the calculations also act at once: the damage bonus can drain the
 * attacker's CP, and the conversion pays HP and CP to the defender, so a repeated call repeats
 * that.
 */
#include "legacy/client/battle/rules/EffectBonuses.h"

#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- Damage. Each sum is cut after every term.

static double pointsIn(int damage)
{
    // Healing has no points, so every percentage of it comes to 0.
    return damage < 0 ? -double(damage) : 0;
}

// A requirement lists types of skills: "fire,wind".
static bool isListed(const Value& requirement, const QString& type)
{
    // Without the first test, an empty type would match an empty requirement, which splits into
    // one empty entry. Entries must match whole, and blanks around a comma are not trimmed.
    return !type.isEmpty() && requirement.toString().split(',').contains(type);
}

int EffectBonuses::CalculateBloodlineDamagebonus(const Value& action, const Value& skill, int damage)
{
    const QString command = action[Key::action].toString(), talent = action[Key::BLSKILLID].toString();
    const QString skillType = skill["type"].toString();
    // The type that the attacker's bonuses go by. A talent has its own in the talent table; other
    // commands leave it empty, and then no bonus by type applies.
    const QString usedType = command == BattleData::ACTION_SKILL ? skillType
                             : command == "bloodline"
                                 ? the<GameTables>().BLOODLINE_SKILL_DATA["bloodline_" + talent]["type"].toString()
                                 : QString();
    int bonus = 0;
    // The percentage is of the points, not of the bonus so far, so effects add up instead of
    // compounding. For damage -200, an attacker's 20 is passed as -20 and gives -40; a defender's
    // 10 then gives +20, and -20 is left.
    const auto add = [&](double percent) { bonus = wrapToInt32(bonus + percent * pointsIn(damage) / 100); };

    for (const Value& effects : {attacker->getBattleBuff(), attacker->getBattleDebuff()})
        for (const auto& [key, effect] : activeIn(effects)) {
            const QString kind = CharacterBase::effectName(key);
            if (kind == BloodlineData::EFFECT_MODIFY_DAMAGE_ALL ||
                (kind == BloodlineData::EFFECT_MODIFY_DAMAGE_BYTYPE && isListed(effect["requirement"], usedType)) ||
                (kind == BloodlineData::EFFECT_MODIFY_DAMAGE_CRITICAL && action[Key::critical].toBool()))
                add(-effect["amount"].toNumber());
        }

    for (const bool isBuff : {true, false})
        for (const auto& [key, effect] : activeIn(isBuff ? defender->getBattleBuff() : defender->getBattleDebuff())) {
            const QString kind = CharacterBase::effectName(key);
            if (kind == BloodlineData::EFFECT_MODIFY_DEFENCE_ALL ||
                (kind == BloodlineData::EFFECT_MODIFY_DEFENCE_BYTYPE && isListed(effect["requirement"], skillType)))
                add(effect["amount"].toNumber());
            else if (isBuff && kind == BloodlineData::EFFECT_REDUCE_CP)
                drainAttacker(action, effect);
            else if (!isBuff && kind == BloodlineData::EFFECT_CAPTURE && talent == "skill1012")
                add(-300);
        }
    return bonus;
}

void EffectBonuses::drainAttacker(Value action, const Value& effect)
{
    // An amount below 0 turns the drain into a gain. The action records the change itself under
    // either key: a loss of 30 is stored as -30, a gain of 30 as 30.
    const int lost = shareOf(attacker->maxCP(), effect["amount"].toNumber());
    attacker->updateCP(-lost);
    if (lost != 0)
        action.set(lost > 0 ? Key::bl_attackerDamageCp : Key::bl_attackerRestoreCp, -lost);
}

int EffectBonuses::calculateSkillDamageReduction(int damage) const
{
    const Value buff = defender->getBattleBuff()[BattleData::EFFECT_HALFHP_DAMAGE_REDUCTION];
    if (buff.isNone() || buff["duration"].toInt() < 0) // it still helps in its last turn
        return 0;
    // A roll from 0 to below 1 gives a whole percentage from 25 to 75; 0.5 gives 50.
    const int percent = 25 + int(NumberUtil::getRandom() * 51);
    return wrapToInt32(percent * pointsIn(damage) / 100);
}

int EffectBonuses::CalculateBloodlineDamageConvert(Value action, int damage)
{
    const double points = pointsIn(damage);
    int hp = 0, cp = 0;
    for (const Value& effects : {defender->getBattleBuff(), defender->getBattleDebuff()})
        for (const auto& [key, effect] : activeIn(effects)) {
            const double gained = effect["amount"].toNumber() * points / 100;
            if (CharacterBase::effectName(key) == BloodlineData::EFFECT_CONVERT_DMG_HP)
                hp = wrapToInt32(hp + gained);
            else if (CharacterBase::effectName(key) == BloodlineData::EFFECT_CONVERT_DMG_CP)
                cp = wrapToInt32(cp + gained);
        }
    // HP and CP are each held between 0 and the points of the blow, so neither gain exceeds the
    // damage it comes from.
    hp = int(std::clamp<double>(hp, 0, points));
    cp = int(std::clamp<double>(cp, 0, points));

    if (hp > 0) {
        // The buffs that strengthen healing raise only what is restored. The answer below still
        // counts the HP before them.
        const int restored = the<EffectTriggers>().applySkill268HpEffect(hp);
        defender->updateHP(restored);
        action.set(Key::bl_defenderRestoreHp, restored);
    }
    if (cp > 0) {
        defender->updateCP(cp);
        action.set(Key::bl_defenderRestoreCp, cp);
    }
    // Together the two may exceed the blow: of 200 points, 30% to HP and 80% to CP give 60 and
    // 160, but only 200 come off, so damage never turns into healing.
    return int(std::min(points, double(hp) + cp));
}

// ---- Dodging.

double EffectBonuses::CalculateBloodlineDodgebonus() const
{
    double bonus = 0;
    // Each such effect makes its own roll, so several may count in one blow. An amount of 20 that
    // succeeds takes 0.2 off the defender's chance.
    for (const Value& effects : {attacker->getBattleBuff(), attacker->getBattleDebuff()})
        for (const auto& [key, effect] : CharacterBase::chanceEffects(effects))
            if (CharacterBase::effectName(key) == BloodlineData::EFFECT_ACCURATE &&
                succeeds(effect["chancetoeffect"].toInt()))
                bonus -= effect["amount"].toNumber() / 100;
    return bonus;
}

double EffectBonuses::CalculateSenjutsuDodgebonus() const
{
    const Value level = attacker->getBattleAction()[Key::effect];
    // The first slot with this effect decides and later ones are not looked at. Its chance is not
    // rolled but taken off whole: 30 gives -0.3.
    for (int slot = 1; slot <= SkillLevel::slots; ++slot)
        if (const Value effect = SkillLevel::effect(level, slot);
            effect["type"].toString() == SenjutsuData::EFFECT_SS_DODGE_IGNORE)
            return -effect["chancetoeffect"].toNumber() / 100;
    return 0;
}

// ---- For others.

Value EffectBonuses::getOneRandomNonPassiveEffectFromLists(const std::vector<Value>& effects) const
{
    std::vector<Value> removable;
    // Keys are tested by what they contain, so longer keys built around these two names are spared
    // as well.
    for (const Value& map : effects)
        for (const auto& [key, effect] : map.fields())
            if (!effect.isNone() && !CharacterBase::isPassive(effect) &&
                !key.contains(BattleData::EFFECT_DAMAGE_DELAY) && !key.contains(SenjutsuData::EFFECT_SENNIN_MODE))
                removable.push_back(effect);
    // The roll stays below 1, which keeps the index inside the list: with three effects, 0.7 picks
    // the last.
    return removable.empty() ? Value() : removable[size_t(NumberUtil::getRandom() * double(removable.size()))];
}

void EffectBonuses::setBattleActionFeedback(const Value& action, const Value& entry)
{
    appendTo(action, Key::feedback, entry);
}

} // namespace legacy
