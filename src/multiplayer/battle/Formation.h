// What the clips of skills and pets take for granted about where the fighters stand.
#pragma once

#include "Combat/rules/Place.h"

// Slot 1 stands a row above slot 0, and slot 2 a row below.
constexpr double stepToRow(int ownSlot, int targetSlot)
{
    const auto rowOf = [](int slot) { return slot == 1 ? -80 : slot == 2 ? 80 : 0; };
    return rowOf(targetSlot) - rowOf(ownSlot);
}

// The sign of a step towards the other side, on the stage.
constexpr int forwardFor(combat::Team team)
{
    return team == combat::Team::Player ? 1 : -1;
}
