/*
 * Cleans and limits what a player says, and keeps the last messages of each room. `heard` comes
 * first and answers the text to pass on; keeping it is a separate call. The pause is counted for
 * each speaker, the history for each room.
 */
#include "server/common/Speech.h"

#include "server/Refusal.h"

namespace server {

QString Speech::heard(int speaker, const Value& line, const Call& call)
{
    const Value rules = call.world.rules("chat");
    const QString text = line.isText() ? line.toString().simplified() : "";
    if (text.isEmpty())
        return {};
    require(text.size() <= rules["longestMessage"].toInt(),
            QString("A message may have %1 characters at most.").arg(rules["longestMessage"].toInt()));
    const qint64 pause = rules["pauseMilliseconds"].toInt64();
    // Forgetting those whose pause is over keeps the map small, and leaves `emplace` to fail only
    // for who spoke just now. With a pause of 1000 and a line at 5000, 5999 is refused and 6000
    // passes. A refused line doesn't prolong the wait.
    std::erase_if(lastSpoke, [&](const auto& entry) { return call.uptime - entry.second >= pause; });
    require(lastSpoke.emplace(speaker, call.uptime).second, "You are writing too fast.");
    return text;
}

Value messagesIn(Call& call, const QString& room)
{
    return call.shared("chat/" + room)["messages"].orElse(Value::list());
}

void keepMessage(Call& call, const QString& room, const Value& message)
{
    Value messages = messagesIn(call, room);
    messages.push(message);
    while (messages.size() > call.world.rules("chat")["history"].toInt())
        messages.removeAt(0);
    // Needed for a new room, whose list isn't in the shared record yet.
    call.shared("chat/" + room).set("messages", messages);
}

} // namespace server
