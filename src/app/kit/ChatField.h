#pragma once

#include "platform/data/Value.h"
#include "platform/display/Clip.h"

// The text in which a chat's next line is written. A line leaves it when it is sent, and comes back if it hasn't got
// through: the server may refuse it, or the connection may be lost. It waits until nothing else is written there.
class ChatField {
public:
    explicit ChatField(Clip text) : text(std::move(text)) {}

    QString take();                  // what is written, to be sent
    void hear(const Value& message); // anybody's line, as the server passes it on
    void refuse();                   // as the server may have done, when it says anything else
    void lose();                     // all that was under way, with the connection
    void forget();                   // what hasn't got through: the next line is for others

    void putAside(); // what is written, until it is given back
    void giveBack(); // the oldest, if nothing is written

private:
    const Clip text;
    QStringList underWay, returned; // the oldest first
};
