// What the places on the boards of world/rules/leaderboards.json bring when the month is over.
#pragma once

#include "server/Call.h"

namespace server {

// Of a table whose keys are bands of places: "1", "4-10". Nothing if no band has the place.
Value prizeOfPlace(const Value& bands, int place);

// Sends the prizes of the months that have ended since somebody last looked, once.
void payEndedBoards(Call& call);

} // namespace server
