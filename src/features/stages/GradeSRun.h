// A run of grade S, from the server's code to its last battle. The five stages are five kinds of run: a battle, a chain
// of three, an ambush run, and two that are walked. Each reports itself once, after its last battle.
#pragma once

#include "Storage/FeatureState.h"
#include "Storage/player/Battle.h"
#include "app/Main.h"

struct GradeSFields {
    int gsMap = 1;    // the map that was opened last
    Value gsEnemyMap; // which enemy stands in for which on it
};
inline FeatureState<GradeSFields> GradeSState;

void beginGradeSRun(Main& main, int stage, player::BattleKind kind);

// Whoever stands in for these on the map; mostly themselves.
QStringList gsEnemies(QStringList lineup);
