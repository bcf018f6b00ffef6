// Reads remoting packets. Every byte is treated as hostile.
#include "platform/data/Amf.h"
#include "platform/data/AmfMarkers.h"
#include "platform/data/Numbers.h"

#include <QtEndian>

#include <algorithm>
#include <deque>

namespace amf {
namespace {

constexpr qint64 mostValuesInPacket = 3'000'000; // 20 MB of records have about two million
constexpr qint64 bytesOfAValue = 16;             // a longer text counts as several values

// Leaves from any depth of nesting at once; `read` catches it at the top and turns it into its
// result.
[[noreturn]] void fail(const char* reason)
{
    throw Failure{QString("The packet is damaged: %1.").arg(reason)};
}

class Input {
public:
    explicit Input(QByteArrayView bytes) : rest(bytes) {}

    // The length is compared with what is left before anything moves, so a claimed length can't
    // lead past the end. The view points into the packet's own bytes.
    QByteArrayView take(qint64 count)
    {
        if (count > rest.size())
            fail("it ends too early");
        const QByteArrayView taken = rest.first(count);
        rest = rest.sliced(count);
        return taken;
    }

    template <class T>
    T read()
    {
        return qFromBigEndian<T>(take(sizeof(T)).data());
    }

    // Takes the next byte if it is this one.
    bool skip(quint8 byte) { return rest.startsWith(char(byte)) && !take(1).isEmpty(); }

    // One to four bytes that hold 29 bits.
    quint32 readVariable()
    {
        // The first three bytes give 7 bits each, and their top bit says that another follows; a
        // fourth gives all its 8, which makes 29. The bytes 0x81 0x00 are 1 << 7 | 0 = 128.
        quint32 number = 0;
        for (int count = 0; count < 3; ++count) {
            const quint8 byte = read<quint8>();
            number = number << 7 | (byte & 0x7F);
            if (!(byte & 0x80))
                return number;
        }
        return number << 8 | read<quint8>();
    }

    QString readShortText() { return QString::fromUtf8(take(read<quint16>())); }

private:
    QByteArrayView rest;
};

template <class Table>
const auto& referredTo(const Table& table, size_t index)
{
    if (index >= table.size())
        fail("a reference leads nowhere");
    return table[index];
}

Value dateAt(double milliseconds)
{
    constexpr double range = 8.64e15;
    // Clamped before it becomes a whole number, as a double can be far larger than 64 bits can
    // count.
    return Value::date(QDateTime::fromMSecsSinceEpoch(cutTowardZero(std::clamp(milliseconds, -range, range)), utc));
}

// Reads one header's or one message's value: references don't reach beyond it.
class ValueReader {
public:
    // The input and the budget belong to the packet and carry on from one reader to the next,
    // while the tables and the depth start afresh with each.
    ValueReader(Input& input, qint64& valuesLeft, const QStringList& classes)
        : input(input), valuesLeft(valuesLeft), classes(classes)
    {
    }

    Value read0()
    {
        // Paid before the marker is read, so even a null, which is nothing but its marker, counts.
        spend(1);
        switch (Marker0(input.read<quint8>())) {
        case Marker0::Number: return input.read<double>();
        case Marker0::Bool: return input.read<quint8>() != 0;
        case Marker0::Text: return readShortText();
        case Marker0::LongText:
        case Marker0::Xml: return readText(input.read<quint32>());
        case Marker0::Null: return nullptr;
        case Marker0::Undefined:
        case Marker0::Unsupported: return {};
        case Marker0::Date: return readDate0();
        case Marker0::Reference: return recall(objects0, input.read<quint16>());
        case Marker0::TypedObject:
            return remember(objects0, [this] { return readFields0(Value::recordOf(classFieldOf(readShortText()))); });
        case Marker0::Object: return remember(objects0, [this] { return readFields0(Value::record()); });
        case Marker0::KeyedArray: return remember(objects0, [this] { return readKeyedArray0(); });
        case Marker0::DenseArray:
            return remember(objects0, [this] { return readList(input.read<quint32>(), [this] { return read0(); }); });
        // Only this one value is in AMF 3, and then AMF 0 goes on. The tables of AMF 3 last until
        // the reader is gone, so a later switch in the same body still refers to them.
        case Marker0::SwitchTo3: return read3();
        default: fail("a value is of an unknown kind");
        }
    }

private:
    // A reference costs two bytes but stands for a whole tree, so it is charged with that tree's size and height; one
    // to a text, with its length.
    struct Known {
        Value value = nullptr; // stays null while it is being read: a value that held itself would never be freed
        qint64 size = 0;
        int height = 0;
    };

