/*
 * Decides whether the attacker's action is dodged, whether it is critical and which of its effects
 * are resisted, and writes the answers into that action for later steps. `checkDodge` must run
 * first, since the other two checks read its result. Chances are fractions of 1, while effects and
 * gear carry percentages that are divided by 100 on the way. For a dodge the bonuses move the
 * chance; for a critical hit they move the roll instead. Two tables say how each effect and piece
 * of gear counts towards a dodge.
 */
#include "legacy/client/battle/rules/HitChecks.h"

#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

static constexpr const char* tutorial = "msn0"; // where every blow hits, and none too hard

// ---- Dodging.

void HitChecks::checkDodge()
{
    Value action = attacker->getBattleAction();
    // The answer is set before any way out, so no result of an earlier check survives when the
    // target is on the attacker's own side or the skill is a buff.
    action.set(Key::dodge, false);
    const Value skill = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()];
    const bool isBuff = action[Key::action].toString() == BattleData::ACTION_SKILL &&
                        skill["effect_nature"].toInt() == SkillData::NATURE_BUFF;
    if (attacker->side == defender->side || isBuff)
        return;

    const bool dodged = isDodged();
    Out::debug("BattleProcessor", dodged ? "seal enemy dogde" : "seal enemy hasn't dogde");
    if (dodged)
        rewardDodge();
    // In the tutorial a dodge that was rolled still counts as a hit.
    action.set(Key::dodge, dodged && the<Mission>().curMissionID != tutorial);
}

bool HitChecks::isDodged() const
{
    // All parts are added to the defender's own chance. With 0.1 from the defender, 0.15 from
    // effects and -0.05 from gear, the chance is 0.2 and a roll of 0.18 dodges.
    const double roll = NumberUtil::getRandom();
    double bonus = defender->dodgeBonus;
    bonus += the<EffectBonuses>().CalculateBloodlineDodgebonus();
    bonus += the<EffectBonuses>().CalculateSenjutsuDodgebonus();
    bonus += dodgeByEffects() + dodgeByGear() + dodgeByAction();
    // A defender without agility never dodges, whatever the bonuses are.
    return roll <= defender->dodge() + bonus && defender->getData(DBCharacterData::AGILITY).toInt() > 0;
}

namespace {

// These values index the array in `dodgeByEffects`, so the order of both must stay the same.
enum class Whose { AttackerBuff, AttackerDebuff, DefenderBuff, DefenderDebuff };

// What each point of an effect's amount adds to the defender's chance, in percent.
struct DodgeEffect {
    Whose whose;
    const char* effect;
    int perPoint;
    // Reads the amount as an integer instead of a number that may have a fraction.
    bool wholePoints = false;
};
// The sign tells whom a row helps: -1 favours the attacker, 1 the defender. An effect may stand
// under several owners with opposite signs, as darkness does: on the attacker it makes a dodge
// likelier, on the defender less likely.
constexpr DodgeEffect dodgeEffects[] = {
    {Whose::AttackerBuff, BattleData::EFFECT_THUNDERSTORM_MODE, -1},
    {Whose::AttackerBuff, BattleData::SKILL_234, -1},
    {Whose::AttackerBuff, BattleData::EFFECT_PET_ATTENTION, -1, true},
    {Whose::AttackerBuff, BattleData::EFFECT_PET_LIGHTNING, -1, true},
    {Whose::AttackerBuff, BattleData::EFFECT_ACCURATE, -1, true},
    {Whose::AttackerBuff, BloodlineData::EFFECT_DMG_BONUS_AND_DODGE_REDUCTION, -1, true},
    {Whose::AttackerDebuff, BattleData::EFFECT_BLIND, 1},
    {Whose::AttackerDebuff, BattleData::EFFECT_ALL_CP_BLIND, 1},
    {Whose::AttackerDebuff, BattleData::EFFECT_PET_BLIND, 1},
    {Whose::AttackerDebuff, BattleData::EFFECT_DARKNESS, 1, true},
    {Whose::AttackerDebuff, BattleData::EFFECT_ACCURATE_WEAPON, 1, true},
    {Whose::DefenderBuff, BattleData::EFFECT_ALL_CP_DODGE_BONUS, 1, true},
    {Whose::DefenderBuff, BattleData::EFFECT_DODGE_BONUS, 1, true},
    {Whose::DefenderBuff, BattleData::EFFECT_PET_DODGE_BONUS, 1, true},
    {Whose::DefenderDebuff, BattleData::EFFECT_DODGE_REDUCTION, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_LIGHTING_BUNDLE, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_LIGHTING_BUNDLE_2, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_LIGHTING_BUNDLE_3, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_LIGHTING_BUNDLE_4, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_CLEARBUFF_DODGEREDUCTION, -1},
    {Whose::DefenderDebuff, BattleData::EFFECT_DARKNESS, -1, true},
    {Whose::DefenderDebuff, BattleData::SKILL_342, -1, true},
};

// The same for what the attacker wears.
struct DodgeGear {
    const char* effect;
    int perPoint;
    // Whether the row counts on the weapon, and whether it counts on the back item and the
    // accessory.
    bool onWeapon = true, elsewhere = true;
};
constexpr DodgeGear dodgeGear[] = {
    {BattleData::EFFECT_ADD_DODGE_BONUS, 1, true, false},       {BattleData::EFFECT_ADD_DODGE_RANDOM, -1},
    {BattleData::EFFECT_REDUCE_DODGE_RANDOM, 1, false, true},   {BattleData::EFFECT_ADD_DODGE_REDUCTION, -1},
    {BattleData::EFFECT_ADD_DODGERE_ABOVE_HP, -1, true, false},
};

// As a fraction this is a thousand times certainty, so no sum of ordinary bonuses can bring the
// chance back above 0.
constexpr double beyondAllChance = 1000;

} // namespace

