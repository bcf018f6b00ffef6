/*
 * Rewords a server's replies according to a habit while keeping their meaning. The hooks set by
 * teach pass bodies and socket frames to sayBody and sayFrame, which decode them, send them
 * through say and encode them again. There each reply is first learned from and then copied in
 * other words, so a field that one item of a list has is already known for its neighbours. The
 * known fields grow with every reply, which makes the result depend on what was said before. They
 * are guarded by the lock in say, so learn and inOtherWords must be reached through it.
 */
#include "tour/Accent.h"

#include "platform/data/Amf.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/data/SocketIo.h"
#include "server/http/Exchange.h"

#include <algorithm>

namespace {

const QString gameData = "/game_data/";

// An answer of a web service that has one of these is a refusal, whatever it holds.
const QStringList refusals{"errorMessage", "statusCode", "code"};

// Successes that the game knows by what they hold.
const QStringList needNoStatus{"CharacterService.getSkillSets", "ShadowWar.getEnemyInfo",
                               "TalentService.getTalentSkills", "ThanksGivingEvent2025.getPackage"};

// A character's record is among them where a battle needs it, whose mode is the fourth argument, in capitals.
bool needsStatus(const QString& method, const Value& arguments)
{
    // An empty text counts as upper case for isUpper, so it is ruled out separately: a call
    // without a mode keeps its status.
    const QString mode = arguments[3].toString();
    return !needNoStatus.contains(method) &&
           !(method == u"CharacterService.getInfo" && !mode.isEmpty() && mode.isUpper());
}

// "skill_13" and "2026-03" are ids: what stands there is an entry, and not a field that every record has.
bool isId(const QString& key)
{
    return std::ranges::any_of(key, [](QChar letter) { return letter.isDigit(); });
}

// Paths, too, hold ids: all members are kicked at one place.
QString placeOf(const QString& name)
{
    // "/clan/12/kick" becomes "/clan/#/kick". The empty part before the first slash survives, so
    // such a place still starts with a slash, which inOtherWords relies on.
    QStringList parts = name.split('/');
    for (QString& part : parts)
        if (isId(part))
            part = "#";
    return parts.join('/');
}

QString within(const QString& place, const QString& key)
{
    return place + '.' + (isId(key) ? "#" : key);
}

// As if the second item had been removed.
Value withGap(const Value& list)
{
    // Three items get the keys 0, 2 and 3: the step after the first is two, and one from then on.
    Value record = Value::record();
    for (int key = 0; const Value& item : list) {
        record.set(QString::number(key), item);
        key += key == 0 ? 2 : 1;
    }
    return record;
}

} // namespace

Value Accent::say(Habit habit, const QString& name, const Value& reply)
{
    const std::scoped_lock lock(speaking);
    const QString place = placeOf(name);
    learn(place, reply);
    return inOtherWords(habit, place, reply);
}

Value Accent::reply(Habit habit, const QString& method, const Value& arguments, const Value& reply)
{
    Value said = say(habit, method, reply);
    // The status is read from the untouched reply, because in the copy it may have become the text
    // "1". It is removed after the rewording, so the Null habit can't put it back as null.
    if (habit != Habit::None && reply["status"] == 1 && !needsStatus(method, arguments))
        said.remove("status");
    return said;
}

void Accent::teach(LocalServer& server, Habit habit)
{
    const auto answer = [=, this](const server::Request& request, const QByteArray& body) {
        return sayBody(habit, request, body);
    };
    for (const char* path : {"/amf", "/clan/*", "/crew/*", "/api/*", "/game_data/*"})
        server.rewrite(path, answer);
    server.rewriteFrames([=, this](const QString& frame) { return sayFrame(habit, frame); });
}

QByteArray Accent::sayBody(Habit habit, const server::Request& request, const QByteArray& body)
{
    const QString& name = request.name;
    // Game data is compressed JSON. If it can't be inflated or parsed, the body goes out as it
    // came.
    if (name.startsWith(gameData)) {
        if (habit == Habit::Null)
            return body;
        const Result<QByteArray> text = bytes::inflate(body);
        const Result<Value> records = text ? json::read(*text) : Failure{text.error()};
        return records ? bytes::deflate(json::write(say(habit, name, *records))) : body;
    }
    // AMF is tried before JSON. This branch goes through reply, since only a method call has
    // arguments that decide whether its status may go.
    if (const auto packet = amf::read(body); packet && packet->messages.size() == 1) {
        const amf::Message& message = packet->messages.front();
        const Value said = reply(habit, name, request.arguments, message.body);
        return amf::write({{}, {{message.target, message.response, said}}});
    }
    const Result<Value> answer = json::read(body);
    return answer ? json::write(say(habit, name, *answer)) : body;
}

QString Accent::sayFrame(Habit habit, const QString& frame)
{
    // Other kinds of packet pass unchanged. The place is made of the namespace and the first item,
    // which in an event is its name, so different events don't share their fields.
    std::optional<socketio::Packet> packet = socketio::read(frame);
    if (!packet || (packet->kind != socketio::Packet::Event && packet->kind != socketio::Packet::Acknowledgement))
        return frame;
    packet->data = say(habit, packet->space + ' ' + packet->data[0].toString(), packet->data);
    return socketio::write(*packet);
}

void Accent::learn(const QString& place, const Value& value)
{
    // Items are learned at the place of the list itself, so all records in it share one set of
    // fields.
    for (const Value& item : value)
        learn(place, item);
    for (const auto& [key, field] : value.fields()) {
        // The reference must end with this statement: the call below adds to the same hash, which
        // may move its entries.
        if (QStringList& known = fieldsAt[place]; !isId(key) && !known.contains(key))
            known << key;
        learn(within(place, key), field);
    }
}

Value Accent::inOtherWords(Habit habit, const QString& place, const Value& value) const
{
    // With the Text habit 25 becomes "25", while 0 stays a number.
    if (value.isNumber())
        return habit == Habit::Text && value != 0 ? value.toString() : value;
    if (value.isList()) {
        std::vector<Value> items;
        for (const Value& item : value)
            items.push_back(inOtherWords(habit, place, item));
        return Value::list(std::move(items));
    }
    if (!value.isRecord())
        return value;
    Value record = Value::record();
    for (const auto& [key, field] : value.fields()) {
        const Value said = inOtherWords(habit, within(place, key), field);
        // A single item would get the key 0 and show no gap. Only a list that is a field is
        // changed; a reply that is itself a list, such as the data of a frame, stays one.
        const bool hasGap = habit == Habit::Text && said.isList() && said.size() > 1;
        record.set(key, hasGap ? withGap(said) : said);
    }
    // After {id, name} and {id} in one list, the second gets a null name. The refusal fields are
    // left out for web services, where their mere presence would turn a success into a refusal.
    if (habit == Habit::Null)
        for (const QString& key : fieldsAt.value(place))
            if (record[key].isMissing() && !(place.startsWith('/') && refusals.contains(key)))
                record.set(key, nullptr);
    return record;
}
