#pragma once

#include <QStringList>

namespace legacy {

// The words and numbers in a skill's record: its `type`, its `target`, its `effect_nature` and its effect's `type`, for
// which `BattleData` has all the others.
struct SkillData {
    using Text = const char*;

    static constexpr Text TYPE_FIRE = "fire", TYPE_WIND = "wind", TYPE_LIGHTNING = "lightning", TYPE_WATER = "water",
                          TYPE_EARTH = "earth", TYPE_TAIJUTSU = "taijutsu", TYPE_GENJUTSU = "genjutsu";
    static inline const QStringList ALL_NINJUTSU_TYPES{TYPE_FIRE, TYPE_WIND, TYPE_LIGHTNING, TYPE_WATER, TYPE_EARTH};

    static constexpr Text EFFECT_TYPE_HEAL = "heal", EFFECT_HALFHP_DAMAGE_REDUCTION = "halfhp_damage_reduction";

    // All enemies, the user's whole side, one chosen ally. A bloodline's effect has other numbers (`BloodlineData`).
    static constexpr int TARGET_SELF = 1, TARGET_HOSTILE = 2, TARGET_FRIENDLY = 3, TARGET_SINGLE_FRIENDLY = 4;
    static constexpr int NATURE_BUFF = 1, NATURE_DEBUFF = 2;
};

} // namespace legacy
