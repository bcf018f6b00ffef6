// The character's clan, crew and arena squad.
#pragma once

#include "platform/data/Value.h"

namespace player {

struct Groups {
    int clan_id = 0; // 0 without a clan
    QString clan_name, clan_banner;
    Value clan_season, clan_timestamp;
    Value clan_data, clan_char_data; // the clan, and the character as its member
    QStringList clan_recruits, clan_recruit_names;
    int clan_attack_id = 0;
    Value clan_enemy_building;

    Value crew_season, crew_timestamp;
    Value crew_data, crew_char_data;

    Value shadow_war_season;
    Value squad_data; // squad, rank (the league), trophy
    Value shadow_war_battle_data;

    static QString getSquadName(int squad); // also the frame label of its icon
    static QString getSquadFullName(int squad);
    static QString getLeagueFullName(int league);
    static int getSquadId(const QString& name); // -1 for an unknown name
};

} // namespace player
