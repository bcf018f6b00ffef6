// The rooms in which two players get ready for a battle: their own, and those that a queue has made for them.
#pragma once

#include "server/services/pvp/Battles.h"

namespace server::pvp {

class Rooms {
public:
    Rooms(Visitors& visitors, Battles& battles) : visitors(visitors), battles(battles) {}

    bool isIn(int id) const;
    std::set<int> everybody() const;

    void create(const Visitor& host, const Value& wish, Call& call);
    void join(const Visitor& guest, const QString& id, const QString& password, Call& call);
    void leave(int id, Call& call);
    void kick(const Visitor& host, int guest, Call& call);
    void makeReady(const Visitor& guest);
    void start(const Visitor& host, const QString& id, Call& call);
    void speak(const Visitor& visitor, const Value& message);

    // For two from a queue. Theirs starts by itself, and ends if one of them drops out.
    void openFor(int host, int guest, const QString& mode, Call& call);
    void callOff(int id);
    void askForTime(const Visitor& visitor, Call& call);

    // Villagers who fight to be watched, until there are so many battles.
    void stageBattles(int level, Call& call);
    std::vector<int> freeVillagers(int level, size_t count, Call& call) const; // those with nothing else to do now

    void connectionLost(int id, bool forGood, Call& call);
    void connectionRestored(int id);

    void look(Call& call);
    qint64 nextDue() const { return due; }

private:
    struct Room {
        Terms terms;
        bool isMatched = false;
        bool isReady = false; // the guest
        bool hasMoreTime = false;
        bool wasCut = false; // a connection, so whoever has come back no longer counts down
        qint64 since = 0;    // somebody last came or left
        std::set<int> shownOut = {};

        bool hasPlace(int id) const { return terms.host == id || terms.guest == id; }
    };
    using Entry = std::map<QString, Room>::iterator;

    Entry roomOf(int id);
    Terms newTerms(int host, const QString& mode, Call& call);
    void show(const Room& room, int id);
    void seat(Room& room, int guest, Call& call);
    void clearSeat(Room& room, Call& call);
    void tellIfUnpaid(const Room& room, Call& call);
    void tellBoth(const Room& room, const QString& event, const Value& payload = {});
    void announce(const Room& room, int id, const QString& news);
    void begin(Entry entry, Call& call);
    void close(Entry entry, const QString& reason, int leaver = 0);
    void lookAt(Entry entry, Call& call);

    Visitors& visitors;
    Battles& battles;
    std::map<QString, Room> rooms;
    int lastNumber = 100;
    qint64 due = never;
};

} // namespace server::pvp
