#include "legacy/client/data/FieldType.h"

#include "platform/data/Numbers.h"

#include <limits>
#include <stdexcept>

namespace legacy {

Value storedAs(FieldType type, const Value& value)
{
    switch (type) {
    case FieldType::Flag: return value.toBool();
    case FieldType::Int: return value.toInt();
    case FieldType::Unsigned: return unsigned(value.toInt());
    case FieldType::Real:
        if (value.isMissing())
            return std::numeric_limits<double>::quiet_NaN();
        return value.isText() ? readNumber(value.toString()) : value.toNumber();
    case FieldType::Text: return value.isNone() ? Value(nullptr) : Value(value.toString());
    case FieldType::List:
        if (!value.isNone() && !value.isList())
            throw std::invalid_argument(QString("\"%1\" is no list").arg(value.toString()).toStdString());
        [[fallthrough]];
    case FieldType::Record: return value.isMissing() ? Value(nullptr) : value;
    case FieldType::Any: break;
    }
    return value;
}

} // namespace legacy
