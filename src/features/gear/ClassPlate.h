#pragma once

#include "app/Screen.h"

// What a special class is good for, written on the art's `class-plate`: its skill, and what that heals or deals at the
// player's level. `iconFolder` is "skills" or "skill_icons": a server need not have both for every class.
void describeClass(const Clip& plate, const QString& classId, Kestrova& icons, const QString& iconFolder);
