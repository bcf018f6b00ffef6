// Reading a long JSON list without ever holding all of it.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

#include <atomic>
#include <functional>
#include <optional>

namespace json {

// How many more values may be read. Readers on several threads can share one.
using Allowance = std::atomic<qint64>;
constexpr qint64 mostValues = 4'000'000; // 20 MB of records have little more than a million

// Hands over each item as soon as it is read, so some may have been taken when a failure is found. Gaps in lists are
// left out (`platform/data/Gaps.h`).
std::optional<Failure> readItems(const QByteArray& text, Allowance& allowance,
                                 const std::function<void(const Value& item)>& take);

} // namespace json
