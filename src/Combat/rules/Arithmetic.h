// Pools, damage and amounts are whole numbers of 32 bits. What the game data gives is summed as real numbers and made
// whole by one of these, so that no record can overflow anything.
#pragma once

#include "platform/data/Numbers.h"

#include <cmath>

namespace combat {

inline int cut(double number)
{
    return std::abs(number) < 0x1p31 ? int(number) : wrapToInt32(number);
} // toward zero
inline int floorOf(double number)
{
    return cut(std::floor(number));
}
inline int ceilOf(double number)
{
    return cut(std::ceil(number));
}
inline int roundOf(double number)
{
    return cut(double(roundHalfUp(number)));
}
inline int percentOf(double base, double percent)
{
    return floorOf(base * percent / 100);
}

} // namespace combat
