/*
 * Works out the figures that screens show, by one table that holds a base formula and the talent
 * steps for each stat. For the current character, points raised by gear go into the base, then
 * come the talent steps, the gear's own effects and last the passive stats from `SenjutsuInfo`.
 * For a character given by arguments only the base and the gear count. The kind of a stat decides
 * how gear applies to it and whether it is shown as a number or as text.
 */
#include "Storage/StatManager.h"

#include "Storage/Character.h"
#include "Storage/ExpManager.h"
#include "Storage/SenjutsuStats.h"
#include "Storage/Util.h"
#include "Storage/stats/GearEffects.h"
#include "Storage/stats/TalentSteps.h"
#include "platform/data/Numbers.h"

namespace {

using namespace talents;

// The input of the base formulas. The gear is a member because the SP formula asks it for a bonus.
struct Build {
    double level, earth, water, wind, lightning;
    gear::Group gear;

    // Level 10 with 5 points gives 60 + 400 + 150 = 610. Only whole levels count.
    double pool(double points) const { return 60 + 40 * std::trunc(level) + 30 * points; }
    // Level 80 gives 1000 before gear, and each level above or below changes it by 40.
    double sagePool() const { return 1000 + 40 * (std::trunc(level) - 80) + gear::gearAttrib(gear, "max_sp_increase"); }
};

struct Stat {
    enum Kind { Pool, SagePool, Points, Chance } kind;
    double (*base)(const Build&);
    std::vector<Step> talentSteps;
};

// The names here are the only ones that the calculations accept. A new stat needs its kind, a base
// formula and a list of steps, which may be empty as for "sp".
const QHash<QString, Stat> stats = {
    {"hp",
     {Stat::Pool,
      [](const Build& build) { return build.pool(build.earth); },
      {getMaximumHPByMaxCPFromTalent, getMaximumHPFixedFromTalent, getMaximumHPFromTalent, getMaximumHPFromSenjutsu}}},
    {"cp", {Stat::Pool, [](const Build& build) { return build.pool(build.water); }, {getMaximumCPFromTalent}}},
    {"sp", {Stat::SagePool, [](const Build& build) { return build.sagePool(); }, {}}},
    {"agility",
     {Stat::Points,
      [](const Build& build) { return 9 + build.level + build.wind; },
      {getAgilityRateFromTalent, getAgilityFromPassiveTalent}}},
    {"critical",
     {Stat::Chance, [](const Build& build) { return 5 + 0.4 * build.lightning; }, {getCriticalRateFromTalent}}},
    {"dodge", {Stat::Chance, [](const Build& build) { return 5 + 0.4 * build.wind; }, {getDodgeFromTalent}}},
    {"purify",
     {Stat::Chance,
      [](const Build& build) { return 0.4 * build.water; },
      {getPurifyRateFromTalent, getPurifyRateFromTalentByCP, getPurifyRateFromTalentByHP}}},
    {"accuracy", {Stat::Chance, [](const Build&) { return 0.0; }, {getAccuracyFromTalent}}},
};

Build bareCharacter()
{
    // The gear is left empty, so what is worked out from this alone has no bonus from equipment.
    return {double(Character.level()), double(Character.atrrib_earth), double(Character.atrrib_water),
            double(Character.atrrib_wind), double(Character.atrrib_lightning)};
}

Build wearing(Build build, const QString& weapon, const QString& backItem, const QString& accessory)
{
    // The group must be set first, since the lines below read their bonuses from it. The points
    // rise before any base is taken, so 10 more earth from gear means 300 more HP in the base.
    build.gear = gear::groupOf(weapon, backItem, accessory);
    build.earth += gear::gearAttrib(build.gear, "increase_attrib_earth");
    build.water += gear::gearAttrib(build.gear, "increase_attrib_water");
    build.wind += gear::gearAttrib(build.gear, "increase_attrib_wind");
    build.lightning += gear::gearAttrib(build.gear, "increase_attrib_lightning");
    return build;
}

double afterGear(double value, const QString& name, Stat::Kind kind, const gear::Group& group)
{
    // The SP base has already counted its gear bonus, so nothing is added here.
    if (kind == Stat::SagePool)
        return value;
    if (kind == Stat::Pool)
        return gear::applyMaxEffects(value, group, "max_" + name + "_increase", "max_" + name + "_decrease");
    // Gear effects spell these stats in two ways, such as "critical_increase" and
    // "increase_critical", and both are passed on. The pools have only the "max_hp_increase" form.
    return gear::applyEffects(value, group, {name + "_increase", "increase_" + name},
                              {name + "_decrease", "decrease_" + name});
}

Value shown(double value, Stat::Kind kind)
{
    return kind == Stat::Chance ? Value(Util::formatDecimals(value, 1)) : Value(value);
}

} // namespace

Value StatFormulas::calculate_stats_with_data(const QString& name, const Value& level, int earth, int water, int wind,
                                              int lightning, const QString& weapon, const QString& backItem,
                                              const QString& accessory)
{
    const auto stat = stats.find(name);
    if (stat == stats.end())
        return {};

    // Both are needed. With only one of them the arguments are ignored and the current character's
    // figure is answered.
    if (!weapon.isEmpty() && level.toNumber() != 0) {
        const Build given = wearing({level.toNumber(), double(earth), double(water), double(wind), double(lightning)},
                                    weapon, backItem, accessory);
        return shown(afterGear(stat->base(given), name, stat->kind, given.gear), stat->kind);
    }

    const Build own = wearing(bareCharacter(), Character.character_weapon, Character.character_back_item,
                              Character.character_accessory);
    // The base is kept apart from the value because `profileStat` takes its percentages of it.
    // Taken of the value, they would also grow with talents and gear effects.
    const double base = stat->base(own);
    const double value = afterGear(afterSteps(base, stat->talentSteps), name, stat->kind, own.gear);
    return shown(SenjutsuInfo::profileStat(name, value, base), stat->kind);
}

Value StatFormulas::calculate_stats(const QString& name)
{
    const auto stat = stats.find(name);
    // Both names are in the table, yet their figures are only to be had with gear, from
    // `calculate_stats_with_data`.
    if (stat == stats.end() || name == "sp" || name == "accuracy")
        return {};
    return shown(stat->base(bareCharacter()), stat->kind);
}

int StatFormulas::calculate_xp(int level)
{
    // The pet figure has 64 bits; this one is wrapped to 32, so a larger number does not come
    // through unchanged.
    return wrapToInt32(double(calculate_pet_xp(level)));
}

qint64 StatFormulas::calculate_pet_xp(int level)
{
    return ExpManager.calculate_pet_xp(level);
}
