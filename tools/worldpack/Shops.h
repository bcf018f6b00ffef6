// Where a thing is sold and what it costs there.
#pragma once

#include "worldpack/World.h"

namespace worldpack {

// The price fields of a record whose plain price in gold is `gold`. `shop` names the money, or is "none". What is owned
// only once has a `worth`, too, which comes in place of a second one.
Value prices(const World& world, const Entry& entry, const QString& shop, double gold);

// Lists an id on a shelf ("weapons", "skills" ...) of the shop that takes that money.
void shelve(World& world, const QString& shop, const QString& shelf, const QString& id);

} // namespace worldpack
