#pragma once

#include "Combat/BattleManager.h"
#include "app/Main.h"

using Telling = void (Main::*)(const QString&);

bool hasSkillEquipped(Main& main); // tells the player if not

// Asks the server for the mission and, given its code, begins the battle, after which `origin` opens. A refusal is
// told.
void startMission(Main& main, const QString& missionId, const QString& origin = {}, Telling tell = &Main::showMessage);

// The first half of that, for a run of several battles. Outside grade S the stage is 0.
void requestMission(Main& main, const QString& missionId, int gradeSStage,
                    std::function<void(const player::BattleKind&)> granted, Telling tell = &Main::showMessage);

// How a mission is fought, or what is played in its place, and reported.
player::BattleKind missionKind(const Value& missionId, const Value& code, int gradeSStage = 0);

// "id:ene_01|hp:60|agility:12", of a record of EnemyInfo: by this a server sees that the game knows the same enemy.
QString describeEnemy(const Value& enemy);
