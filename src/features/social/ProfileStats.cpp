/*
 * Works out a character's stats from one record. calculate_stats_with_data picks a method by the
 * stat's name; the method builds a base, mostly from level and points, adds what learned passives
 * give, and ends with the gear's effects. HP takes a share of the finished CP, and purify draws on
 * both finished pools, so a change to cp() moves three stats. Nothing is cached: each call reads
 * the record again. The order of the terms and the place of each rounding decide the result.
 */
#include "features/social/ProfileStats.h"

#include "Storage/GearBuffs.h"
#include "Storage/Lists.h"
#include "Storage/Util.h"
#include "platform/data/Numbers.h"

#include <cmath>

namespace {

// byLevel[0] belongs to level 1. What a number means depends on the method that reads it: a
// percentage, plain points or a divisor. `list` is the key under "character_inventory" where the
// skill is looked up.
struct PassiveTable {
    const char* skill;
    std::array<int, 10> byLevel;
    const char* list = "char_talent_skills";
};

// Percentages of CP that are added to HP: at level 4, 1000 CP give 70 HP.
constexpr PassiveTable talentMaxHPByMaxCP{"skill_1052", {5, 6, 6, 7, 7, 8, 8, 9, 9, 10}};
constexpr PassiveTable talentMaxHPFixedByLvl{"skill_1046", {100, 200, 300, 400, 450, 500, 550, 600, 650, 800}};
// Shares the skill of talentAgilityByLvl, so one learned entry raises both HP and agility.
constexpr PassiveTable talentMaxHPByLvl{"skill_1003", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}};
constexpr PassiveTable senjutsuMaxHPByLvl{"skill_3001", {5, 5, 6, 6, 7, 8, 9, 10, 11, 12}, "char_senjutsu_skills"};
constexpr PassiveTable talentMaxCPByLvl{"skill_1010", {2, 4, 6, 8, 10, 12, 14, 16, 18, 20}};
constexpr PassiveTable talentAgilityByLvl{"skill_1003", {1, 2, 3, 4, 6, 8, 11, 14, 17, 20}};
constexpr PassiveTable talentCriticalByLvl{"skill_1009", {1, 1, 1, 2, 2, 3, 3, 4, 4, 5}};
constexpr PassiveTable talentAccuracyByLvl{"skill_1006", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}};
constexpr PassiveTable talentPurifyByTalent{"skill_1061", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}};
// Divisors: a point of purify for so much CP, or HP.
constexpr PassiveTable talentPurifyByLvlCP{"skill_1051", {1100, 1050, 1000, 950, 900, 850, 800, 750, 725, 700}};
constexpr PassiveTable talentPurifyByLvlHP{"skill_1102", {1100, 1075, 1050, 1025, 1000, 975, 950, 900, 800, 700}};

std::vector<lists::Entry> learnedIn(const Value& record, const char* list)
{
    return lists::entries(record["character_inventory"][list].toString());
}

// Over each entry of the table's skill that has a level from 1 to 10.
template <class Worth = std::identity>
double sumOfPassive(const Value& record, const PassiveTable& table, Worth worth = {})
{
    double sum = 0;
    // The range is checked before the index is taken, which keeps level - 1 within 0 to 9. A skill
    // listed twice counts twice.
    for (const auto& [id, level] : learnedIn(record, table.list))
        if (id == table.skill && level >= 1 && level <= 10)
            sum += worth(table.byLevel[size_t(level - 1)]);
    return sum;
}

// Rounds down to a whole number: 7 percent of 1050 is 73.5, which gives 73.
double flooredShare(double value, double percent)
{
    return std::floor(value * percent / 100);
}

// Each entry's share is taken from the value passed in, not from the growing sum. With entries
// worth 5 and 10 percent, 1000 becomes 1150, not 1155.
double withSharesOf(const Value& record, const PassiveTable& table, double value)
{
    return value + sumOfPassive(record, table, [value](int percent) { return flooredShare(value, percent); });
}

// The divisor is a sum over learned entries, so 0 means that the talent is absent and nothing is
// added. A pool of 5000 over 1100 is 4.55, which gives 5.
double purifyByPool(double pool, double divisor)
{
    return divisor == 0 ? 0 : double(roundHalfUp(pool / divisor));
}

// The amount loses its fraction before it is used, so 7.9 percent of 1000 is 70. The direction is
// left to the callers, which multiply by their sign.
double changeByEffect(const Value& effect, double value, bool isFlat)
{
    const double amount = double(cutTowardZero(effect["amount"].toNumber()));
    return isFlat ? amount : flooredShare(value, amount);
}

} // namespace

