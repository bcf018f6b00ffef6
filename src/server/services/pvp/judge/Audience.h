// The clients of a match: its players and whoever watches. It tells them what happens, and knows for whom to wait.
#pragma once

#include "server/services/pvp/Match.h"

#include <map>
#include <set>

namespace server::judge {

enum class Phase { Loading, Racing, Choosing, Showing }; // of a match

class Audience {
public:
    explicit Audience(Match::Tell tell) : tellOne(std::move(tell)) {}

    struct Seat {
        bool isPlayer = false;
        std::set<int> fightersReady = {}; // by its word
        // What it has last kept the others waiting with: until it does such a thing in time, nobody waits for it.
        std::optional<Phase> owes = Phase::Loading;
        bool isAway = false;
    };
    std::map<int, Seat> seats; // by client

    Seat* find(int client);
    void leave(int client);
    std::vector<int> playersAway() const;

    void tell(int client, const QString& event, const Value& payload) const { tellOne(client, event, payload); }
    void tellAll(const QString& event, const Value& payload) const;
    void tellEach(const QString& event, const std::function<Value(int client)>& payload) const;

    // For the players; where two villagers fight, for those who watch them. False if there is nobody to wait for.
    bool await();
    bool awaitPlayers();      // also those that have yet to load
    bool release(int client); // true if it was the last
    void giveUp(Phase phase); // on whoever is still awaited

private:
    const Match::Tell tellOne;
    std::set<int> awaited;
};

} // namespace server::judge
