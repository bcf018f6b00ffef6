// What the clips of skills and creatures take for granted about where the fighters stand. Their effects are drawn by
// it.
#pragma once

#include "Combat/rules/Place.h"
#include "platform/data/Value.h"

#include <QHash>

constexpr double petBehindItsMaster = 120;

// How far a clip goes towards the other side, by an attack's `posType`: that of an enemy or an NPC, and of a pet.
inline const QHash<QString, double> fighterAdvances{{"melee_1", 470}, {"melee_2", 420}, {"melee_3", 370},
                                                    {"range_1", 220}, {"range_2", 120}, {"range_3", -20}};
inline const QHash<QString, double> petAdvances{
    {"melee_1", 540}, {"melee_2", 440}, {"melee_3", 410}, {"melee_4", 325},  {"melee_5", 665},
    {"range_1", 240}, {"range_2", 140}, {"range_3", -20}, {"range_4", -185},
};

// The same for a skill, by its `attack_hit_position`.
inline double skillAdvanceOf(const QString& position)
{
    static const QHash<QString, double> advances{{"meele_1", 460}, {"meele_2", 360}, {"meele_3", 310},
                                                 {"meele_4", 260}, {"range_1", 160}, {"range_2", 110}};
    const QString custom = "custom:";
    return position.startsWith(custom) ? Value(position.mid(custom.size())).toInt() : advances.value(position);
}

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
