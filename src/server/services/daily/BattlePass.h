// The season's road, which is walked by winning battles.
#pragma once

#include "server/Call.h"

namespace server::battlePass {

// What a player has earned on the road of a season that is over, and hasn't claimed, comes by letter.
void payEndedRoads(Call& call, Player& player);

} // namespace server::battlePass
