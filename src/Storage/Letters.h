// The village's sign for new letters, `Character.has_notification`. Reading any letter puts it out, and only one that
// has come since lights it again. Both take the server's `mails`.
#pragma once

#include "platform/data/Value.h"

namespace letters {

void see(const Value& mails);  // the player has them on the table
void hear(const Value& mails); // the village has asked whether there are new ones

} // namespace letters
