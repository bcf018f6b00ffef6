// Who is looking for an opponent, ranked or casual.
#pragma once

#include "server/services/pvp/Rooms.h"

namespace server::pvp {

class Queues {
public:
    Queues(Visitors& visitors, Rooms& rooms) : visitors(visitors), rooms(rooms) {}

    void enter(const Visitor& visitor, const QString& mode, Call& call);
    bool leave(int id); // false if it wasn't there

    void look(Call& call);
    qint64 nextDue() const { return due; }

private:
    struct Waiting {
        int id, level;
        QString mode;
        qint64 since;
        QString told = {};
    };
    void tell(Waiting& waiting, const QString& news);

    Visitors& visitors;
    Rooms& rooms;
    std::vector<Waiting> queue; // who came first stands first
    qint64 due = never;
};

} // namespace server::pvp
