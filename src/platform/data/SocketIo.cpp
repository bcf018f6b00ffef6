/*
 * Turns a text frame into a Packet and a Packet into a frame. Reading finds the kind by the
 * frame's prefix, then takes namespace, acknowledgement id and JSON data off the front in that
 * order, and refuses a packet whose data doesn't suit its kind. Writing joins the same parts in
 * the same order and leaves out those that have their default. Nothing is kept between calls.
 */
#include "platform/data/SocketIo.h"

#include "platform/data/Json.h"

namespace socketio {
namespace {

// In the order of Packet::Kind, since reading turns a position into a kind and writing does the
// reverse.
constexpr QStringView prefixOfKind[]{u"0", u"1", u"2", u"3", u"40", u"41", u"42", u"43", u"44"};
constexpr QStringView prefixesOfNoUse[]{u"45", u"46", u"5", u"6"};

QString takeNamespace(QStringView& rest)
{
    // Without a slash nothing is taken. `/chat,12["a"]` gives "/chat" and leaves `12["a"]`; with
    // no comma, all the rest is the namespace.
    if (!rest.startsWith(u'/'))
        return "/";
    const qsizetype comma = rest.indexOf(u',');
    const QStringView space = comma < 0 ? rest : rest.first(comma);
    rest = rest.sliced(comma < 0 ? rest.size() : comma + 1);
    return space.toString().section(u'?', 0, 0); // an older client may add a query
}

// What is too long to be an id stays, and spoils the data behind it.
qint64 takeAcknowledgementId(QStringView& rest)
{
    // Fifteen digits fit a qint64, so the conversion can't overflow.
    constexpr qsizetype longestId = 15;
    qsizetype digits = 0;
    while (digits < std::min(rest.size(), longestId) && rest[digits] >= u'0' && rest[digits] <= u'9')
        ++digits;
    const qint64 id = digits ? rest.first(digits).toLongLong() : -1;
    rest = rest.sliced(digits);
    return id;
}

bool hasFittingData(const Packet& packet)
{
    switch (packet.kind) {
    case Packet::Open: return packet.data.isRecord();
    // An empty list fails here as well, because its item 0 is missing and so no text.
    case Packet::Event: return packet.data.isList() && packet.data[0].isText();
    case Packet::Acknowledgement: return packet.data.isList() && packet.id >= 0;
    default: return true;
    }
}

std::optional<Packet> readAfterPrefix(Packet::Kind kind, QStringView rest)
{
    Packet packet{kind};
    // Their text isn't JSON and is taken as it stands: "2probe" carries "probe".
    if (kind == Packet::Ping || kind == Packet::Pong) {
        packet.data = rest.toString();
        return packet;
    }
    if (kind >= Packet::Connect) {
        packet.space = takeNamespace(rest);
        packet.id = takeAcknowledgementId(rest);
    }
    // With nothing left the data stays missing, which only the kinds that `hasFittingData` doesn't
    // check may have.
    if (!rest.isEmpty()) {
        const Result<Value> data = json::read(rest.toUtf8());
        if (!data)
            return {};
        packet.data = *data;
    }
    return hasFittingData(packet) ? std::optional(packet) : std::nullopt;
}

} // namespace

std::optional<Packet> read(const QString& frame)
{
    for (int kind = 0; const QStringView prefix : prefixOfKind) {
        if (frame.startsWith(prefix))
            return readAfterPrefix(Packet::Kind(kind), QStringView(frame).sliced(prefix.size()));
        ++kind;
    }
    for (const QStringView prefix : prefixesOfNoUse)
        if (frame.startsWith(prefix))
            return Packet{Packet::Other};
    return {};
}

QString write(const Packet& packet)
{
    // `Other` has no prefix, so its number would lie beyond the table's end.
    Q_ASSERT(packet.kind != Packet::Other);
    QString frame = prefixOfKind[packet.kind].toString();
    if (packet.kind == Packet::Ping || packet.kind == Packet::Pong)
        return frame + packet.data.toString();
    // The comma tells the reader where the namespace ends: `42/chat,12["a"]`.
    if (packet.space != "/")
        frame += packet.space + u',';
    if (packet.id >= 0)
        frame += QString::number(packet.id);
    return packet.data.isMissing() ? frame : frame + QString::fromUtf8(json::write(packet.data));
}

Packet event(const QString& space, const QString& name, const Value& argument, qint64 id)
{
    Value data = Value::list({name});
    if (!argument.isMissing())
        data.push(argument);
    return {Packet::Event, space, data, id};
}

} // namespace socketio
