#pragma once

namespace legacy {

// The keys of a character's record of battles against other players.
struct PvPData {
    using Text = const char*;

    static constexpr Text PLAY = "play", WIN = "win", LOSE = "lose", DISCONNECT = "disconnect",
                          AVERAGE_LEVEL_DIFFERENCE = "avg_level_diff";
    static constexpr Text PVP_CURRENCY = "pvp_currency", PVP_POINT = "pvp_point", PVP_TOURNAMENT_TICKET = "pvp_ticket";
};

} // namespace legacy
