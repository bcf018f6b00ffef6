#pragma once

#include "platform/display/Clip.h"

#include <any>

namespace legacy {

// Where movies from outside look for the old client's classes, and leave their own `client`. The client itself asks its
// context.
struct Central {
    std::any main, battle, skill, panel, mission, map, token, sns, clan, socket, client;
};

struct Map {
    Clip map;
};

} // namespace legacy
