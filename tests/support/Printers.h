// Lets GoogleTest show our values in a failure as a person would write them.
#pragma once

#include "platform/data/Json.h"

#include <ostream>

inline void PrintTo(const QString& text, std::ostream* out)
{
    *out << '"' << text.toStdString() << '"';
}

inline void PrintTo(const Value& value, std::ostream* out)
{
    *out << json::write(value).toStdString();
}
