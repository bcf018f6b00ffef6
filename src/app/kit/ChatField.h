#pragma once

#include "platform/data/Value.h"
#include "platform/display/Clip.h"

// The text in which a chat's next line is written. A line leaves it when it is sent, and comes back if it hasn't got
// through: the server may refuse it, or the connection may be lost. It waits until nothing else is written there, also
// if the chat is closed meanwhile and opened again.
class ChatField {
public:
    // The room tells for whom the lines are, so that no others get to read them.
    ChatField(Clip text, QString room) : text(std::move(text)), room(std::move(room)) {}

    QString take();                          // what is written, to be sent
    void hear(const Value& message);         // anybody's line, as the server passes it on
    void hearHistory(const Value& messages); // what had got through all the same
    void refuse();                           // as the server may have done, when it says anything else
    void lose();                             // all that was under way, with the connection
    void forget();                           // all that was under way: nobody tells any more
    void enter(const QString& nextRoom);

    void putAside(); // what is written, until it is given back
    void giveBack(); // the oldest, if nothing is written
    void close();    // with its screen

private:
    QStringList& returned() const;
    bool takeBack(const QString& words);

    const Clip text;
    QString room;
    QStringList underWay; // the oldest first, as those that have returned
    QString givenBack;    // the last of them
};
