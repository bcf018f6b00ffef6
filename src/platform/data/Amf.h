// Remoting packets, whose values are AMF 0 or AMF 3. A packet names its encoding as its version.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

namespace amf {

enum class Encoding { Amf0, Amf3 };

struct Header {
    QString name;
    bool mustUnderstand = false;
    Value value;
};

// A call has the target "Service.method", the response "/1" and the list of its parameters as body.
// Its answer has the target "/1/onResult", or "/1/onStatus" for a fault.
struct Message {
    QString target;
    QString response;
    Value body;
};

struct Packet {
    std::vector<Header> headers;
    std::vector<Message> messages;
};

// A record of a class that both ends know by name has that name here, in its first field. On the wire it is no field.
inline const QString classField = "@class";

QByteArray write(const Packet& packet, Encoding encoding = Encoding::Amf3);

// Depth and lengths are bounded: damaged bytes are a failure.
// Typed objects, keyed arrays and dictionaries become records, vectors lists. Where a value holds itself, null stands.
// Typed objects keep the name of their class only if it is one of `classes`.
Result<Packet> read(const QByteArray& bytes, const QStringList& classes = {});

} // namespace amf
