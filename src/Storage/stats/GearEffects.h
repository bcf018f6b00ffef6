// What the effects of a weapon, a back item and an accessory do to a figure.
#pragma once

#include "platform/data/Value.h"

namespace gear {

using Group = std::array<Value, 3>; // the three lists of effects, in that order

Group groupOf(const QString& weapon, const QString& backItem, const QString& accessory);

// The sum of the amounts under one key, whatever their `calc_type`.
double gearAttrib(const Group& group, const QString& key);

// Each effect changes the value that those before it left, so percentages compound. An effect without a `calc_type`
// is flat on a chance or on agility, and a percentage on a maximum.
double applyEffects(double value, const Group& group, const QStringList& increaseKeys, const QStringList& decreaseKeys);
double applyMaxEffects(double value, const Group& group, const QString& increaseKey, const QString& decreaseKey);

} // namespace gear
