// What the pools do to any amount that they are handed.
#pragma once

#include <QString>

#include <algorithm>
#include <climits>

namespace combat {

inline int magnitudeOf(int amount)
{
    return amount == INT_MIN ? INT_MAX : std::abs(amount);
}

inline int raisedUpTo(int maximum, int value, int gain)
{
    return int(std::clamp<qint64>(qint64(value) + gain, INT_MIN, maximum));
}

inline int loweredToZero(int value, int loss)
{
    return int(std::clamp<qint64>(qint64(value) - loss, 0, INT_MAX));
}

// "Poison -40 HP"
inline QString labelled(const QString& label, int amount, const char* unit = "")
{
    return label + QString::number(amount) + QLatin1String(unit);
}

} // namespace combat
