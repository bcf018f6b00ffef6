// How the server says no. A refusal ends the call at once and undoes all that the call has changed.
#pragma once

#include <QString>

namespace server {

struct Refusal {
    QString sentence; // for the player
    int status = 2;   // above 1 the game shows the sentence, else its error screen; of a web path, the HTTP status
    QString code;     // for the error screen, which shows the sentence when there is none
};

[[noreturn]] inline void refuse(QString sentence, int status = 2)
{
    throw Refusal{std::move(sentence), status};
}

inline void require(bool condition, const QString& sentence, int status = 2)
{
    if (!condition)
        refuse(sentence, status);
}

// For a digest that doesn't fit what it came with.
inline void requireIntact(bool digestFits)
{
    require(digestFits, "The request was damaged on its way.", 400);
}

} // namespace server
