#pragma once

class QTimeZone;

namespace server {

struct Call;

// Days once turned at midnight UTC. A saved game of then goes over to the player's own days on a day of UTC on which
// nobody has played yet: what was had before is yesterday's by both counts, so no day is lost, and none comes twice.
// Answers whether it has by now.
bool goOverToOwnDays(Call& call, const QTimeZone& own);

} // namespace server
