/*
 * Keeps a conversation as lines of escaped HTML and rewrites the whole output whenever they
 * change. clear() is a replace() with nothing, so leave() and enter() empty the display too.
 */
#include "pvp/ChatLines.h"

#include "pvp/PvPSocket.h"

namespace pvp {
namespace {

QString escapeChat(const Value& words)
{
    // Line breaks become blanks so that a message stays on one line; escaping makes a typed "<b>"
    // appear as text, since show() sets HTML.
    return words.toString().replace('\r', ' ').replace('\n', ' ').toHtmlEscaped();
}

} // namespace

QString formatLobbyMessage(const Value& message)
{
    const auto orUnknown = [](const Value& value) { return value.toString().isEmpty() ? Value("?") : value; };
    const Value sender = message["character"];
    const bool isNobody = sender["id"] == 0; // the server itself
    return escapeChat(orUnknown(sender["name"])) + (isNobody ? "" : " [" + escapeChat(orUnknown(sender["id"])) + "]") +
           ": " + escapeChat(message["message"]);
}

void ChatLines::send(const std::function<void(const QString& line)>& emit)
{
    // Without a connection the field isn't touched, so the words stay in it.
    if (PvPSocket.connected() && !input.text().isEmpty())
        emit(field.take());
}

void ChatLines::leave()
{
    PvPSocket.connected() ? field.forget() : field.lose();
    clear();
}

void ChatLines::enter(const QString& room)
{
    leave();
    field.enter(room);
}

void ChatLines::add(const Value& message)
{
    field.hear(message);
    // With a limit of 50, the fifty-first line pushes out the first.
    if (lines.size() >= limit)
        lines.removeFirst();
    lines << formatLobbyMessage(message);
    show();
}

void ChatLines::replace(const Value& history)
{
    lines.clear();
    for (const Value& message : history)
        lines << formatLobbyMessage(message);
    field.hearHistory(history);
    show();
}

void ChatLines::show() const
{
    output.setHtml(lines.join('\n'));
    output.scrollTextToEnd();
}

} // namespace pvp
