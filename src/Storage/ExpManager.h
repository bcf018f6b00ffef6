// `ExpManager`: the experience against which the bar of each level is measured. The server decides who levels up.
#pragma once

#include <QtGlobal>

inline constexpr struct ExperienceTables {
    static constexpr qint64 outOfReach = 99'999'999'999; // the answer for a level outside the table

    static qint64 calculate_xp(int level);     // to level 85; the HUD's bar goes on with StatManager's
    static qint64 calculate_pet_xp(int level); // to level 100
} ExpManager;
