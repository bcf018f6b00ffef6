#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fight;

// Resolves the attacker's `attack_result` against the defender, which has been set.
void handleDamageAndEffects(Fight& fight);

// Hands each effect to those at whom it is aimed.
void handlingEffect(Fight& fight, const EffectList& effects);

} // namespace combat
