#pragma once

#include "server/Player.h"
#include "server/Refusal.h"

namespace server {

// For whatever gives something for nothing.
inline void requireDeveloper(const Player& player)
{
    require(player.account["developer"].toBool(), "Only developers may do that.");
}

} // namespace server
