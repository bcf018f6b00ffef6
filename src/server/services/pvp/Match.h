// One live battle between two characters, judged by the rules of every other battle. It knows no socket and no saved
// game: what it says goes to `tell`, and time passes only when it is told so, in milliseconds.
//
// It decides whose turn it is, what an action does, and who has won. A client only chooses, and says when it has shown
// something.
#pragma once

#include "server/Call.h"

#include <functional>
#include <set>

namespace server {

constexpr qint64 never = std::numeric_limits<qint64>::max(); // of a time in milliseconds

class Match {
public:
    struct Contender {
        int id = 0;
        Value record;            // `characterRecord`, with what is worn and equipped for this battle
        bool isVillager = false; // the match chooses for it
    };

    struct Terms {
        QString id; // "battle_id" of every event; one that names another is passed over
        QString background;
        bool allowsScrolls = true;
    };

    struct Result {
        int winner, loser;
        QString reason; // "defeat", "run", "absence"; "outage" if both have lost the connection, and nobody has won
        int turns;
        std::set<int> idle; // who never acted in their turns, or had none in a match that the other slept through
    };

    // To one client, by its character. A spectator is one, too.
    using Tell = std::function<void(int client, const QString& event, const Value& payload)>;

    Match(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed, qint64 now,
          Tell tell);
    ~Match();

    // Takes one of that item from what a character owns; false if it has none. Asked only while `receive` runs.
    using TakeItem = std::function<bool(int character, const QString& item)>;

    // An event "Battle.…" of a client. What it may not do is refused to it alone; nobody else hears of it. An action
    // out of turn isn't answered at all: to a client, a refusal means that it may choose again.
    void receive(int client, const QString& event, const Value& payload, qint64 now, const TakeItem& takeItem = {});

    void join(int spectator);
    void leave(int spectator);
    void connectionLost(int client, qint64 now); // who doesn't come back in time has lost, if the other waits
    void connectionRestored(int client, qint64 now);

    // Does what is due by then: a turn runs out, a missing acknowledgement is waived, a villager acts.
    void pass(qint64 now);
    qint64 nextDue() const; // when to call `pass` again

    std::optional<Result> result() const; // "Battle.ended" is the caller's, since it brings what the winner gets

private:
    class Judge;
    std::unique_ptr<Judge> judge;
};

// The record by which a client draws a fighter (`pvp::CharacterManager` lists its fields), at full health.
Value fighterRecord(const Match::Contender& contender, World& world);

} // namespace server
