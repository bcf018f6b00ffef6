// Real fights for the tour and the tests, without the screens that lead to them. Each enters the village if need be.
#pragma once

#include "Combat/Battle.h"
#include "Storage/player/Battle.h"
#include "app/Registry.h"

namespace rehearsal {

struct Match {
    QStringList enemies; // fighter ids, or the names of characters: "ene_01", "Myrtle"
    QStringList allies;  // beside the player
    player::BattleKind kind = {.mode = combat::BattleVars::TEST_MATCH};
    QString background = "mission_1020";
};

// Both answer when the fighters have been loaded, with the overlay still up and no turn taken.
Battle& beginFight(Tour& tour, const Match& match);
Battle& beginMission(Tour& tour, const QString& missionId); // through the server, which pays for it

// Lets time pass, a frame at a time. False, after logging an error, if that hasn't come about in ten minutes.
bool waitUntil(Tour& tour, const std::function<bool()>& holds);
// Until an action bar is offered; false if the match ends first.
bool waitForTurn(Tour& tour);
// A view of the first turn in the battle to which these steps lead.
Registry::Steps untilTurn(Registry::Steps start);
// If an action bar is offered, chooses as the computer does for a character.
void chooseAtRandom();
// Takes each turn with the weapon, or passes it, until the match ends; and waits for what follows.
void fightToTheEnd(Tour& tour);

} // namespace rehearsal
