/*
 * Applies buffs and debuffs of both sides to a blow where a size from a table is not enough:
 * conditions, CP costs, healing, cooldowns. Each of the four methods for buffs and debuffs gets
 * one effect's key and record, picks its branch by the key, and leaves the blow alone if nothing
 * matches. Changes to the damage take hold at once, so a share of the blow is taken from what
 * earlier effects have left. Costs and gains are noted for later, the attacker's on blow.action
 * and the target's on blow.entry; burnAttacker also takes them from the attacker directly.
 */
#include "legacy/client/battle/rules/RoundStart.h"
#include "legacy/client/battle/rules/damage/DamageModifiers.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"

namespace legacy {

void DamageModifiers::byAttackersBuff(Blow& blow, const QString& key, const Value& buff)
{
    const double amount = buff["amount"].toNumber();
    if (key == BattleData::EFFECT_DAMAGE_BONUS_BY_SP) {
        blow.deepen(shareOf(attacker->maxSP(), amount));
    } else if (key == BattleData::EFFECT_AMONG_ROCKS) { // until then it protects
        // Only a duration of exactly 1 brings the bonus; with a longer one this branch does
        // nothing.
        if (buff["duration"].toInt() == 1)
            blow.strengthen(amount);
    } else if (key == SenjutsuData::EFFECT_SS_CRITICAL_DMG_BONUS) {
        // Multiplying both sides avoids a division by maxHP. With amount 30 and 1000 maxHP, 299 HP
        // qualifies and 300 does not. Here `chancetoeffect` is no chance but the bonus in percent:
        // 25 scales the blow to 125.
        if (blow.action[Key::critical].toBool() && attacker->hp() * 100.0 < amount * attacker->maxHP())
            blow.scale(100 + buff["chancetoeffect"].toNumber());
    }
}

// Fear has a strength of its own, unless its effect says how much it takes.
static void weakenByFear(Blow& blow, const Value& amount, double leftOtherwise)
{
    // An amount that reads as zero or less counts as not given, and then leftOtherwise is the
    // percentage that stays: 85 takes 15 percent off.
    if (const int percent = amount.toInt(); percent > 0)
        blow.reduce(percent);
    else
        blow.scale(leftOtherwise);
}

namespace {

// Effects for which the attacker pays with so many percent of its CP.
struct CpToll {
    const char* effect;
    int percent;
};
constexpr CpToll tollsOfDebuffs[] = {{BattleData::EFFECT_LIGHTING_BUNDLE, 8},
                                     {BattleData::EFFECT_LIGHTING_BUNDLE_2, 8},
                                     {BattleData::EFFECT_LIGHTING_BUNDLE_3, 9},
                                     {BattleData::EFFECT_LIGHTING_BUNDLE_4, 9}}; // of the most that it may have
constexpr CpToll tollsOfTarget[] = {{BattleData::SKILL_268, 10}, {BattleData::SKILL_268_2, 15}}; // of what it has

} // namespace

void DamageModifiers::byAttackersDebuff(Blow& blow, const QString& key, const Value& debuff)
{
    const Value amount = debuff["amount"];
    if (key == BattleData::EFFECT_DAMAGE_REDUCTION) {
        blow.weaken(amount.toNumber());
        weakenByFear(blow, amount, 85);
    } else if (key == BattleData::EFFECT_FEAR_WEAKEN) {
        weakenByFear(blow, amount, 85);
    } else if (key == BattleData::EFFECT_INTERNAL_INJURY_FEAR_WEAKEN) {
        weakenByFear(blow, amount, 50);
    } else if (key == BattleData::EFFECT_HAMSTRING) { // its amount is a part of the common critical factor, 1.5
        // An amount of 0.3 leaves (1.5 - 0.3) / 1.5, so 80 percent of the critical hit.
        if (blow.action[Key::critical].toBool())
            blow.scale((1.5 - amount.toNumber()) / 1.5 * 100);
    } else if (key == BattleData::EFFECT_PET_WEAKEN_FIX_NUM) {
        blow.add(shareOfHit(blow, amount));
    } else if (key == BattleData::SKILL_311) {
        addTo(blow.action, Key::attackerDamageCp, amount.toInt());
    }
    // Stands outside the chain above, so it is tried for each key. The base is maxCP, so the toll
    // is the same however little the attacker has left: 8 percent of 500 is 40.
    for (const auto& [effect, percent] : tollsOfDebuffs)
        if (key == effect)
            addTo(blow.action, Key::attackerDamageCp, shareOf(attacker->maxCP(), percent));
}

void DamageModifiers::byTargetsBuff(Blow& blow, const QString& key, const Value& buff)
{
    const int amount = buff["amount"].toInt();
    if (key == SenjutsuData::EFFECT_SS_BURN_HP_CP_SP) {
        burnAttacker(blow, buff["amount"].toNumber());
    } else if (key == BattleData::SKILL_335) { // the attacker shares the pain
        // Taken before the blow changes, so that both sides use the same number. At a size of 200
        // and an amount of 30, the attacker is charged 60 and the blow becomes 60 lighter; damage
        // is negative, hence the positive add.
        const int part = shareOf(blow.size(), amount);
        blow.add(part);
        addTo(blow.action, Key::attackerDamageHp, part);
    } else if (key == BattleData::EFFECT_PET_REFLECT_ATTACK) {
        appendTo(blow.action, Key::attackerDebuff, effectEntry(BattleData::EFFECT_PET_BURN, 2, amount));
    } else if (key == BattleData::SKILL_285) {
        blow.target->reduceSkillCooldown(amount, BattleData::REDUCETYPE_SKILL, SkillData::TYPE_WIND);
    } else if (key == BattleData::EFFECT_PET_DAMAGE_TO_CP) {
        addTo(blow.entry, Key::defenderRestoreCp, shareOf(blow.size(), amount));
    }
    // Unlike the tolls of the attacker's debuffs, these go by the current CP and shrink as it runs
    // out.
    for (const auto& [effect, percent] : tollsOfTarget)
        if (key == effect)
            addTo(blow.action, Key::attackerDamageCp, shareOf(attacker->cp(), percent));
}

// By a share of all that the defender may have: at once, and again when the action ends.
void DamageModifiers::burnAttacker(Blow& blow, double percent)
{
    // The base is what the defender may have at most, not the attacker: with 2000 maxHP and 5
    // percent the attacker loses 100 HP.
    const int hp = wrapToInt32(defender->maxHP() * percent / 100), cp = wrapToInt32(defender->maxCP() * percent / 100);
    attacker->updateHP(-hp);
    attacker->updateCP(-cp);
    // SP goes only here; nothing about it is noted on the action, unlike HP and CP.
    attacker->updateSP(-wrapToInt32(defender->maxSP() * percent / 100));
    addTo(blow.action, Key::attackerDamageHp, hp);
    addTo(blow.action, Key::attackerDamageCp, cp);
}

void DamageModifiers::byTargetsDebuff(Blow& blow, const QString& key, const Value& debuff)
{
    const Value amount = debuff["amount"];
    if (key == BattleData::EFFECT_BLEEDING_FIX_NUM) {
        blow.deepen(shareOfHit(blow, amount));
    } else if (key == BattleData::EFFECT_BLOOD_DRINKER) {
        // Damage is negative, so it is turned round to make the healing positive.
        addTo(blow.action, Key::attackerRestoreHp, shareOf(-double(blow.damage), amount.toInt()));
    } else if (key == BattleData::EFFECT_REDUCE_AGILITY) {
        the<RoundStart>().checkAgility(*blow.target);
    } else if (key == SenjutsuData::EFFECT_SS_MAX_CP_CHANGE || key == SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA) {
        if (blow.target->type != CharacterBase::TYPE_ENEMY)
            blow.target->updateCP(0); // within its new limit
    } else if (key == BattleData::EFFECT_TRANSFORM) {
        // Replaces a CP loss noted for this target before, where other effects add to it.
        blow.entry.set(Key::defenderDamageCp, shareOf(blow.size(), amount.toNumber()));
    }
}

} // namespace legacy
