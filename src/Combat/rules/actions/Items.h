// Consumables in a battle, and the capture of a boss with a scroll.
#pragma once

#include "platform/data/Value.h"

namespace combat {

class Fight;
class Fighter;

// An item's `effect` list: recoveries {name, recover}, buffs and debuffs.
void applyItemEffects(Fighter& user, const Value& effects);

int percentOfLifeLeft(const Fighter& boss); // rounded up

bool checkSealEnemy(Fight& fight); // the first enemy's life is within the range in which it can be captured
void captureEnemy(Fight& fight);   // which wins the battle

} // namespace combat
