#pragma once

#include <QList>

namespace legacy {

// What the battle rules start from. `MainProcess` sets the values when the shell starts; until then they are 0.
struct CoreData {
    double BASE_CRITICAL_CHANCE = 0, BASE_DODGE_CHANCE = 0, BASE_CRITICAL_MULTIPLIER = 0;
    double SKILL_TYPE_BONUS = 0; // what a skill's damage gains from points in its element is divided by this
    int DAMAGE_LIMIT = 0, ZERO_NUMBER = 0;

    // The administrators' characters, to whom the skill "skill91" is reserved. A setting.
    QList<int> ADMIN_CHARACTERS;

    // Logged when game data doesn't fit together.
    static constexpr int SKILL_DATA_ERROR = 1102, SKILL_EFFECT_ERROR = 1103, MISSION_DATA_ERROR = 1105;
};

} // namespace legacy
