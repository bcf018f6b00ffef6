#include "tour/monkey/Mischief.h"

#include "platform/data/Amf.h"
#include "platform/data/Json.h"

#include <limits>

namespace {

const QString everything = "*";

Value nonsense(Dice& dice)
{
    static const std::vector<Value> kinds{
        nullptr,
        "",
        0,
        -1,
        1e300,
        2147483648.0,
        std::numeric_limits<double>::quiet_NaN(),
        true,
        "undefined",
        "-7,,x:9:,:",
        "<b>Bold</b> & <img src='x'><font size='900'>big",
        QString(3000, 'w'),
        "\u202e\U0001F98A\n",
        Value::list(),
        Value::record(),
        Value::list({1, nullptr, "x"}),
    };
    return dice.oneOf(kinds).copy();
}

// One value in `rarity` becomes another, or is missing.
Value distorted(const Value& value, Dice& dice, int rarity)
{
    if (dice.below(rarity) == 0)
        return nonsense(dice);
    if (value.isList()) {
        Value items = Value::list();
        for (const Value& item : value)
            if (dice.below(rarity) != 0)
                items.push(distorted(item, dice, rarity));
        return items;
    }
    if (value.isRecord()) {
        Value fields = Value::record();
        for (const auto& [key, field] : value.fields())
            if (dice.below(rarity) != 0)
                fields.set(key, key == "status" ? field : distorted(field, dice, rarity));
        return fields;
    }
    return value;
}

// An answer of the right form whose content makes no sense.
QByteArray distortedBody(QByteArray body, Dice& dice)
{
    const int rarity = dice.chance(50) ? 8 : 60;
    if (const auto packet = amf::read(body); packet && packet->messages.size() == 1) {
        const amf::Message& message = packet->messages.front();
        return amf::write({{}, {{message.target, message.response, distorted(message.body, dice, rarity)}}});
    }
    if (const auto value = json::read(body))
        return json::write(distorted(*value, dice, rarity));
    return body;
}

// "42/space,["event",{…}]": the data begins with the first bracket.
QString distortedFrame(const QString& frame, Dice& dice)
{
    const qsizetype start = frame.indexOf(QRegularExpression("[\\[{]"));
    if (start < 0)
        return frame;
    if (dice.chance(20))
        return frame.left(dice.below(int(frame.size())));
    const auto data = json::read(frame.mid(start).toUtf8());
    return data ? frame.left(start) + json::write(distorted(*data, dice, 8)) : frame;
}

QByteArray damagedBody(QByteArray body, Dice& dice)
{
    if (dice.chance(50))
        return body.left(dice.below(int(body.size())));
    for (int count = 1 + dice.below(20); count > 0 && !body.isEmpty(); --count)
        body[dice.below(int(body.size()))] = char(dice.below(256));
    return body;
}

} // namespace

Mischief::Trick Mischief::begin()
{
    const auto rewrite = [this](QByteArray (*change)(QByteArray, Dice&)) {
        server.rewrite(everything, [change, own = std::make_shared<Dice>(dice.below(1 << 30))](
                                       const server::Request&, const QByteArray& body) { return change(body, *own); });
    };
    const std::vector<std::pair<Trick, std::function<void()>>> tricks{
        {{"refuses"}, [&] { server.refuse(everything, "Not today."); }},
        {{"answers with an error"}, [&] { server.refuse(everything, "", 0); }},
        {{"ends the session"},
         [&] {
             server.answer(everything, Value::record({{"status", 0}, {"error", "666"}}));
         }},
        {{"fails"}, [&] { server.fault(everything); }},
        {{"breaks off in the middle of an answer"}, [&] { server.breakConnection(everything); }},
        {{"answers with bytes that make no sense"}, [&] { server.damage(everything); }},
        {{"loses the reply"}, [&] { server.loseReply(everything); }},
        {{"loses the reply"}, [&] { server.loseReply(everything); }},
        {{"keeps silent"}, [&] { server.silent(everything); }},
        {{"keeps silent"}, [&] { server.silent(everything); }},
        {{"is far away", false, true}, [&] { server.silent(everything); }},
        {{"is far away", false, true}, [&] { server.silent(everything); }},
        {{"drops the sockets"},
         [&] {
             server.refuse("/socket.io/", "Closed.", 503);
             server.breakSockets();
         }},
        {{"talks nonsense on the sockets", true},
         [&] {
             server.rewriteFrames([own = std::make_shared<Dice>(dice.below(1 << 30))](const QString& frame) {
                 return distortedFrame(frame, *own);
             });
         }},
        {{"damages its answers", true}, [&] { rewrite(damagedBody); }},
        {{"answers with nonsense", true}, [&] { rewrite(distortedBody); }},
        {{"answers with nonsense", true}, [&] { rewrite(distortedBody); }},
    };
    const auto& [trick, play] = dice.oneOf(tricks);
    play();
    return trick;
}

bool Mischief::letThrough()
{
    using enum LocalServer::Arrival;
    return server.releaseHeldCall(dice.oneOf(std::vector{Whole, Whole, Whole, Whole, Whole, Half, Nothing}));
}

void Mischief::end()
{
    server.restoreAll();
    server.releaseHeldCalls();
}
