#pragma once

#include "app/Screen.h"

// What a special class is good for, written on the art's `class-plate`: its skill, and what that heals or deals at the
// player's level.
void describeClass(const Clip& plate, const QString& classId, Kestrova& icons);
