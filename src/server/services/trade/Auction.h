#pragma once

#include "server/Call.h"

namespace server {

// What the villagers have bid by now: pays back whoever they outbid, and sends off the lots whose candle has gone out.
void settleAuction(Call& call);

} // namespace server
