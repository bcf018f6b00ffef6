// The byte that tells the kind of the value after it, in the two encodings.
#pragma once

#include <QtGlobal>

namespace amf {

enum class Marker0 : quint8 {
    Number = 0,
    Bool = 1,
    Text = 2,
    Object = 3,
    Null = 5,
    Undefined = 6,
    Reference = 7,
    KeyedArray = 8,
    ObjectEnd = 9,
    DenseArray = 10,
    Date = 11,
    LongText = 12,
    Unsupported = 13,
    Xml = 15,
    TypedObject = 16,
    SwitchTo3 = 17,
};

enum class Marker3 : quint8 {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    Text,
    XmlDocument,
    Date,
    Array,
    Object,
    Xml,
    Bytes,
    IntVector,
    UintVector,
    DoubleVector,
    ObjectVector,
    Dictionary,
};

} // namespace amf
