// A run of grade S, from the server's code to its last battle. The five stages are five kinds of run: a battle, a chain
// of three, an ambush run, and two that are walked. A won battle comes back here by the names in Combat/finish/.
#pragma once

#include "app/Registry.h"

// The mission and the stage are those in `Character`.
void beginGradeSRun(Main& main);

// For any run with `main.exam.ambushBattleData`, also that of the delivery event, which is on in no season of today.
void loadAmbushBattle(Main& main);
void startAmbushBattle(Main& main);

void addGradeSContinuations(Registry& registry);
