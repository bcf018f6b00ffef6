/*
 * Converts between experience and levels, for characters and, at about a fifth of the amounts, for
 * pets. `stepFrom` gives the cost of one level, and both directions add up these same rounded
 * steps, so up to the cap a level's first point of experience leads back to that level.
 */
#include "legacy/client/data/Formula.h"
#include "platform/data/Numbers.h"

#include <algorithm>
#include <cmath>

namespace legacy {
namespace experience {

constexpr double ofCharacter = 1, ofPet = 0.2;

// Every level takes more than the one before.
qint64 stepFrom(unsigned level, double scale)
{
    // Level 1 takes 130 * 50^0.02, about 140.6, so 141 for a character and 28 for a pet.
    return roundHalfUp(level * 130 * std::pow(50, level / 50.0) * scale);
}

unsigned beginOf(unsigned level, double scale)
{
    constexpr qint64 most = std::numeric_limits<unsigned>::max();
    qint64 total = 0;
    // Levels 0 and 1 both begin at 0; the 64-bit sum can pass `most` without wrapping.
    for (unsigned below = 1; below < level && total < most; ++below)
        total += stepFrom(below, scale);
    return unsigned(std::min(total, most));
}

unsigned levelAt(unsigned xp, double scale)
{
    unsigned level = 1;
    // Reaching the threshold is enough: 140 is still level 1 for a character, 141 is level 2.
    for (qint64 next = stepFrom(level, scale); next <= xp; next += stepFrom(level, scale))
        ++level;
    return level;
}

} // namespace experience

unsigned Formula::getXpByLv(unsigned level)
{
    return experience::beginOf(level, experience::ofCharacter);
}
unsigned Formula::getLvByXp(unsigned xp)
{
    return experience::levelAt(xp, experience::ofCharacter);
}
unsigned Formula::getPetXpByLv(unsigned level)
{
    return experience::beginOf(level, experience::ofPet);
}
unsigned Formula::getPetLvByXp(unsigned xp)
{
    return experience::levelAt(xp, experience::ofPet);
}

int Formula::calcXpPenalty(int, double xp)
{
    return wrapToInt32(xp);
}

} // namespace legacy
