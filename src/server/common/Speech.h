// What players say to each other, in whatever room. world/rules/chat.json has the limits.
#pragma once

#include "server/Call.h"

namespace server {

class Speech {
public:
    // The line as it goes on to the others; "" if nothing is in it. Refuses one that is too long, or that follows the
    // speaker's last too soon.
    QString heard(int speaker, const Value& line, const Call& call);

private:
    std::map<int, qint64> lastSpoke; // by the character, so that a second connection gains nothing
};

// A room's last messages, the oldest first, for who comes later.
Value messagesIn(Call& call, const QString& room);
void keepMessage(Call& call, const QString& room, const Value& message);

} // namespace server