double HitChecks::dodgeByEffects() const
{
    // In the order of `Whose`.
    const Value effects[] = {attacker->getBattleBuff(), attacker->getBattleDebuff(), defender->getBattleBuff(),
                             defender->getBattleDebuff()};
    double percent = 0;
    // Percentages are summed first and divided once at the end: a blinded attacker with 20 and a
    // defender with a reduction of 15 leave 5, which is 0.05.
    for (const DodgeEffect& row : dodgeEffects) {
        const Value effect = effects[int(row.whose)][row.effect];
        if (CharacterBase::isActive(effect))
            percent += row.perPoint * (row.wholePoints ? effect["amount"].toInt() : effect["amount"].toNumber());
    }

    const Value buffs = attacker->getBattleBuff();
    // At exactly 100 this buff rules out any dodge, and the rest is not looked at. With any other
    // amount it only counts through its row in the table.
    if (const Value sure = buffs[BattleData::SKILL_234]; CharacterBase::isActive(sure) && sure["amount"] == 100)
        return -beyondAllChance;
    const Value despair = buffs[SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION];
    const Value spirit = buffs[SenjutsuData::EFFECT_SS_SPIRIT_MODE];
    // This one counts only while the attacker's HP is at or below the percentage in the second
    // buff, which merely has to be present. With 300 of 1000 HP, an amount of 30 is just met.
    if (CharacterBase::isActive(despair) && !spirit.isNone() &&
        attacker->hp() * 100.0 <= spirit["amount"].toNumber() * attacker->maxHP())
        percent -= despair["amount"].toNumber();
    return percent / 100;
}

double HitChecks::dodgeByGear() const
{
    double percent = 0;
    for (const Value* gear : {&attackerWeapon, &attackerBackItem, &attackerAccessory})
        for (const Value& effect : (*gear)["effect"])
            for (const DodgeGear& row : dodgeGear) {
                const bool counts = gear == &attackerWeapon ? row.onWeapon : row.elsewhere;
                if (!counts || effect["type"].toString() != row.effect)
                    continue;
                // For this effect the chance is no probability but a share of HP that the attacker
                // must still have: with 80 and a maximum of 1000, it counts from 800 HP up.
                const bool isForTheStrong = row.effect == QString(BattleData::EFFECT_ADD_DODGERE_ABOVE_HP);
                if (!isForTheStrong || int(attacker->hp()) >= shareOf(attacker->maxHP(), effect["chance"].toNumber()))
                    percent += row.perPoint * effect["amount"].toNumber();
            }
    return percent / 100;
}

// Some actions can hardly be dodged, or not at all.
double HitChecks::dodgeByAction() const
{
    const Value action = attacker->getBattleAction();
    const QString kind = action[Key::action].toString(), effect = action[Key::effect]["type"].toString();
    const bool isSkill = kind == BattleData::ACTION_SKILL;
    // A hit chance this high rules out a dodge altogether, whatever else is added.
    if (isSkill && action[Key::skill_hit_chance].toInt() >= 999)
        return -beyondAllChance;
    const bool isSure = (isSkill && effect == BattleData::EFFECT_HUNDRED_PERCENT_ATTACK) ||
                        (kind == BattleData::ACTION_CLASS_SKILL && effect == BattleData::SKILL_2004);
    // Unlike the case above, this takes off just 1, so a strong defender keeps a chance: 0.6 with
    // bonuses of 0.5 still leaves 0.1.
    return isSure ? -1 : 0;
}

