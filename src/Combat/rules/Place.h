#pragma once

#include <QString>

namespace combat {

enum class Team { Player, Enemy };

constexpr int slotsPerTeam = 3;

constexpr Team otherThan(Team team)
{
    return team == Team::Player ? Team::Enemy : Team::Player;
}

// Where a fighter stands. A pet has its master's team and slot.
struct Place {
    Team team = Team::Player;
    int slot = 0;
    bool isPet = false;

    bool operator==(const Place&) const = default;

    Place master() const { return {team, slot}; }
    Place pet() const { return {team, slot, true}; }

    // "player", "enemy", "player_pet" or "enemy_pet"
    QString teamName() const { return QString(team == Team::Player ? "player" : "enemy") + (isPet ? "_pet" : ""); }
};

constexpr Place mainPlayer{Team::Player, 0};

} // namespace combat
