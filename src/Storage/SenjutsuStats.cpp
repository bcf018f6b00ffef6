/*
 * Adds up the passive stats of the character's talents and sage skills for the figures outside
 * battle. The entries in the character's skill lists are split into skill and level, looked up in
 * the level tables and filtered by field. `profileStat` adds the talents' share and passes the sum
 * to `sageProfileAdd`, which adds that of the sage skills. HP and CP take their sage share from
 * `statMaxHp` and `statMaxCp` instead.
 */
#include "Storage/SenjutsuStats.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/NumberUtil.h"
#include "Storage/SkillLevels.h"

namespace SenjutsuInfo {
namespace {

// The one sage skill whose level records raise maximum HP and CP by a percentage.
const QString poolRaiser = "skill_3208";

Value sageLevel(const QString& entry)
{
    // "skill_3208:4" looks up level 4 of skill_3208.
    return SenjutsuSkillLevel.getSenjutsuSkillLevels(entry.section(':', 0, 0), entry.section(':', 1, 1));
}

Value talentLevel(const QString& entry)
{
    return TalentSkillLevel.getTalentSkillLevels(entry.section(':', 0, 0), entry.section(':', 1, 1));
}

std::vector<Value> passivesOf(const Value& level, const QString& field)
{
    std::vector<Value> passives;
    for (const Value& passive : level["passive_stats"])
        if (passive["field"] == field)
            passives.push_back(passive);
    return passives;
}

double passivePct(const QString& entry, const char* levelField)
{
    // The ":" belongs to the comparison: without it, a longer id that begins with the same digits
    // would match too.
    return entry.startsWith(poolRaiser + ':') ? sageLevel(entry)[levelField].toNumber() : 0;
}

} // namespace

bool hasConditions(const Value& passive)
{
    return passive["types"].isList() || passive["skills"].isList() || passive["taijutsu"].toBool();
}

double levelFlat(const Value& level, const QString& field)
{
    double sum = 0;
    // Percentages and conditional passives are left out, so the sum holds for any attack.
    for (const Value& passive : passivesOf(level, field))
        if (passive["calc"] == "number" && !hasConditions(passive))
            sum += passive["amount"].toNumber();
    return sum;
}

double entryFlat(const QString& entry, const QString& field)
{
    return levelFlat(sageLevel(entry), field);
}

double entriesFlat(const QString& field)
{
    double sum = 0;
    for (const QString& entry : lists::split(Character.character_senjutsu_skills))
        sum += entryFlat(entry, field);
    return sum;
}

double statMaxHp(const QString& entry, double base)
{
    // The share is rounded down and the flat part is cut toward zero, each by itself. With a base
    // of 1060 and 5 percent the share is 53.
    return std::floor(base * passivePct(entry, "increase_max_hp") / 100) + std::trunc(entryFlat(entry, "max_hp"));
}

double statMaxCp(double base)
{
    // The percentages are added before the one rounding. Rounding each entry's share could lose a
    // point for every entry.
    double percent = 0;
    for (const QString& entry : lists::split(Character.character_senjutsu_skills))
        percent += passivePct(entry, "increase_max_cp");
    return std::floor(base * percent / 100) + std::trunc(entriesFlat("max_cp"));
}

// A percentage of a chance counts as points.
double profileStat(const QString& stat, double value, double base)
{
    // The passives name the pools "max_hp" and "max_cp", while callers ask for "hp" and "cp"; the
    // lookup below adds the prefix.
    const bool isPool = stat == "hp" || stat == "cp";
    const bool growsByShares = isPool || stat == "agility";
    double sum = 0;
    for (const QString& entry : lists::split(Character.character_talent_skills))
        for (const Value& passive : passivesOf(talentLevel(entry), isPool ? "max_" + stat : stat)) {
            const double amount = passive["amount"].toNumber();
            // With a base of 1060, a 5 percent passive adds 53 HP, whereas for "critical" it adds
            // 5. Shares are taken of the base, not of the growing sum, so the order of the talents
            // does not matter.
            sum += growsByShares && passive["calc"] == "percent" ? std::floor(base * amount / 100) : amount;
        }
    return sageProfileAdd(stat, value + sum);
}

// The pools have had their rise through statMaxHp and statMaxCp.
double sageProfileAdd(const QString& stat, double value)
{
    // Without this the flat "hp" or "cp" stats would be looked up here as well. SP passes through
    // unchanged too.
    if (stat == "hp" || stat == "cp" || stat == "sp")
        return value;
    double sum = 0;
    for (const QString& entry : lists::split(Character.character_senjutsu_skills))
        for (const Value& passive : passivesOf(sageLevel(entry), stat))
            if (passive["calc"] != "percent" && !hasConditions(passive))
                sum += passive["amount"].toNumber();
    return value + sum;
}

int bossLevelBonus()
{
    constexpr int most = 5;
    const int least = Character.battle.leastBossLead;
    // A least lead of 5 or more gives 5 without drawing a number.
    return least < most ? NumberUtil::randomInt(least, most) : most;
}

} // namespace SenjutsuInfo