void HitChecks::rewardDodge()
{
    // The reward is not placed on the defender here. It goes into the attacker's action, in the
    // list of buffs for the defender, with the weapon's own duration and amount.
    for (const Value& effect : weaponOf(*defender)["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_DODGE_SUCCESS_DAMAGE_BONUS)
            appendTo(attacker->getBattleAction(), Key::defenderBuff,
                     effectEntry(BattleData::EFFECT_DAMAGE_BONUS, effect["duration"].toInt(), effect["amount"]));
}

// ---- Critical hits.

void HitChecks::checkCritical()
{
    const double roll = NumberUtil::getRandom(), chance = attacker->critical();
    Value action = attacker->getBattleAction();
    // A blow that was dodged cannot be critical, nor can an action that carries no damage at all.
    const bool mayBe = !action[Key::dodge].toBool() && !action[Key::dmg].isNone();
    const bool isCritical = mayBe && bendCriticalRoll(roll) <= chance;
    action.set(Key::critical, isCritical && the<Mission>().curMissionID != tutorial);
}

// The lower the roll, the better.
double HitChecks::bendCriticalRoll(double roll) const
{
    const Value buffs = attacker->getBattleBuff();
    // Percentages come off the roll, which helps as much as adding them to the chance: an amount
    // of 20 turns a roll of 0.35 into 0.15, and that is critical at a chance of 0.2. A buff that
    // is not active changes nothing.
    const auto lowerBy = [&](const char* buff, const char* field, const char* trace = nullptr) {
        if (!attacker->isBattleBuffActive(buff))
            return;
        roll -= buffs[buff][field].toNumber() / 100;
        if (trace)
            Out::debug("BattleProcessor", trace + QString::number(roll));
    };

    if (attacker->isBattleDebuffActive(BattleData::EFFECT_DISTRACT))
        roll += attacker->getBattleDebuff()[BattleData::EFFECT_DISTRACT]["amount"].toNumber(); // not a percentage
    if (attacker->isBattleBuffActive(BattleData::EFFECT_CRIT_CHANCE_DMG))
        roll -= 0.15; // its amount is for the damage
    for (const char* buff : {BattleData::EFFECT_ADD_CRITICAL_CHANCE, BattleData::EFFECT_LOW_HP_CRITICAL_BONUS})
        lowerBy(buff, "amount", "EFFECT_LOW_HP_CRITICAL_BONUS rNum >> ");
    lowerBy(SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION, "amount");
    // Here the amount is a limit for HP, in percent, and the bonus itself stands in another field.
    // The attacker must be strictly below the limit, so a missing buff, with a limit of 0, never
    // counts.
    const double threshold = buffs[SenjutsuData::EFFECT_SS_CRITICAL_CHANCE_BONUS]["amount"].toNumber();
    if (attacker->hp() * 100.0 < threshold * attacker->maxHP())
        lowerBy(SenjutsuData::EFFECT_SS_CRITICAL_CHANCE_BONUS, "chancetoeffect",
                "EFFECT_SS_CRITICAL_CHANCE_BONUS rNum >> ");

    // All three pieces count alike, and their bonuses add up.
    for (const Value* gear : {&attackerWeapon, &attackerBackItem, &attackerAccessory})
        for (const Value& effect : (*gear)["effect"])
            if (effect["type"].toString() == BattleData::EFFECT_ADD_CRITICAL_CHANCE)
                roll -= effect["amount"].toNumber() / 100;

    const bool isSure = attacker->getBattleAction()[Key::effect]["type"].toString() == BattleData::SKILL_304 &&
                        attacker->isBattleBuffActive(BattleData::SKILL_302);
    // This skill together with its buff replaces everything above: a roll of 0 is critical at any
    // chance from 0 up.
    return isSure ? 0 : roll;
}

// ---- Resistance.

// A plain stun goes by the defender's own roll, which is made here. The effects of talents and sage skills are marked
// one by one.
void HitChecks::checkStun()
{
    Value action = attacker->getBattleAction();
    const bool hits = !action[Key::dodge].toBool();
    // Set for every action that was not dodged, even one that carries no stun; it only says that a
    // stun would arrive.
    action.set(Key::stun, hits);
    if (!hits)
        return;
    // Both fighters drop their old resistances before new ones are set up, so the loop below works
    // with those made for this action.
    defender->reseteffectResistance();
    attacker->reseteffectResistance();
    defender->initResistance();
    attacker->initResistance();

    const QString kind = action[Key::action].toString();
    Value effect = action[Key::effect];
    if (effect.isNone() || (kind != "bloodline" && kind != "senjutsu"))
        return;
    // Each resistance rolls once, and the result goes to every slot of its type: two slots with
    // the same effect are resisted together or not at all. Slots without a matching resistance get
    // no mark here. `EffectTriggers::getBloodlineEffectArr` later reads these marks by slot
    // number.
    for (const Value& resistance : defender->getEffectResistance()) {
        const bool resists = succeeds(resistance["change"].toNumber());
        for (int slot = 1; slot <= SkillLevel::slots; ++slot)
            if (const Value type = effect[QString("effect_type_%1").arg(slot)];
                !type.toString().isEmpty() && type.toString() == resistance["type"].toString())
                effect.set(QString("effect_resisted_%1").arg(slot), resists);
    }
}

} // namespace legacy
