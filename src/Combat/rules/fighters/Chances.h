#pragma once

#include "Combat/rules/effects/EffectsManager.h"

namespace combat {

enum class Operation { Add, Remove };

// The value after each of the records in turn. Accuracy, dodge, critical, purify and reactive force move by points.
int modifyChance(const EffectList& effects, Operation operation, int value, Stat stat);

// The numbers from `lowest` to `highest` in a random order.
class Dice;
std::vector<int> getRandomSequence(Dice& dice, int lowest, int highest);

} // namespace combat
