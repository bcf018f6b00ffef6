#pragma once

#include "platform/data/Value.h"

namespace legacy {

// The old client's fields keep their types: whatever is stored in one is turned into it first. What can't be absent
// becomes 0, all else null; only `Any` takes everything as it is. What is no list doesn't fit a `List`, and becomes
// null in a `ListOrNone`.
enum class FieldType { Flag, Int, Unsigned, Real, Text, List, ListOrNone, Record, Any };

bool fits(FieldType type, const Value& value);
// Throws a std::invalid_argument if it doesn't fit.
Value storedAs(FieldType type, const Value& value);

} // namespace legacy
