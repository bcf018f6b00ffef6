#pragma once

#include "Combat/rules/Place.h"

#include <QStringList>

namespace pvp {

// What a live battle is about.
struct PvPBattleVars {
    QString battleId;
    QString battleBackground;
    QStringList playerTeam, enemyTeam; // character ids, the one who fights first
    bool matchRunning = false;

    const QStringList& teamOf(combat::Team team) const { return team == combat::Team::Player ? playerTeam : enemyTeam; }

    // False, and nothing changes, if the team is full or has that one.
    bool addPlayerToTeam(combat::Team team, const QString& characterId)
    {
        QStringList& members = team == combat::Team::Player ? playerTeam : enemyTeam;
        if (characterId.isEmpty() || members.size() >= combat::slotsPerTeam || members.contains(characterId))
            return false;
        members << characterId;
        return true;
    }
};

} // namespace pvp
