/*
 * Draws whole numbers evenly: randomInt(1, 100) makes 100 of 0.995.
 */
#include "Combat/rules/Dice.h"

#include "Combat/rules/Arithmetic.h"

namespace combat {

int Dice::randomInt(int low, int high)
{
    return floorOf(low + random() * (double(high) - low + 1));
}

} // namespace combat
