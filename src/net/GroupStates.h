// What the doors to the clan, the crew and the arena have learnt, for the screens behind them.
#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"

struct ClanFields {
    Value clan_season, clan_timestamp;
    Value clan_data, clan_char_data; // the clan, and the character as its member
    QStringList clan_recruit_names;  // of `Character.clan_recruits`
};

struct CrewFields {
    Value crew_season, crew_timestamp;
    Value crew_data, crew_char_data;
};

struct ArenaFields {
    Value shadow_war_season;
    Value squad_data; // squad, rank (the league), trophy
};

inline FeatureState<ClanFields> ClanState;
inline FeatureState<CrewFields> CrewState;
inline FeatureState<ArenaFields> ArenaState;
