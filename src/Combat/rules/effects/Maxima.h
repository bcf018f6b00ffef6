// The effects that change a fighter's maximum life or chakra for as long as they are held.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

// For an effect that has just been stored. Most keys change nothing.
void raiseMaxima(Fighter& bearer, const Effect& buff);
void cutMaxima(Fighter& bearer, const Effect& debuff);

// Undoes what a disabled weapon, Alter Reality and Self Love did, as far as they have ended.
void restoreMaxima(Fighter& bearer);

} // namespace combat