    struct Traits {
        QString className;
        std::vector<QString> sealedKeys;
        qint64 weightOfKeys = 0;
        bool dynamic = false;
        bool external = false;
    };

    void spend(qint64 values)
    {
        if ((valuesLeft -= values) < 0)
            fail("it unfolds into too many values");
    }

    QByteArrayView take(qint64 count)
    {
        // The bytes must really be there before they are charged for. 160 bytes cost 10 values,
        // and fewer than 16 cost nothing beyond their marker.
        const QByteArrayView taken = input.take(count);
        spend(count / bytesOfAValue);
        return taken;
    }

    QString readText(qint64 length) { return QString::fromUtf8(take(length)); }
    QString readShortText() { return readText(input.read<quint16>()); }

    void reach(int level)
    {
        if (level > Value::maxDepth)
            fail("it is nested too deeply");
        deepest = std::max(deepest, level);
    }

    template <class Read>
    Value remember(std::vector<Known>& table, Read read)
    {
        // The place is taken before the content is read, because references count values in the
        // order in which they begin: an outer one comes before those within it. It is kept as an
        // index, since nested values may make the table grow and move.
        const size_t index = table.size();
        const qint64 leftBefore = valuesLeft;
        const int deepestBefore = std::exchange(deepest, 0);
        table.emplace_back();
        reach(++depth);
        Value value = read();
        // The size leaves out the value's own marker, as a reference pays for a marker itself. For
        // the height, a value opened at depth 2 raises it to 3; if a child reaches 4, the height
        // is 4 - 2 = 2.
        table[index] = {value, leftBefore - valuesLeft, deepest - --depth};
        // Brings back what the enclosing value had reached before, so that its own height covers
        // all its children and not just the last.
        reach(deepestBefore);
        return value;
    }

    Value recall(const std::vector<Known>& table, size_t index)
    {
        const Known& known = referredTo(table, index);
        spend(known.size);
        // At depth 5, a reference to a value of height 2 reaches level 7, just as if the value
        // were written out here.
        reach(depth + known.height);
        return known.value;
    }

    // The count is only a claim, so memory is taken as the items really come.
    template <class Read>
    Value readList(quint32 count, Read read)
    {
        std::vector<Value> items;
        items.reserve(std::min(count, 64u));
        while (items.size() < count)
            items.push_back(read());
        return Value::list(std::move(items));
    }

    Value readDate0()
    {
        // Unlike a date in AMF 3, this one takes no place in the table of references.
        const double milliseconds = input.read<double>();
        input.read<qint16>(); // a time zone that nobody sets
        return dateAt(milliseconds);
    }

    std::vector<Value::Field> classFieldOf(const QString& className) const
    {
        if (classes.contains(className))
            return {{classField, className}};
        return {};
    }

    // An empty key ends the object only if the end's marker follows; otherwise it is a key like any other.
    Value readFields0(Value record)
    {
        // The bytes 00 00 09 end the object, while 00 00 05 are an empty key with null as its
        // value. `skip` takes the marker only if it matches, so otherwise it is left for `read0`.
        for (QString key; !(key = readShortText()).isEmpty() || !input.skip(quint8(Marker0::ObjectEnd));)
            record.set(key, read0());
        return record;
    }

    // A list if its keys count up from 0.
    Value readKeyedArray0()
    {
        // The count is read only to get past it; the end's marker closes the array.
        input.read<quint32>();
        const Value record = readFields0(Value::record());
        Value list = Value::list();
        for (const auto& [key, value] : record.fields()) {
            // The keys "0", "1" make a list, but "0", "2" leave the record as it is. An array
            // without fields becomes an empty list.
            if (key != QString::number(list.size()))
                return record;
            list.push(value);
        }
        return list;
    }

