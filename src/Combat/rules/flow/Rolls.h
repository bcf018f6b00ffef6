// The rolls of a battle that every fighter makes, and the choice of a target.
#pragma once

#include "Combat/rules/Place.h"

namespace combat {

class Fight;
class Fighter;

// Draws the slot that this team attacks, among those awake if there are any.
void getRandomTarget(Fight& fight, Team attacking);

// The player's own choice of a target; false if there is no living enemy there.
bool chooseTarget(Fight& fight, int slot);
void cycleTarget(Fight& fight);

// Sets the defender's IS_DODGED. `hitChance` is what the skill takes off its dodge.
void calculateDodge(Fighter& defender, Fighter& attacker, int hitChance = 0);
void calculateCritical(Fighter& attacker);
// The critical hit is rolled before the attack is made up. This is for afterwards: some attacks are always critical.
void checkFullCritical(Fighter& attacker);
void checkPurify(Fighter& fighter);
void checkCombustion(Fighter& fighter);

} // namespace combat
