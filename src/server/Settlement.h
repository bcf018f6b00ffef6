// What falls due while nobody looks, such as a season's prizes. No timer runs: log-in and mailbox settle it first. The
// file that knows how enters it, as a service does its methods, and it is entered nowhere else:
//
//     const Settlement settlement("auction", settleAuction);
#pragma once

#include "server/Call.h"
#include "server/Claim.h"
#include "server/Refusal.h"

namespace server {

struct Settlement {
    Settlement(const QString& name, void (*ofEverybody)(Call&), const char* file = __builtin_FILE());
    Settlement(const QString& name, void (*ofPlayer)(Player&, Call&), const char* file = __builtin_FILE());
};

// In the order of their names. One that refuses is logged, and the call runs again without it: it holds up neither the
// others nor the player.
void settleDue(Call& call);                 // what concerns everybody, such as gold that comes back
void settleDue(Player& player, Call& call); // what only this player waits for. It comes by post

// Thrown by a settlement that has failed, to undo the call.
struct FailedSettlement : Refusal {
    QString name;
};

} // namespace server
