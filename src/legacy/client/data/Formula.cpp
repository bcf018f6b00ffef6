/*
 * Computes a fighter's damage, agility, chances and pools from its record, effects, gear and
 * passive skills. Critical hits and dodges share `chanceOf`, HP and CP share `sizeOf`, and a
 * constant description tells each of them which elements, effects and gear count. The order of the
 * additions matters, because a percentage is taken of what has been summed up to then. Pool gear
 * and bloodline effects that have a chance are rolled anew at each call, so a caller that needs
 * one steady value must keep it.
 */
#include "legacy/client/data/Formula.h"

#include "legacy/client/base/CharacterDisplay.h"
#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

#include <algorithm>
#include <limits>
#include <span>

namespace legacy {
namespace formulas {

// What has no chance never comes.
bool succeeds(const Value& chance)
{
    // Drawn before the chance is looked at, so a missing chance uses up a random number, too. A
    // chance of 25 succeeds with a roll of up to 0.25.
    const double roll = NumberUtil::getRandom();
    return !chance.isNone() && roll <= chance.toNumber() / 100;
}

// ---- Passive skills, which only the player's kind has.
struct Passives {
    const char *learned, *type; // the fighter's list, and the field of a skill that is 0 for a passive one
};
constexpr Passives bloodline{DBCharacterData::BLOODLINE_SKILL, "bloodline_type"};
constexpr Passives senjutsu{DBCharacterData::SENJUTSU_SKILL, "senjutsu_type"};

// Both the id and the passive type must match: 7 looks for a passive "skill7". If there is none,
// the result is empty, and `passiveBonus` finds no effects in it to go through.
Value passiveSkill(const Value& skills, const Passives& kind, int number)
{
    const QString id = QString("skill%1").arg(number);
    for (const Value& skill : skills)
        if (skill["skill_id"].toString() == id && skill[kind.type].toInt() == BloodlineData::SKILL_TYPE_PASSIVE)
            return skill;
    return {};
}

// The sum of what each effect of that key is worth, by its amount.
template <class Worth>
double passiveBonus(const CharacterBase& fighter, const Value& skills, const Passives& kind, const char* effect,
                    Worth worth)
{
    // Kinds are compared by their order, so this holds only while the player's kinds lie between
    // these two constants.
    if (fighter.type < CharacterBase::TYPE_CHARACTER || fighter.type > CharacterBase::TYPE_PVPCHARACTER)
        return 0;
    // Of a learned skill, only the table's entry for exactly the learned level counts, and each of
    // its three slots that has the wanted key. `worth` is applied to each amount by itself, so
    // rounding comes before the sum: with `shareOf(160)`, two effects of 1 % bring 2 + 2, not 3.
    double bonus = 0;
    for (const Value& learned : fighter.getData(kind.learned))
        for (const Value& level : passiveSkill(skills, kind, learned["skill_id"].toInt())["effect"])
            for (int slot = 1; slot <= 3 && level["skill_level"].toInt() == learned["level"].toInt(); ++slot)
                if (level[QString("effect_type_%1").arg(slot)].toString() == effect)
                    bonus += worth(level[QString("effect_amount_%1").arg(slot)].toNumber());
    return bonus;
}

// Keeps a copy of the whole, so a size that grows afterwards doesn't change the share.
auto shareOf(double whole)
{
    return [whole](double percent) { return double(roundHalfUp(percent / 100 * whole)); };
}

// ---- Chances.
struct Influence {
    const char *buff = nullptr, *debuff = nullptr; // one of the two
    double change = 0;                             // by itself
    int percent = 0;                               // or for each point of its amount
    // Whether the amount is read as an integer; fractions of a point count only where this is
    // false.
    bool wholePoints = true;
};
// `changeBy` adds whatever stands here, so an effect that lowers the chance needs its own minus.
constexpr Influence onCritical[] = {
    {.buff = BattleData::EFFECT_CRITICAL_CHANCE_BONUS, .percent = 1},
    {.buff = BattleData::EFFECT_CRITICAL_CHANCE_BONUS_WEAPON, .percent = 1},
    {.buff = BattleData::EFFECT_FRENZY, .change = 0.2},
    {.buff = BattleData::EFFECT_BUNNY_FRENZY, .change = 0.25},
    {.buff = BattleData::EFFECT_BATTLE_BUNNY_FRENZY, .change = 0.25},
    {.buff = BattleData::EFFECT_THUNDERSTORM_MODE, .percent = 1},
    {.debuff = BattleData::EFFECT_DARK_CURSE, .change = -0.1},
    {.buff = BattleData::EFFECT_PET_ENERGIZE, .percent = 1, .wholePoints = false},
    {.debuff = BattleData::EFFECT_PET_DISORIENTED, .percent = -1, .wholePoints = false},
    {.debuff = BattleData::EFFECT_DECREASE_CRITICAL_CHANCE, .percent = -1, .wholePoints = false},
};
constexpr Influence onDodge[] = {
    {.buff = BattleData::EFFECT_DODGE_BONUS, .percent = 1},
    {.buff = BattleData::EFFECT_PET_DODGE_BONUS, .percent = 1},
    {.buff = BattleData::EFFECT_WIND_PEACE, .percent = 1},
    {.buff = BattleData::EFFECT_WIND_PEACE_2, .percent = 1},
    {.buff = BattleData::EFFECT_WIND_PEACE_3, .percent = 1},
    {.buff = BattleData::EFFECT_WIND_PEACE_4, .percent = 1},
    {.debuff = BattleData::EFFECT_DARK_CURSE, .change = -0.1},
    {.debuff = BattleData::SKILL_236, .percent = -1},
    {.buff = BattleData::EFFECT_PET_ENERGIZE, .percent = 1, .wholePoints = false},
    {.debuff = BattleData::EFFECT_PET_DISORIENTED, .percent = -1, .wholePoints = false},
};

double changeBy(const CharacterBase& fighter, const Influence& influence)
{
    // An entry must name exactly one of the two: with both set, the debuff would be passed over.
    const Value effect =
        influence.buff ? fighter.getBattleBuff()[influence.buff] : fighter.getBattleDebuff()[influence.debuff];
    if (!CharacterBase::isActive(effect))
        return 0;
    const double amount = influence.wholePoints ? effect["amount"].toInt() : effect["amount"].toNumber();
    // An amount of 15 at 1 percent gives 0.15. Where `percent` is 0, the amount doesn't matter and
    // only the fixed change remains.
    return influence.change + influence.percent * amount / 100;
}

// What the bloodline effects on a fighter bring, each by its own chance, and not those that come with passive skills.
double rolledBonus(const Value& effects, const QStringList& wanted)
{
    double bonus = 0;
    for (const auto& [key, effect] : effects.fields()) {
        // A duration that reaches the identifier marks an effect of a passive skill. `chanceOf`
        // takes those from the skill tables, so counting them here could bring them in twice.
        const bool counts = CharacterBase::isActive(effect) &&
                            effect["duration"].toInt() < BloodlineData::PASSIVE_BUFF_IDENTIFIER &&
                            effect["chancetoeffect"].toNumber() > 0;
        // The roll comes before the name is compared, so effects that aren't wanted use up a
        // random number as well. Swapping the two would change which numbers later rolls get.
        if (counts && succeeds(effect["chancetoeffect"]) && wanted.contains(CharacterBase::effectName(key)))
            bonus += effect["amount"].toNumber() / 100;
    }
    return bonus;
}

struct Chance {
    const char* element; // each point of it is worth 0.4 %
    // Only a view: the array behind it must live as long, as the constants above do.
    std::span<const Influence> influences;
    const char* passive;
    QStringList rolled;
};

double chanceOf(const CharacterBase& fighter, double base, const Chance& chance, const Value& bloodlineSkills)
{
    // 30 points add 30 * 4 / 1000 = 0.12 to the base.
    double sum = base + double(fighter.getData(chance.element).toInt()) * 4 / 1000;
    for (const Influence& influence : chance.influences)
        sum += changeBy(fighter, influence);
    sum +=
        passiveBonus(fighter, bloodlineSkills, bloodline, chance.passive, [](double amount) { return amount / 100; });
    sum += rolledBonus(fighter.getBattleBuff(), chance.rolled);
    sum += rolledBonus(fighter.getBattleDebuff(), chance.rolled);
    // Rounded to a tenth of a percent, so 0.12345 becomes 0.123. Only the lower end is limited; a
    // sum above 1 stays above it.
    return std::max(0.0, double(roundHalfUp(sum * 1000)) / 1000);
}

// ---- Pools.
struct Pool {
    const char *base, *element; // each point of it is worth 30
    int perLevel;
    // `weaponBonus` names a flat amount; the other three name percentages of the size reached when
    // their turn comes.
    const char *clanBonus, *weaponBonus, *gearShare, *passive;
};
constexpr Pool hp{.base = DBCharacterData::MAX_HP,
                  .element = DBCharacterData::EARTH,
                  .perLevel = Data::LEVEL_INC_HP,
                  .clanBonus = ClanData::CLAN_HP_BONUS,
                  .weaponBonus = BattleData::EFFECT_MAX_HP,
                  .gearShare = BattleData::EFFECT_MAX_HP_PRESENT,
                  .passive = BloodlineData::EFFECT_MAX_HP};
constexpr Pool cp{.base = DBCharacterData::MAX_CP,
                  .element = DBCharacterData::WATER,
                  .perLevel = Data::LEVEL_INC_CP,
                  .clanBonus = ClanData::CLAN_CP_BONUS,
                  .weaponBonus = BattleData::EFFECT_MAX_CP,
                  .gearShare = BattleData::EFFECT_MAX_CP_PRESENT,
                  .passive = BloodlineData::EFFECT_MAX_CP};

double sizeOf(const Pool& pool, const CharacterBase& fighter, const GameTables& tables, const Value& bloodlineSkills)
{
    // Level 1 has the base alone, so only the levels after it add `perLevel`. Ten points of the
    // element bring 300.
    double size = double(roundHalfUp(fighter.getData(pool.base).toNumber())) +
                  (fighter.getData(DBCharacterData::LEVEL).toInt() - 1) * pool.perLevel +
                  double(roundHalfUp(fighter.getData(pool.element).toNumber() * 30));
    // The clan's share is taken before any gear counts, and only for a fighter that is a
    // `CharacterDisplay`.
    if (const auto* shown = dynamic_cast<const CharacterDisplay*>(&fighter))
        size += shareOf(size)(shown->getClanEffect()[pool.clanBonus]["amount"].toInt());
    // The weapon's flat amounts come before the percentages below, which therefore raise them,
    // too.
    for (const Value& effect : tables.WEAPON_DATA[fighter.getWeapon()]["effect"])
        if (effect["type"].toString() == pool.weaponBonus && succeeds(effect["chance"]))
            size = wrapToInt32(size + effect["amount"].toNumber());
    // Back item first, then accessory, each taking its percentage of what the former has made:
    // 1000 with 10 % from both becomes 1100 and then 1210.
    for (const Value& gear :
         {tables.BACK_ITEM_DATA[fighter.getBackItem()], tables.ACCESSORY_DATA[fighter.getAccessory()]})
        for (const Value& effect : gear["effect"])
            if (effect["type"].toString() == pool.gearShare && succeeds(effect["chance"]))
                size += double(roundHalfUp(size * effect["amount"].toNumber() / 100));
    // The passive skills all take their share of this same size, gear included, so they don't
    // raise one another.
    return size + passiveBonus(fighter, bloodlineSkills, bloodline, pool.passive, shareOf(size));
}

// However much the gear in the tables may promise.
unsigned held(double size)
{
    // Converting a double that is out of range to `unsigned` is undefined, hence the limits before
    // the conversion. With the largest `int` as the top, the result also fits a signed variable.
    return unsigned(std::clamp(size, 0.0, double(std::numeric_limits<int>::max())));
}

} // namespace formulas

int Formula::randomizeValue(double value)
{
    // With 100 the bounds are 80 and 120; with 0 both are 0, and so is the result.
    const int whole = wrapToInt32(value);
    return int(roundHalfUp(NumberUtil::randomNumber(whole - whole * 0.2, whole + whole * 0.2)));
}

int Formula::calcDamage(const Value& weapon)
{
    return randomizeValue(weapon["damage"].toNumber());
}

int Formula::calcSkillDamage(const CharacterBase& fighter, const Value& skill, double doublingPoints)
{
    constexpr struct {
        const char *type, *points;
    } elements[] = {{SkillData::TYPE_FIRE, DBCharacterData::FIRE},
                    {SkillData::TYPE_WIND, DBCharacterData::WIND},
                    {SkillData::TYPE_WATER, DBCharacterData::WATER},
                    {SkillData::TYPE_LIGHTNING, DBCharacterData::LIGHTNING},
                    {SkillData::TYPE_EARTH, DBCharacterData::EARTH}};
    const double base = skill["damage"].toInt();
    // Stays 0 for a skill whose type is none of the five, which then gains nothing from an element
    // of its own.
    double elementPoints = 0;
    for (const auto& [type, points] : elements)
        if (skill["type"].toString() == type)
            elementPoints = fighter.getData(points).toInt();
    // `doublingPoints` must not be 0. With a base of 100, 20 fire points and 50 doubling points, a
    // fire skill gains 100 * 20 / 50 = 40 here and 100 * 20 * 4 / 1000 = 8 by the next line; a
    // skill of no element gains just the 8.
    const double element = base * elementPoints / doublingPoints;
    const double fire = base * fighter.getData(DBCharacterData::FIRE).toInt() * 4 / 1000;
    const double combustion = fighter.isBattleBuffActive(BattleData::EFFECT_COMBUSTION) ? base * 3 / 10 : 0;
    // Each bonus is a part of the base, not of the sum, and is rounded by itself: three bonuses of
    // 0.5 add 3. The random spread comes last and covers them all.
    return randomizeValue(base + double(roundHalfUp(element) + roundHalfUp(fire) + roundHalfUp(combustion)));
}

int Formula::calcAgility(const CharacterBase& fighter, const Value& bloodlineSkills, const Value&) const
{
    using namespace formulas;
    int agility = fighter.getData(DBCharacterData::AGILITY).toInt() +
                  (fighter.getData(DBCharacterData::LEVEL).toInt() - 1) * Data::LEVEL_INC_AGILITY +
                  fighter.getData(DBCharacterData::WIND).toInt();
    if (fighter.isBattleBuffActive(BattleData::EFFECT_AGILITY_BONUS))
        agility += fighter.getBattleBuff()[BattleData::EFFECT_AGILITY_BONUS]["amount"].toInt();
    const auto& tables = the<GameTables>();
    // These amounts are added without a roll, unlike those in `sizeOf`, so agility stays the same
    // from one read to the next while the data does.
    for (const Value& gear : {tables.BACK_ITEM_DATA[fighter.getBackItem()], tables.WEAPON_DATA[fighter.getWeapon()],
                              tables.ACCESSORY_DATA[fighter.getAccessory()]})
        for (const Value& effect : gear["effect"])
            if (effect["type"].toString() == "effect_agility")
                agility = wrapToInt32(agility + effect["amount"].toNumber());
    // Comes last, because the passive skills take their percentage of an agility that already
    // holds buff and gear.
    return agility +
           int(passiveBonus(fighter, bloodlineSkills, bloodline, BloodlineData::EFFECT_SPEED, shareOf(agility)));
}

double Formula::calcCritical(const CharacterBase& fighter, const Value& bloodlineSkills, const Value&) const
{
    using namespace formulas;
    // Built once, at the first call, and then shared; nothing in it depends on the fighter.
    static const Chance critical{
        DBCharacterData::LIGHTNING, onCritical, BloodlineData::EFFECT_CRITICAL, {BloodlineData::EFFECT_CRITICAL}};
    return chanceOf(fighter, the<CoreData>().BASE_CRITICAL_CHANCE, critical, bloodlineSkills);
}

double Formula::calcDodge(const CharacterBase& fighter, const Value& bloodlineSkills, const Value&) const
{
    using namespace formulas;
    // Capture counts only as an effect that is rolled; the passive skills are searched for the
    // dodge key alone.
    static const Chance dodge{DBCharacterData::WIND,
                              onDodge,
                              BloodlineData::EFFECT_DODGE,
                              {BloodlineData::EFFECT_DODGE, BloodlineData::EFFECT_CAPTURE}};
    return chanceOf(fighter, the<CoreData>().BASE_DODGE_CHANCE, dodge, bloodlineSkills);
}

unsigned Formula::calcHP(const CharacterBase& fighter, const Value& bloodlineSkills, const Value& senjutsuSkills) const
{
    using namespace formulas;
    // The senjutsu share is taken of the finished size, so it builds on the bloodline's: 1000 with
    // 10 % from each becomes 1100 and then 1210.
    const double size = sizeOf(hp, fighter, the<GameTables>(), bloodlineSkills);
    return held(size + passiveBonus(fighter, senjutsuSkills, senjutsu, SenjutsuData::EFFECT_SS_MAX_HP, shareOf(size)));
}

unsigned Formula::calcCP(const CharacterBase& fighter, const Value& bloodlineSkills, const Value&) const
{
    using namespace formulas;
    double size = sizeOf(cp, fighter, the<GameTables>(), bloodlineSkills);
    // The reductions cut the whole pool, passive skills included, one after the other: 10 % and 20
    // % take 1000 to 900 and then to 720, not to 700.
    for (const char* reduction : {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE, SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA})
        if (fighter.isBattleDebuffActive(reduction))
            size = wrapToInt32(size * (1 - fighter.getBattleDebuff()[reduction]["amount"].toNumber() / 100));
    return held(size);
}

unsigned Formula::calcSP(const CharacterBase& fighter)
{
    const int levels = fighter.getData(DBCharacterData::LEVEL).toInt() - SenjutsuData::SENJUTSU_LEVEL;
    // Below the senjutsu level the difference is negative. Without the lower limit, a negative sum
    // would turn into a huge unsigned number.
    return unsigned(std::max(0, SenjutsuData::SENJUTSU_MAX_SP + levels * SenjutsuData::SENJUTSU_MAX_SP_INCREMENT));
}

int Formula::getSenjutsuSlot(int level)
{
    // Four slots at the first senjutsu level and one more for each ten full levels after it, up to
    // the maximum: 25 levels on, that is 4 + 2 = 6.
    return level < SenjutsuData::SENJUTSU_LEVEL
               ? 0
               : std::min(SenjutsuData::SENJUTSU_MAX_SLOT, 4 + (level - SenjutsuData::SENJUTSU_LEVEL) / 10);
}

} // namespace legacy
