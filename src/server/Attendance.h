// The days of this month on which a character was played.
#pragma once

#include "server/Call.h"

namespace server {

// Counts today, once however often it is asked. Answers the month's card, which is changed in place:
// {days: [of the month], claimed: [ids of the tiers]}
Value attend(Player& player, const Call& call);

} // namespace server
