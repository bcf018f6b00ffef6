// Writes remoting packets.
#include "platform/data/Amf.h"
#include "platform/data/AmfMarkers.h"
#include "platform/data/Numbers.h"

#include <QHash>
#include <QScopedValueRollback>
#include <QtEndian>

#include <cmath>
#include <limits>

namespace amf {
namespace {

struct Output {
    QByteArray bytes;

    // The argument's type decides how many bytes go out, so callers cast to the width the format
    // wants: quint16(5) gives 00 05, quint32(5) gives 00 00 00 05.
    template <class T>
    void put(T number)
    {
        char buffer[sizeof number];
        qToBigEndian(number, buffer);
        bytes.append(buffer, sizeof buffer);
    }
    void put(Marker0 marker) { bytes += char(marker); }
    void put(Marker3 marker) { bytes += char(marker); }

    // 29 bits in one to four bytes.
    void putVariable(quint32 number)
    {
        // From 2097152 on three groups of 7 bits are too few. The fourth byte then carries 8 bits,
        // which makes 7 + 7 + 7 + 8 = 29.
        const bool fourBytes = number >= 1 << 21;
        const int lastBits = fourBytes ? 8 : 7;
        // Leading groups that are zero are left out, so 300 becomes 82 2C. The four-byte form must
        // keep them, or the reader would take the last byte for one of 7 bits: 2097152 becomes 80
        // C0 80 00.
        for (int shift = lastBits + 14; shift >= lastBits; shift -= 7)
            if (fourBytes || number >> shift)
                bytes += char(number >> shift | 0x80);
        bytes += char(number & ((1 << lastBits) - 1));
    }

    void putShortText(const QString& text)
    {
        // Cut to what a 16-bit length can say, so that the length and the bytes behind it agree.
        const QByteArray utf8 = text.toUtf8().left(0xFFFF);
        put(quint16(utf8.size()));
        bytes += utf8;
    }
};

// `toNumber` reads not-a-number as 0; on the wire it stays what it is.
double exactNumber(const Value& number)
{
    return number == number.toNumber() ? number.toNumber() : std::numeric_limits<double>::quiet_NaN();
}

// Null if its class isn't known by name.
QString classOf(const std::vector<Value::Field>& fields)
{
    // The class is looked for in the first field alone. Anywhere else its key is still skipped by
    // `isWritten`, and the record goes out as one without a class.
    return !fields.empty() && fields.front().key == classField ? fields.front().value.toString() : QString();
}

// A field without a name can't be told from the end of its record.
bool isWritten(const QString& key)
{
    return !key.isEmpty() && key != classField;
}

// Writes one header's or one message's value.
class ValueWriter {
public:
    ValueWriter(Output& out, Encoding encoding) : out(out), encoding(encoding) {}

    // The list of a call's parameters is always AMF 0; the encoding applies to each parameter.
    void writeBody(const Value& body) { body.isList() ? write0(body) : write(body); }

private:
    void write(const Value& value)
    {
        if (encoding == Encoding::Amf0)
            return write0(value);
        // The switch holds for a single value, so each parameter in a body's list gets its own
        // marker. Below it `write3` calls itself and needs no further one.
        out.put(Marker0::SwitchTo3);
        write3(value);
    }

    void write0(const Value& value)
    {
        switch (value.kind()) {
        case Value::Kind::Missing: return out.put(Marker0::Undefined);
        case Value::Kind::Null: return out.put(Marker0::Null);
        case Value::Kind::Bool: out.put(Marker0::Bool); return out.put(quint8(value.toBool()));
        case Value::Kind::Number: out.put(Marker0::Number); return out.put(exactNumber(value));
        case Value::Kind::Text: return writeText0(value.toBytes());
        // AMF 0 has no type for raw bytes, so this value goes out as AMF 3 even in an AMF 0
        // packet.
        case Value::Kind::Bytes: out.put(Marker0::SwitchTo3); return write3(value);
        case Value::Kind::Date:
            out.put(Marker0::Date);
            out.put(value.toNumber());
            // A time zone follows the time. The format reserves it and expects 0.
            return out.put(qint16(0));
        case Value::Kind::List:
        case Value::Kind::Record: return writeNested0(value);
        }
    }

