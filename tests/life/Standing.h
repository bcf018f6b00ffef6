// What the player has, as the game believes and as the server knows.
#pragma once

#include <QStringList>

class Main;

namespace life {

// A line for each thing, in no order that matters.
QStringList standing();

} // namespace life
