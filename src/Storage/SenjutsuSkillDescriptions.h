// `SenjutsuSkillDescriptions`: the places of the sage skill trees. The numbers of each level are in SenjutsuSkillLevel.
#pragma once

#include "platform/data/Value.h"

inline constexpr struct SageSkillTexts {
    // The key is "senjutsu_<type>_skill_<place from 1>"; the type "other" holds the skills common to all sage modes.
    // Answers a new record {id, name, description, order}, with `link1` and `link2` if the skill hangs from others, or
    // false for an unknown key.
    static Value getSenjutsuSkillDescriptions(const QString& key);
} SenjutsuSkillDescriptions;