    void writeText0(const QByteArray& utf8)
    {
        const bool isLong = utf8.size() > 0xFFFF;
        out.put(isLong ? Marker0::LongText : Marker0::Text);
        // The marker tells the reader how wide the length is: 65535 bytes still go as Text with 16
        // bits, 65536 as LongText with 32.
        isLong ? out.put(quint32(utf8.size())) : out.put(quint16(utf8.size()));
        out.bytes += utf8;
    }

    void writeNested0(const Value& value)
    {
        // A list or record met before goes out as its number. This keeps shared ones shared for
        // the reader and ends the descent into one that contains itself.
        if (const auto known = objects0.constFind(value.identity()); known != objects0.cend()) {
            out.put(Marker0::Reference);
            return out.put(*known);
        }
        if (depth >= Value::maxDepth)
            return out.put(Marker0::Null);
        // Restores the depth on every way out, the early return for lists included.
        const QScopedValueRollback nested(depth, depth + 1);
        // The number must be given before the content is written, since the reader counts objects
        // as they begin and the content may refer back to this one. Numbers have 16 bits: after
        // 65536 objects no more are remembered, and later repeats are written out in full.
        if (objects0.size() <= 0xFFFF)
            objects0.insert(value.identity(), quint16(objects0.size()));

        if (value.isList()) {
            out.put(Marker0::DenseArray);
            out.put(quint32(value.size()));
            for (const Value& item : value)
                write(item);
            return;
        }
        const std::vector<Value::Field> fields = value.fields();
        const QString className = classOf(fields);
        out.put(className.isEmpty() ? Marker0::Object : Marker0::TypedObject);
        if (!className.isEmpty())
            out.putShortText(className);
        for (const auto& [key, item] : fields) {
            if (!isWritten(key))
                continue;
            out.putShortText(key);
            write(item);
        }
        // An empty name, two zero bytes, announces the end marker. That is why fields with an
        // empty key have to be skipped above.
        out.putShortText({});
        out.put(Marker0::ObjectEnd);
    }

    void write3(const Value& value)
    {
        switch (value.kind()) {
        case Value::Kind::Missing: return out.put(Marker3::Undefined);
        case Value::Kind::Null: return out.put(Marker3::Null);
        case Value::Kind::Bool: return out.put(value.toBool() ? Marker3::True : Marker3::False);
        case Value::Kind::Number: return writeNumber3(exactNumber(value));
        case Value::Kind::Text: out.put(Marker3::Text); return writeText3(value.toString());
        case Value::Kind::Bytes:
            // The reader numbers bytes and dates in the same table as lists and records. They are
            // written in full each time, but must be counted, or later references would point to
            // an earlier object than the one meant.
            ++objectCount3;
            out.put(Marker3::Bytes);
            return writeInline(value.toBytes());
        case Value::Kind::Date:
            ++objectCount3;
            out.put(Marker3::Date);
            // The low bit set means that the date itself follows and not a reference to an earlier
            // one.
            out.putVariable(1);
            return out.put(value.toNumber());
        case Value::Kind::List:
        case Value::Kind::Record: return writeNested3(value);
        }
    }

    void writeNumber3(double number)
    {
        // An AMF 3 integer has 29 bits with its sign, from -268435456 to 268435455. Fractions,
        // larger numbers and not-a-number, which fails every comparison here, go as doubles.
        const bool fits = number >= -(1 << 28) && number < 1 << 28 && number == std::trunc(number);
        out.put(fits ? Marker3::Integer : Marker3::Double);
        // The mask keeps the low 29 bits of a negative number: -1 becomes 0x1FFFFFFF and goes out
        // as FF FF FF FF.
        fits ? out.putVariable(wrapToInt32(number) & 0x1FFFFFFF) : out.put(number);
    }

    void writeInline(const QByteArray& bytes)
    {
        // The length moves up one bit to make room for the flag that says the content follows: 5
        // bytes are announced as 11.
        out.putVariable(quint32(bytes.size()) << 1 | 1);
        out.bytes += bytes;
    }

