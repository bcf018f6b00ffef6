// What the places on the boards of world/rules/leaderboards.json bring when the month is over.
#pragma once

#include "server/Call.h"

namespace server {

// Sends the prizes of the months that have ended since somebody last looked, once.
void payEndedBoards(Call& call);

} // namespace server