    Value read3()
    {
        spend(1);
        const auto marker = Marker3(input.read<quint8>());
        switch (marker) {
        case Marker3::Undefined: return {};
        case Marker3::Null: return nullptr;
        case Marker3::False: return false;
        case Marker3::True: return true;
        // The shifts carry the sign from bit 28 up to bit 31 and back: 0x1FFFFFFF becomes -1, and
        // 0x0FFFFFFF stays 268435455.
        case Marker3::Integer: return qint32(input.readVariable() << 3) >> 3;
        case Marker3::Double: return input.read<double>();
        case Marker3::Text: return readText3();
        default: break;
        }
        // Must come before `readInline3`, which takes whatever it doesn't list for a vector.
        if (marker > Marker3::Dictionary)
            fail("a value is of an unknown kind");
        const quint32 head = input.readVariable();
        // The lowest bit tells a value written here from a reference. A head of 7 is a value whose
        // own head is 3, and a head of 4 refers to the object with index 2.
        return head & 1 ? remember(objects3, [&] { return readInline3(marker, head >> 1); })
                        : recall(objects3, head >> 1);
    }

    Value readInline3(Marker3 marker, quint32 head)
    {
        // What is left of the head depends on the kind: a length in bytes for texts and bytes, a
        // number of items for arrays, vectors and dictionaries, flags for objects. A date doesn't
        // use it.
        switch (marker) {
        case Marker3::Date: return dateAt(input.read<double>());
        case Marker3::Bytes: return Value::bytes(take(head).toByteArray());
        case Marker3::Array: return readArray3(head);
        case Marker3::Object: return readObject3(readTraits(head));
        case Marker3::Dictionary: return readDictionary(head);
        case Marker3::Xml:
        case Marker3::XmlDocument: return readText(head);
        default: return readVector(marker, head);
        }
    }

    QString readText3()
    {
        const quint32 head = input.readVariable();
        // An empty text is not entered in the table; if it were, all later references to texts
        // would be off by one. Texts are counted apart from objects.
        if (head & 1)
            return head == 1 ? QString() : texts.emplace_back(readText(head >> 1));
        const QString& known = referredTo(texts, head >> 1);
        spend(known.size() / bytesOfAValue);
        return known;
    }

    void readDynamicFields(std::vector<Value::Field>& fields)
    {
        for (QString key; !(key = readText3()).isEmpty();)
            fields.push_back({std::move(key), read3()});
    }

    // An array that has keys becomes a record, in which the dense part stands under "0", "1" and so on.
    Value readArray3(quint32 denseCount)
    {
        std::vector<Value::Field> fields;
        // The part with keys comes first, and even a plain list has the empty key that ends it.
        readDynamicFields(fields);
        if (fields.empty())
            return readList(denseCount, [this] { return read3(); });
        for (quint32 index = 0; index < denseCount; ++index)
            fields.push_back({QString::number(index), read3()});
        return Value::recordOf(std::move(fields));
    }

    const Traits& readTraits(quint32 head)
    {
        if (!(head & 1))
            return referredTo(traits, head >> 1);
        // The object's own bit is already gone from the head. A head of 21 is binary 10101: the
        // traits are written here, not external, dynamic, and have 21 >> 3 = 2 sealed keys.
        Traits read{.className = readText3(), .dynamic = bool(head & 4), .external = bool(head & 2)};
        // The claimed number of keys is paid before the first is read, so an absurd claim fails at
        // once.
        spend(read.external ? 0 : head >> 3);
        while (!read.external && read.sealedKeys.size() < head >> 3)
            read.weightOfKeys += read.sealedKeys.emplace_back(readText3()).size() / bytesOfAValue;
        return traits.emplace_back(std::move(read));
    }

