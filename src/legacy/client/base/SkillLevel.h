#pragma once

#include "platform/data/Value.h"

#include <algorithm>
#include <limits>

namespace legacy {

// Talents and sage skills have a record for each level, {skill_level, effect_type_1, duration_1 …}, with three slots
// for effects. Such an effect, as fighters take it: {type, duration, target, chancetohit, chancetoeffect, requirement,
// amount}. An empty slot has no type.
struct SkillLevel {
    static constexpr int slots = 3;

    // A skill may have several records for one level: this is the last of them, if need be only `among` its first so
    // many records. Missing if there is none.
    static Value of(const Value& skill, const Value& level, int among = std::numeric_limits<int>::max())
    {
        const Value levels = skill["effect"];
        for (int place = std::min(among, levels.size()) - 1; place >= 0; --place)
            if (levels[place]["skill_level"].toInt() == level.toInt())
                return levels[place];
        return {};
    }
    // The first of them.
    static Value firstOf(const Value& skill, const Value& level)
    {
        for (const Value& one : skill["effect"])
            if (one["skill_level"].toInt() == level.toInt())
                return one;
        return {};
    }

    static Value effect(const Value& level, int slot)
    {
        const auto field = [&](const char* name) { return level[name + QString("_%1").arg(slot)]; };
        return Value::record({{"type", field("effect_type").toString()},
                              {"duration", field("duration")},
                              {"target", field("effect_target")},
                              {"chancetohit", field("effect_chancetohit")},
                              {"chancetoeffect", field("effect_chancetoeffect")},
                              {"requirement", field("effect_requirement")},
                              {"amount", field("effect_amount")}});
    }
};

} // namespace legacy
