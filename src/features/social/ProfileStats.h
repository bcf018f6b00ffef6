#pragma once

#include "platform/data/Value.h"

// The seven stats that a public profile shows, worked out from its record alone. This is not `StatManager`: it knows
// only some talents, one sage skill, and the gear's effects on the stats themselves.
class ProfileStats {
public:
    explicit ProfileStats(Value record) : record(std::move(record)) {} // a reply of "CharacterService.getInfo"

    // A number for "hp", "cp" and "agility"; a text with one decimal for "critical", "dodge", "purify" and "accuracy".
    Value calculate_stats_with_data(const QString& kind) const;

private:
    double hp() const;
    double cp() const;
    double agility() const;
    double critical() const;
    double dodge() const;
    double purify() const;
    double accuracy() const;

    double applyMaxEffects(double value, const QString& pool) const;
    double applyEffects(double value, const QString& rate) const;
    std::vector<Value> gearEffects() const;

    int level() const { return record["character_data"]["character_level"].toInt(); }
    double points(const QString& element) const { return record["character_points"]["atrrib_" + element].toNumber(); }

    const Value record;
};
