// The village's sign for new letters, `Character.has_notification`. Reading any letter puts it out, and only one that
// has come since lights it again. Both take the server's `mails`.
#pragma once

#include "platform/data/Value.h"

namespace letters {

void see(const Value& mails);  // the player has them on the table
void hear(const Value& mails); // the village has asked whether there are new ones

enum Type { FriendRequest = 2, ClanInvitation = 3, Receipt = 4, Gift = 5, CrewInvitation = 6 };

// Whether an unread one tells what the server has granted by itself. The game hasn't heard of that yet. True once for
// each.
bool tellOfGrants(const Value& mails);

} // namespace letters
