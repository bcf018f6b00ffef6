// `StatManager`: the figures that screens show for a character outside battle. The battle works out its own.
#pragma once

#include "platform/data/Value.h"

inline constexpr struct StatFormulas {
    // "hp", "cp", "sp" and "agility" are numbers; "critical", "dodge", "purify" and "accuracy" texts with one decimal;
    // any other name is missing. SP is 0 at level 55 and negative below: guard what you show or divide.
    //
    // Without a level or a weapon it is the current character's figure, with talents and sage skills. With both it
    // comes from the arguments alone.
    static Value calculate_stats_with_data(const QString& stat, const Value& level = 0, int earth = 0, int water = 0,
                                           int wind = 0, int lightning = 0, const QString& weapon = {},
                                           const QString& backItem = {}, const QString& accessory = {});

    // The current character's figure from level and points alone. There is none for "sp" and "accuracy".
    static Value calculate_stats(const QString& stat);

    // The experience against which a level's bar is measured, for the levels 1 to 100; out of reach for any other.
    static int calculate_xp(int level);
    static qint64 calculate_pet_xp(int level);

} StatManager;
