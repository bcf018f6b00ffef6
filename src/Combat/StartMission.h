#pragma once

#include "Combat/rules/BattleVars.h"

#include <functional>

class Main;

// Asks the server for the mission and, given its code, begins the battle and then calls `begun`. A refusal is told.
void startMission(Main& main, const QString& missionId, std::function<void()> begun = {});

// The two halves of that, for a run of several battles. Outside grade S the stage is 0.
void requestMission(Main& main, const QString& missionId, int gradeSStage, std::function<void()> granted);
void fightAgainst(Main& main, const QStringList& enemies, const QString& background,
                  const QString& element = "BattleBG", QStringView mode = combat::BattleVars::MISSION_MATCH);
