// What it costs to learn a pet's skill, or the next level of a talent or a sage skill. Each answer is a new record, or
// false for a number outside the table.
#pragma once

#include "platform/data/Value.h"

inline constexpr struct PetSkillCosts {
    // For the skills 2 to 6: `golds` with `material_01` to `material_05`, or `tokens` alone.
    static Value getSkillRequirements(int skill = 0);
} PetLearnRequirements;

inline constexpr struct TalentLevelCosts {
    static Value getSkillRequirements(int level = 0); // {tp}
} TalentLevelLearnRequirements;

inline constexpr struct SageLevelCosts {
    static Value getSkillRequirements(int level = 0); // {ss}
} SenjutsuLevelLearnRequirements;
