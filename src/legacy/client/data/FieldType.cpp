/*
 * Turns a value into the type of the field that is to hold it. The check for lists runs before any
 * conversion, so a misfit throws and nothing is half converted.
 */
#include "legacy/client/data/FieldType.h"

#include "platform/data/Numbers.h"

#include <limits>
#include <stdexcept>

namespace legacy {

bool fits(FieldType type, const Value& value)
{
    return type != FieldType::List || value.isNone() || value.isList();
}

Value storedAs(FieldType type, const Value& value)
{
    if (!fits(type, value))
        throw std::invalid_argument(QString("\"%1\" is no list").arg(value.toString()).toStdString());
    switch (type) {
    case FieldType::Flag: return value.toBool();
    case FieldType::Int: return value.toInt();
    case FieldType::Unsigned: return unsigned(value.toInt());
    case FieldType::Real:
        // Asked first, so that a missing value becomes NaN and is never read as text or as a
        // number.
        if (value.isMissing())
            return std::numeric_limits<double>::quiet_NaN();
        return value.isText() ? readNumber(value.toString()) : value.toNumber();
    case FieldType::Text: return value.isNone() ? Value(nullptr) : Value(value.toString());
    case FieldType::ListOrNone: return value.isList() ? value : Value(nullptr);
    case FieldType::List:
    // A `List` was checked above; for a `Record`, whatever isn't missing passes as it is.
    case FieldType::Record: return value.isMissing() ? Value(nullptr) : value;
    case FieldType::Any: break;
    }
    return value;
}

} // namespace legacy
