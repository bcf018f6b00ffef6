/*
 * Keeps the seats of a match by client, sends events to those who aren't away, and tracks whom the
 * match still waits for. await or awaitPlayers fills the awaited set, release takes out one client
 * at a time, and giveUp writes the phase into the seats of those who remain, so that await passes
 * over them while they owe it.
 */
#include "server/services/pvp/judge/Audience.h"

namespace server::judge {

Audience::Seat* Audience::find(int client)
{
    const auto seat = seats.find(client);
    return seat == seats.end() ? nullptr : &seat->second;
}

void Audience::leave(int client)
{
    // A player's seat stays when it leaves, so find still answers it; only a watcher's is erased.
    if (const Seat* seat = find(client); seat && !seat->isPlayer)
        seats.erase(client);
    awaited.erase(client);
}

std::vector<int> Audience::playersAway() const
{
    std::vector<int> away;
    for (const auto& [client, seat] : seats)
        if (seat.isPlayer && seat.isAway)
            away.push_back(client);
    return away;
}

void Audience::tellEach(const QString& event, const std::function<Value(int)>& payload) const
{
    for (const auto& [client, seat] : seats)
        if (!seat.isAway)
            tellOne(client, event, payload(client));
}

void Audience::tellAll(const QString& event, const Value& payload) const
{
    tellEach(event, [&](int) { return payload; });
}

bool Audience::await()
{
    const bool havePlayers = std::ranges::any_of(seats, [](const auto& entry) { return entry.second.isPlayer; });
    awaited.clear();
    // Players are awaited if there is one, otherwise the watchers. A new seat owes Loading, so it
    // isn't awaited yet.
    for (const auto& [client, seat] : seats)
        if (!seat.owes && seat.isPlayer == havePlayers)
            awaited.insert(client);
    return !awaited.empty();
}

bool Audience::awaitPlayers()
{
    for (const auto& [client, seat] : seats)
        if (seat.isPlayer && !seat.isAway)
            awaited.insert(client);
    return !awaited.empty();
}

bool Audience::release(int client)
{
    // erase answers 0 for a client that isn't awaited, so a repeated answer can't count as the
    // last.
    return awaited.erase(client) && awaited.empty();
}

void Audience::giveUp(Phase phase)
{
    for (const int client : std::exchange(awaited, {}))
        seats[client].owes = phase;
}

} // namespace server::judge
