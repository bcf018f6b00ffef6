#pragma once

#include "platform/display/Clip.h"

namespace pvp {

// "Heron [1]: Any letters?" as HTML, of a message {character {name, id}, message}.
QString formatLobbyMessage(const Value& message);

// What has been said in the lobby, in a room or in a battle, in the text that shows it.
class ChatLines {
public:
    ChatLines(Clip output, int limit) : output(std::move(output)), limit(limit) {}

    void add(const Value& message); // from the limit on, the oldest line goes
    void replace(const Value& history);
    void clear() { replace({}); }
    bool isEmpty() const { return lines.isEmpty(); }
    void show() const; // scrolled to the last one

private:
    const Clip output;
    const int limit;
    QStringList lines;
};

} // namespace pvp
