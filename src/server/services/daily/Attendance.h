// The days on which a character was played.
#pragma once

#include "server/Call.h"

namespace server {

// Counts today, once however often it is asked. Answers the month's card, which is changed in place:
// {days: [of the month], claimed: [ids of the tiers]}, and from month to month {total, inARow, longestRow}: counts of
// days, the last of the rows that have ended
Value attend(Player& player, Call& call);

} // namespace server
