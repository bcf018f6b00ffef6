#pragma once

#include <QStringList>

class Playthrough;

namespace books {

// Compares what the character has, as the game believes and as the server knows: a line for each thing that only one
// side has. The character is read anew, as logging in does, and the game is left with that.
QStringList differences(Playthrough& game);

} // namespace books
