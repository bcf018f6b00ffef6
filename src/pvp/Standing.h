// The player's standing in the ring, from the reply of "PvPService.getCharacterStats": {played, won, lost, pvp_points,
// disconnected, trophy, league, league_name, season {active, number, seconds_left}, season_battles, min_battles}.
#pragma once

#include "app/kit/Kestrova.h"

namespace pvp {

// On the name board. The league's badge explains the season.
void showStanding(const Clip& art, Kestrova& icons, const Value& stats);

} // namespace pvp