Value ProfileStats::calculate_stats_with_data(const QString& kind) const
{
    // A new stat needs a row here. `isChance` decides whether it leaves as text or as a number.
    static constexpr struct {
        const char* kind;
        double (ProfileStats::*value)() const;
        bool isChance;
    } stats[]{{"hp", &ProfileStats::hp, false},           {"cp", &ProfileStats::cp, false},
              {"agility", &ProfileStats::agility, false}, {"critical", &ProfileStats::critical, true},
              {"dodge", &ProfileStats::dodge, true},      {"purify", &ProfileStats::purify, true},
              {"accuracy", &ProfileStats::accuracy, true}};
    for (const auto& stat : stats)
        if (kind == stat.kind) {
            const double value = (this->*stat.value)();
            return stat.isChance ? Value(Util::formatDecimals(value, 1)) : Value(value);
        }
    return {};
}

// Each step works on the sum so far, so the order matters. Level 20 with 10 earth points starts at
// 1160; a fixed 100 makes 1260, a talent of 10 percent adds 126, and a sage skill of 5 percent of
// 1386 adds 69, giving 1455 before gear.
double ProfileStats::hp() const
{
    double value = std::trunc(60 + 40.0 * level() + 30 * points("earth"));
    // cp() already holds its own talents and gear here, so gear that raises CP also raises HP
    // through this talent.
    value += double(roundHalfUp(cp() * sumOfPassive(record, talentMaxHPByMaxCP) / 100));
    value += sumOfPassive(record, talentMaxHPFixedByLvl);
    value = withSharesOf(record, talentMaxHPByLvl, value);
    return applyMaxEffects(withSharesOf(record, senjutsuMaxHPByLvl, value), "max_hp");
}

double ProfileStats::cp() const
{
    const double base = 60 + 40.0 * level() + 30 * points("water");
    return applyMaxEffects(withSharesOf(record, talentMaxCPByLvl, base), "max_cp");
}

// The percentages are summed first and floored once, unlike in withSharesOf. Level 20 with 30 wind
// points has a base of 59; 6 percent adds 3.
double ProfileStats::agility() const
{
    const double base = 9.0 + level() + std::trunc(points("wind"));
    return applyEffects(base + flooredShare(base, sumOfPassive(record, talentAgilityByLvl)), "agility");
}

double ProfileStats::critical() const
{
    return applyEffects(5 + 0.4 * points("lightning") + sumOfPassive(record, talentCriticalByLvl), "critical");
}

// The talent adds its very level, whatever that is, and of two entries only the last.
double ProfileStats::dodge() const
{
    int fromTalent = 0;
    for (const auto& [id, talentLevel] : learnedIn(record, "char_talent_skills"))
        if (id == "skill_1006")
            fromTalent = talentLevel;
    return applyEffects(5 + 0.4 * points("wind") + fromTalent, "dodge");
}

double ProfileStats::purify() const
{
    double value = 0.4 * points("water") + sumOfPassive(record, talentPurifyByTalent);
    value += purifyByPool(cp(), sumOfPassive(record, talentPurifyByLvlCP));
    value += purifyByPool(hp(), sumOfPassive(record, talentPurifyByLvlHP));
    return applyEffects(value, "purify");
}

// There is no base: without the talent or gear the accuracy is 0.
double ProfileStats::accuracy() const
{
    return applyEffects(sumOfPassive(record, talentAccuracyByLvl), "accuracy");
}

// An amount without a `calc_type` is a share of a pool…
double ProfileStats::applyMaxEffects(double value, const QString& pool) const
{
    // Shares compound in the order of the effects: 1000 raised by 10 percent and then lowered by
    // 10 percent is 1100, then 990.
    for (const Value& effect : gearEffects()) {
        const QString name = effect["effect"].toString();
        const int sign = (name == pool + "_increase") - (name == pool + "_decrease");
        if (sign != 0)
            value += sign * changeByEffect(effect, value, effect["calc_type"] == "number");
    }
    return value;
}

// …but is added to a rate as it is.
double ProfileStats::applyEffects(double value, const QString& rate) const
{
    for (const Value& effect : gearEffects()) {
        const QString name = effect["effect"].toString();
        // A rate's effect may be named in either order, such as "critical_increase" or
        // "increase_critical".
        const auto does = [&](const QString& verb) { return name == rate + u'_' + verb || name == verb + u'_' + rate; };
        if (const int sign = does("increase") - does("decrease"))
            value += sign * changeByEffect(effect, value, effect["calc_type"].orElse("number") == "number");
    }
    return value;
}

// The order of weapon, back item and accessory is also the order in which their shares compound.
std::vector<Value> ProfileStats::gearEffects() const
{
    const Value sets = record["character_sets"];
    std::vector<Value> effects;
    for (const Value& piece : {WeaponBuffs.getWeaponBuff(sets["weapon"].toString()),
                               BackItemBuffs.getBackItemBuff(sets["back_item"].toString()),
                               AccessoryBuffs.getAccessoryBuff(sets["accessory"].toString())})
        for (const Value& effect : piece["effects"])
            effects.push_back(effect);
    return effects;
}
