// The character's clan, and what a battle needs to know of a clan war or the arena. The rest is in net/GroupStates.h.
#pragma once

#include "platform/data/Value.h"

namespace player {

struct Groups {
    int clan_id = 0; // 0 without a clan
    QString clan_name, clan_banner;
    QStringList clan_recruits;
    int clan_attack_id = 0;
    Value clan_enemy_building;
    Value shadow_war_battle_data;

    static QString getSquadName(int squad); // also the frame label of its icon
    static QString getSquadFullName(int squad);
    static QString getLeagueFullName(int league);
};

} // namespace player
