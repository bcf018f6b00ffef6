#include "server/services/pvp/judge/Audience.h"

namespace server::judge {

Audience::Seat* Audience::find(int client)
{
    const auto seat = seats.find(client);
    return seat == seats.end() ? nullptr : &seat->second;
}

void Audience::leave(int client)
{
    if (const Seat* seat = find(client); seat && !seat->isPlayer)
        seats.erase(client);
    awaited.erase(client);
}

void Audience::tellEach(const QString& event, const std::function<Value(int)>& payload) const
{
    for (const auto& [client, seat] : seats)
        if (!seat.awaySince)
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
    for (const auto& [client, seat] : seats)
        if (seat.keepsUp && seat.isPlayer == havePlayers)
            awaited.insert(client);
    return !awaited.empty();
}

bool Audience::awaitPlayers()
{
    for (const auto& [client, seat] : seats)
        if (seat.isPlayer && !seat.awaySince)
            awaited.insert(client);
    return !awaited.empty();
}

bool Audience::answered(int client)
{
    seats[client].keepsUp = true;
    return awaited.erase(client) && awaited.empty();
}

void Audience::giveUp()
{
    for (const int client : std::exchange(awaited, {}))
        seats[client].keepsUp = false;
}

} // namespace server::judge