    Value readObject3(const Traits& kind)
    {
        if (kind.external) {
            // Only its own class knows such an object's layout; the two common ones just wrap a value.
            if (!kind.className.endsWith(".ArrayCollection") && !kind.className.endsWith(".ObjectProxy"))
                fail("an object has a layout of its own");
            // The wrapper and what it wraps are both remembered, each under its own index, so
            // later references still count right.
            return read3();
        }
        // The keys are written once but stand in every object of the kind, so each object pays for
        // the long ones. A key of 40 characters weighs 40 / 16 = 2.
        spend(kind.weightOfKeys);
        std::vector<Value::Field> fields = classFieldOf(kind.className);
        fields.reserve(16);
        // Sealed values come without their keys, in the order of the traits, and the dynamic
        // fields follow them.
        for (const QString& key : kind.sealedKeys)
            fields.push_back({key, read3()});
        if (kind.dynamic)
            readDynamicFields(fields);
        // Small objects would otherwise hold on to room for 16 fields each.
        if (fields.size() < 4)
            fields.shrink_to_fit();
        return Value::recordOf(std::move(fields));
    }

    Value readVector(Marker3 marker, quint32 count)
    {
        input.read<quint8>(); // whether its length is fixed
        if (marker == Marker3::ObjectVector) {
            // Read even though it goes unused, since it may enter the table of texts that later
            // references count on.
            readText3(); // the class of its items
            return readList(count, [this] { return read3(); });
        }
        // These items have no markers and don't pass through `read3`, so they are paid for here,
        // all at once.
        spend(count);
        return readList(count, [&]() -> double {
            if (marker == Marker3::DoubleVector)
                return input.read<double>();
            // Each side is made a double by itself; the common type of the two integers is
            // unsigned, and would turn -1 into 4294967295.
            return marker == Marker3::IntVector ? double(input.read<qint32>()) : double(input.read<quint32>());
        });
    }

    Value readDictionary(quint32 count)
    {
        input.read<quint8>(); // whether its keys are weak
        Value record = Value::record();
        for (; count > 0; --count) {
            // Read in a statement of its own, because the arguments of a call have no fixed order
            // and the key must be taken from the input before its value.
            const Value key = read3();
            record.set(key.identity() ? QString::number(record.size()) : key.toString(), read3());
        }
        return record;
    }

    Input& input;
    qint64& valuesLeft;
    const QStringList& classes;
    int depth = 0;
    int deepest = 0; // reached since the innermost open value began
    std::vector<Known> objects0;
    std::vector<Known> objects3;
    std::vector<QString> texts;
    std::deque<Traits> traits; // they stay in place while nested objects add theirs
};

Packet readPacket(const QByteArray& bytes, const QStringList& classes)
{
    Input input(bytes);
    // A packet of 100 bytes may unfold into 1,000,400 values, and from 500,000 bytes on the limit
    // of 3,000,000 holds. All headers and messages share it.
    qint64 valuesLeft = std::min<qint64>(1'000'000 + 4 * bytes.size(), mostValuesInPacket);
    const auto readBody = [&] {
        input.read<quint32>(); // its length, which many writers leave unset
        return ValueReader(input, valuesLeft, classes).read0();
    };

    // Either version begins each body in AMF 0; values in AMF 3 come behind the marker
    // `SwitchTo3`.
    if (const quint16 version = input.read<quint16>(); version != 0 && version != 3)
        fail("its version is unknown");
    Packet packet;
    // The braces matter: they evaluate from left to right, so name, flag and body are read in the
    // order of the wire. The arguments of an ordinary call would have no such order.
    for (int count = input.read<quint16>(); count > 0; --count)
        packet.headers.push_back({input.readShortText(), input.read<quint8>() != 0, readBody()});
    for (int count = input.read<quint16>(); count > 0; --count)
        packet.messages.push_back({input.readShortText(), input.readShortText(), readBody()});
    return packet;
}

} // namespace

Result<Packet> read(const QByteArray& bytes, const QStringList& classes)
{
    try {
        return readPacket(bytes, classes);
    } catch (const Failure& failure) {
        return failure;
    }
}

} // namespace amf