    void writeText3(const QString& text)
    {
        // With the low bit clear the rest is the number of an earlier text: the third one, number
        // 2, goes out as 4.
        if (const auto known = texts.constFind(text); known != texts.cend())
            return out.putVariable(*known << 1);
        // The reader gives the empty text no number. Counting it here would shift the references
        // to all texts that come after it.
        if (!text.isEmpty())
            texts.insert(text, quint32(texts.size()));
        writeInline(text.toUtf8());
    }

    void writeNested3(const Value& value)
    {
        // The null replaces the whole value, marker included, so the check stands before the
        // marker. A value cut off here takes no object number.
        if (depth >= Value::maxDepth)
            return out.put(Marker3::Null);
        out.put(value.isList() ? Marker3::Array : Marker3::Object);
        // Unlike in AMF 0, a reference stands behind the type's own marker, with its low bit
        // clear.
        if (const auto known = objects3.constFind(value.identity()); known != objects3.cend())
            return out.putVariable(*known << 1);
        // Numbered before its content, as the reader does it, so that the content can refer back
        // to it.
        objects3.insert(value.identity(), objectCount3++);
        const QScopedValueRollback nested(depth, depth + 1);
        value.isList() ? writeList3(value) : writeRecord3(value);
    }

    void writeList3(const Value& list)
    {
        out.putVariable(quint32(list.size()) << 1 | 1);
        // An AMF 3 array can have named items ahead of the numbered ones. The empty text ends that
        // part at once.
        writeText3({});
        for (const Value& item : list)
            write3(item);
    }

    // Every record is a dynamic object, and most have no class.
    void writeRecord3(const Value& record)
    {
        const std::vector<Value::Field> fields = record.fields();
        writeTraits(classOf(fields));
        for (const auto& [key, item] : fields) {
            if (!isWritten(key))
                continue;
            writeText3(key);
            write3(item);
        }
        // Ends the names and values, as no field with an empty key was written.
        writeText3({});
    }

    // All records of one class share the first one's traits.
    void writeTraits(const QString& className)
    {
        // The low bits 01 say that the object follows but its traits are known: the second class,
        // number 1, goes out as 5. Records without a class share one entry, under the empty name.
        if (const qsizetype known = traits.indexOf(className); known >= 0)
            return out.putVariable(quint32(known) << 2 | 1);
        traits.push_back(className);
        // In bits 1011: the object follows, its traits follow, it isn't externalizable, and it is
        // dynamic. The bits above count fixed field names, of which there are none, so all fields
        // go as names with values.
        out.putVariable(0x0B);
        writeText3(className);
    }

    Output& out;
    const Encoding encoding;
    // Counts the open lists and records of both formats together, so a switch to AMF 3 doesn't
    // start the limit anew.
    int depth = 0;
    QHash<const void*, quint16> objects0;
    QHash<const void*, quint32> objects3;
    // The next object's number. The size of `objects3` wouldn't do, since bytes and dates take
    // numbers without being kept there.
    quint32 objectCount3 = 0;
    QHash<QString, quint32> texts;
    QStringList traits; // the classes' names
};

} // namespace

QByteArray write(const Packet& packet, Encoding encoding)
{
    Output out;
    // The length stands before the value and is known only afterwards, so the value is written to
    // its own buffer first. A new writer for each one starts with empty tables, as references
    // don't reach from one header or message into another.
    const auto putBody = [&](const Value& value) {
        Output body;
        ValueWriter(body, encoding).writeBody(value);
        out.put(quint32(body.bytes.size()));
        out.bytes += body.bytes;
    };

    out.put(quint16(encoding == Encoding::Amf3 ? 3 : 0));
    out.put(quint16(packet.headers.size()));
    for (const Header& header : packet.headers) {
        out.putShortText(header.name);
        out.put(quint8(header.mustUnderstand));
        putBody(header.value);
    }
    out.put(quint16(packet.messages.size()));
    for (const Message& message : packet.messages) {
        out.putShortText(message.target);
        out.putShortText(message.response);
        putBody(message.body);
    }
    return out.bytes;
}

} // namespace amf
