// Reading a long JSON list without ever holding all of it.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

#include <functional>
#include <optional>

namespace json {

// Hands over each item as soon as it is read, so some may have been taken when a failure is found.
std::optional<Failure> readItems(const QByteArray& text, const std::function<void(const Value& item)>& take);

} // namespace json
