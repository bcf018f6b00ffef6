/*
 * Works out a figure from numbered-slot records. `checkEquippedSet` finds the figure's chain, runs
 * the talent steps due before the gear, then each record's slots through `applySlots`, then the
 * remaining steps.
 */
#include "Storage/stats/GearSlots.h"

#include "Storage/stats/TalentSteps.h"

namespace gear {
namespace {

using namespace talents;

struct Chain {
    QString key; // without "_increase" or "_decrease"
    std::vector<Step> beforeGear, afterGear;
};

// Steps placed before the gear raise the base of its percentages; those placed after it work on
// the finished gear figure. Only "hp" has the former.
const QHash<QString, Chain> chains = {
    {"hp",
     {"max_hp",
      {getMaximumHPFromTalent, getMaximumHPByMaxCPFromTalent, getMaximumHPFixedFromTalent, getMaximumHPFromSenjutsu},
      {}}},
    {"cp", {"max_cp", {}, {getMaximumCPFromTalent}}},
    {"agility", {"agility", {}, {getAgilityRateFromTalent}}},
    {"critical", {"critical", {}, {getCriticalRateFromTalent}}},
    {"dodge", {"dodge", {}, {getDodgeFromTalent}}},
    {"purify", {"purify", {}, {getPurifyRateFromTalentByCP, getPurifyRateFromTalentByHP}}},
};

} // namespace

double applySlots(double value, const Value& record, const QString& key)
{
    const int slotCount = key == "agility_increase" ? 4 : 3;
    const double sign = key.endsWith("_decrease") ? -1 : 1;
    for (int slot = 1; slot <= slotCount; ++slot) {
        // The first slot's fields carry no number: `effect`, then `effect2`.
        const QString number = slot == 1 ? QString() : QString::number(slot);
        // An unused or different slot is skipped without ending the search, so gaps are allowed.
        if (record["effect" + number] != key)
            continue;
        const double amount = record["amount" + number].toNumber();
        // Only percentages are rounded, before the sign: a decrease of 25 percent on 150 takes off
        // 37 and leaves 113.
        value += sign * (record["type" + number] == "percent" ? std::floor(value * amount / 100) : amount);
    }
    return value;
}

double checkEquippedSet(const QString& stat, double value, const Value& weapon, const Value& backItem,
                        const Value& accessory, bool withTalents)
{
    const auto chain = chains.find(stat);
    // An unknown figure comes back unchanged.
    if (chain == chains.end())
        return value;
    if (withTalents)
        value = afterSteps(value, chain->beforeGear);
    // Within one record, increases come before decreases.
    for (const Value* record : {&weapon, &backItem, &accessory})
        for (const char* direction : {"_increase", "_decrease"})
            value = applySlots(value, *record, chain->key + direction);
    return withTalents ? afterSteps(value, chain->afterGear) : value;
}

} // namespace gear
