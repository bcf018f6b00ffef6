// What a fighter's effects do at the start of its turn, and how they run out. flow/Turn.cpp has their order.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

void checkForSnakeShadow(Fighter& fighter);
void getCriticalAndAccuracyWhenHPBelow(Fighter& fighter);
void getAccuracyBelowHP(Fighter& fighter); // and the gear's turn start

// Lets each effect act and shows it. Answers the key of the one that decides what kind of turn this is; "" if it is
// free.
QString showActiveEffects(Fighter& fighter);
void deductDurationOfEffects(Fighter& fighter);

void checkPurifyOnRoundStart(Fighter& fighter);
void checkPassiveEffects(Fighter& fighter); // gear's and talents' recoveries

// What effects that have ended had changed comes back.
void checkMeridianCutOffFinish(Fighter& fighter);
void checkDecreaseMaxCPFinish(Fighter& fighter);
void checkIncreaseMaxHPCPFinish(Fighter& fighter);
void checkBackgroundChangeFinish(Fighter& fighter);

} // namespace combat
