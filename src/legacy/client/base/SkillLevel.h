#pragma once

#include "platform/data/Value.h"

namespace legacy {

// Talents and sage skills have a record for each level, {skill_level, effect_type_1, duration_1 …}, with three slots
// for effects. Such an effect, as fighters take it: {type, duration, target, chancetohit, chancetoeffect, requirement,
// amount}. An empty slot has no type.
struct SkillLevel {
    static constexpr int slots = 3;

    // Missing if the skill has none for that level.
    static Value of(const Value& skill, const Value& level)
    {
        Value found;
        for (const Value& one : skill["effect"])
            if (one["skill_level"].toInt() == level.toInt())
                found = one;
        return found;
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
