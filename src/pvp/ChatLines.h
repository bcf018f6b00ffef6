#pragma once

#include "app/kit/ChatField.h"

namespace pvp {

// "Heron [1]: Any letters?" as HTML, of a message {character {name, id}, message}.
QString formatLobbyMessage(const Value& message);

// What has been said in the lobby, in a room or in a battle, in the text that shows it, and what is about to be.
class ChatLines {
public:
    ChatLines(Clip output, int limit, Clip input, const QString& room)
        : input(input), field(input, room), output(std::move(output)), limit(limit)
    {
    }

    // Hands over what is written, if there is anybody to hear it.
    void send(const std::function<void(const QString& line)>& emit);
    void refuse() { field.refuse(); } // for "Notification.flash", which also tells that a line was refused
    void lose() { field.lose(); }     // with the connection
    void openInput() { field.giveBack(); }
    void closeInput() { field.putAside(); } // what is written there waits for it to open again
    void close() { field.close(); }         // with its screen, likewise

    void add(const Value& message); // from the limit on, the oldest line goes
    void replace(const Value& history);
    void clear() { replace({}); }
    void leave(); // nobody hears any longer what is said there
    void enter(const QString& room);
    bool isEmpty() const { return lines.isEmpty(); }
    void show() const; // scrolled to the last one

private:
    const Clip input;
    ChatField field;
    const Clip output;
    const int limit;
    QStringList lines;
};

} // namespace pvp
