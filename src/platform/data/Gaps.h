#pragma once

#include "platform/data/Value.h"

// Servers send a list from which something was removed as a record with the keys "0" and "2". What the game hears from
// them passes through here, and is a list again of what is left. A record stays one if any key is no whole number, or
// if none is 0, as where ids are the keys.
Value listOrRecord(std::vector<Value::Field> fields);

// The same for all that is in it, which changes in place.
Value withoutGaps(Value heard);
