#pragma once

#include "Combat/rules/effects/EffectsManager.h"

namespace combat {

class Fight;

enum class Operation { Add, Remove };

// The value after each of the records in turn. Accuracy, dodge, critical, purify and reactive force move by points.
int modifyChance(const EffectList& effects, Operation operation, int value, Stat stat);

// What the attacker's sage skill takes off the dodge of whomever it is aimed at.
int dodgeIgnored(const Fight& fight);

} // namespace combat
