// The instant effects that take from a victim and give to the battle's attacker, or to its master if they are a pet's.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

void drainHP(Fighter& victim, const Effect& drain);
void drainCP(Fighter& victim, const Effect& drain);
void drainHPAndCP(Fighter& victim, const Effect& drain);
void drainSP(Fighter& victim, const Effect& drain);
void drainSPForMaster(Fighter& victim, const Effect& drain);
void absorbHpToSP(Fighter& victim, const Effect& drain);

// A talent may heal whoever drains or burns another's pools.
void recoverByDrainTalent(Fighter* drainer);

} // namespace combat
