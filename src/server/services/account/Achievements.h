// The titles of a character.
#pragma once

#include "server/Call.h"

namespace server {

// After each of the player's requests: a patch stays on the coat that has once earned it, even if a pet leaves then,
// the gold is spent or a row of days ends.
void noteAchievements(Player& player, Call& call);

} // namespace server
