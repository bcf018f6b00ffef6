// What the doors to the clan, the crew and the arena have learnt, for the screens behind them.
#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"
#include "platform/time/Deadline.h"

#include <optional>

struct ClanFields {
    // What the answer leaves out stays.
    void takeSeason(const Value& answer)
    {
        clan_season = answer["season"].orElse(clan_season);
        if (answer.has("timestamp"))
            clan_timestamp = Deadline(answer["timestamp"].toInt64());
    }

    Value clan_season;
    std::optional<Deadline> clan_timestamp; // when the season ends
    Value clan_data, clan_char_data;        // the clan, and the character as its member
    QStringList clan_recruit_names;         // of `Character.clan_recruits`
};

struct CrewFields {
    Value crew_season, crew_timestamp;
    Value crew_data, crew_char_data;
};

struct ArenaFields {
    void takeSeason(const Value& answer)
    {
        shadow_war_season = answer;
        season_end.reset();
        if (answer["season"].has("time"))
            season_end = Deadline(answer["season"]["time"].toInt64());
    }

    Value shadow_war_season;
    std::optional<Deadline> season_end;
    Value squad_data; // squad, rank (the league), trophy
};

inline FeatureState<ClanFields> ClanState;
inline FeatureState<CrewFields> CrewState;
inline FeatureState<ArenaFields> ArenaState;
