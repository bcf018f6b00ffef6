// The effects that act once, at the moment at which they are added, and are never held.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

// Some change the record. Those that the attack itself carries out, like purify and disperse, do nothing here.
void handleInstantEffect(Fighter& target, const Effect& effect);

} // namespace combat
