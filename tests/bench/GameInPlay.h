#pragma once

#include "platform/io/Fetch.h"
#include "support/Checkout.h"
#include "tour/Playthrough.h"

// Its loads overlap, as a player's do. In a test each waits for the one before.
struct GameInPlay : Playthrough {
    GameInPlay() : Playthrough(inContent("")) { Fetch::takeTurns(false); }
};
