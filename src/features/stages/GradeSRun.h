// A run of grade S, from the server's code to its last battle. The five stages are five kinds of run: a battle, a chain
// of three, an ambush run, and two that are walked. Each reports itself once, after its last battle.
#pragma once

#include "Storage/player/Battle.h"
#include "app/Main.h"

void beginGradeSRun(Main& main, int stage, player::BattleKind kind);
