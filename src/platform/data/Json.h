#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

namespace json {

// If a record has a key twice the later one counts, unless whoever wrote the text is to be told.
enum class Keys { MayRepeat, Differ };

// UTF-8 in. Nesting is bounded; the failure says what is wrong and on which line.
Result<Value> read(const QByteArray& text, Keys keys = Keys::MayRepeat);
Result<Value> readFile(const QString& path, Keys keys = Keys::MayRepeat);

enum class Layout { Compact, Indented };
QByteArray write(const Value& value, Layout layout = Layout::Compact);

// A copy of what `read` would make of what `write` makes of it.
Value asRead(const Value& value);

} // namespace json
