// Who is drawn to fight.
#pragma once

#include "Storage/NumberUtil.h"

#include <QStringList>

// The number of fighters drawn when a caller names no count.
constexpr int fullLineup = 3;

inline int drawIndexIn(const QStringList& pool)
{
    return int(NumberUtil::getRandom() * double(pool.size()));
}

inline QStringList drawWithRepeats(const QStringList& pool, int count = fullLineup)
{
    QStringList drawn;
    // An empty pool doesn't hold the loop up: value() then answers an empty string, so `count`
    // blanks come back.
    while (drawn.size() < count)
        drawn << pool.value(drawIndexIn(pool));
    return drawn;
}
