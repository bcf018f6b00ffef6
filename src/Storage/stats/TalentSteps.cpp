/*
 * Raises a running stat by what the character's talents and sage skills give. afterSteps feeds the
 * value through a list of steps, each of which looks up its own numbers. Some steps add points,
 * some a percentage of the value, and some count how often an amount fits into the maximum HP or
 * CP. The steps keep no state, but they read Character and StatManager afresh, so the same value
 * can give another answer once the skills have changed.
 */
#include "Storage/stats/TalentSteps.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/SenjutsuStats.h"
#include "Storage/StatManager.h"
#include "Storage/stats/LevelValues.h"
#include "platform/data/Numbers.h"

namespace talents {
namespace {

// Percentages.
const LevelValues talentMaxHPByMaxCP = {{"skill_1052", {5, 6, 6, 7, 7, 8, 8, 9, 9, 10}}};
const LevelValues talentMaxHPByLvl = {{"skill_1003", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
const LevelValues senjutsuMaxHPByLvl = {{"skill_3001", {5, 5, 6, 6, 7, 8, 9, 10, 11, 12}}};
// The one percentage table with two talents. withShares rounds the share of each by itself.
const LevelValues talentMaxCPByLvl = {{"skill_1010", {2, 4, 6, 8, 10, 12, 14, 16, 18, 20}},
                                      {"skill_1061", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
const LevelValues agilityRate = {{"skill_1003", {1, 2, 3, 4, 6, 8, 11, 14, 17, 20}}};

// Points.
const LevelValues talentMaxHPFixedByLvl = {{"skill_1046", {100, 200, 300, 400, 450, 500, 550, 600, 650, 800}}};
const LevelValues talentCriticalByLvl = {{"skill_1009", {1, 1, 1, 2, 2, 3, 3, 4, 4, 5}}};
const LevelValues talentPurifyByTalent = {{"skill_1061", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
const LevelValues talentAccuracyByLvl = {{"skill_1006", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
// Multiplied with the steps from hpPerAgilityStep for the same entry, so both tables must list the
// same talents.
const LevelValues agilityPerStep = {{"skill_1119", {1, 1, 1, 1, 1, 1, 1, 1, 1, 2}}};

// How much of a pool makes one step.
const LevelValues hpPerAgilityStep = {{"skill_1119", {900, 860, 820, 780, 740, 700, 660, 620, 570, 500}}};
const LevelValues talentPurifyByLvlCP = {{"skill_1051", {1100, 1050, 1000, 950, 900, 850, 800, 750, 725, 700}}};
const LevelValues talentPurifyByLvlHP = {{"skill_1102", {1100, 1075, 1050, 1025, 1000, 975, 950, 900, 800, 700}}};

// Its level is the dodge that it gives, without a limit.
const QString dodgeTalent = "skill_1006";

// Asks for the finished figure of a pool. A step that calls this must not take part in calculating
// that same pool, or the calculation would call itself.
double maximum(const QString& pool)
{
    return StatManager.calculate_stats_with_data(pool).toNumber();
}

// Rounds to the nearest step: 5000 HP at 900 a step are 5.56, so 6 steps. With a perStep of 0
// there is no division, and the pool isn't calculated at all.
double stepsIn(const QString& pool, double perStep)
{
    return perStep > 0 ? double(roundHalfUp(maximum(pool) / perStep)) : 0;
}

// Each entry's share is taken of the same value, and rounded down by itself.
double withShares(double value, const LevelValues& percentages, const QString& list)
{
    // Only the base loses its fraction here; the shares below are taken of the full value. For
    // 1050 with 5 and 3 percent they are 52 and 31, which makes 1133, while 8 percent at once
    // would make 1134.
    double raised = std::trunc(value);
    for (const QString& entry : lists::split(list))
        raised += std::floor(value * percentages.ofEntry(entry) / 100);
    return raised;
}

} // namespace

// The order counts: 1000 with 100 points and then 10 percent becomes 1210, the other way round
// 1200. An empty list leaves the value as it is.
double afterSteps(double value, const std::vector<Step>& steps)
{
    for (const Step step : steps)
        value = step(value);
    return value;
}

double getMaximumHPByMaxCPFromTalent(double value)
{
    return value + double(roundHalfUp(maximum("cp") * talentMaxHPByMaxCP.sum() / 100));
}

double getMaximumHPFixedFromTalent(double value)
{
    return value + talentMaxHPFixedByLvl.sum();
}

double getMaximumHPFromTalent(double value)
{
    return withShares(value, talentMaxHPByLvl, Character.character_talent_skills);
}

double getMaximumHPFromSenjutsu(double value)
{
    double raised = withShares(value, senjutsuMaxHPByLvl, Character.character_senjutsu_skills);
    // These bonuses are worked out from the value that came in, not from the raised one, so they
    // don't build on the percentages above.
    for (const QString& entry : lists::split(Character.character_senjutsu_skills))
        raised += SenjutsuInfo::statMaxHp(entry, value);
    return raised;
}

double getMaximumCPFromTalent(double value)
{
    return withShares(value, talentMaxCPByLvl, Character.character_talent_skills) + SenjutsuInfo::statMaxCp(value);
}

double getAgilityRateFromTalent(double value)
{
    // Unlike in withShares, the percentage is taken of the whole number: 150.9 with 11 percent is
    // 150 + 16 = 166.
    const double whole = std::trunc(value);
    return whole + std::floor(whole * agilityRate.sum() / 100);
}

double getAgilityFromPassiveTalent(double value)
{
    // At 500 HP a step and 2 points each, 10200 HP are 20 steps and add 40.
    for (const QString& entry : lists::split(Character.character_talent_skills))
        value += stepsIn("hp", hpPerAgilityStep.ofEntry(entry)) * agilityPerStep.ofEntry(entry);
    return value;
}

double getCriticalRateFromTalent(double value)
{
    return value + talentCriticalByLvl.sum();
}

double getDodgeFromTalent(double value)
{
    int dodge = 0;
    // The level is assigned, not added up: if the talent were listed twice, the last entry would
    // count.
    for (const auto& [talent, level] : lists::entries(Character.character_talent_skills))
        if (talent == dodgeTalent)
            dodge = level;
    return value + dodge;
}

double getPurifyRateFromTalent(double value)
{
    return value + talentPurifyByTalent.sum();
}

double getPurifyRateFromTalentByCP(double value)
{
    // The sum serves as the size of one step, so the table should hold a single talent: two sizes
    // added up would give fewer steps, not more.
    return value + stepsIn("cp", talentPurifyByLvlCP.sum());
}

double getPurifyRateFromTalentByHP(double value)
{
    return value + stepsIn("hp", talentPurifyByLvlHP.sum());
}

double getAccuracyFromTalent(double value)
{
    return std::trunc(value) + talentAccuracyByLvl.sum();
}

} // namespace talents
