// What a screen that launches a battle leaves for the battle to read.
#pragma once

#include "platform/data/Value.h"

namespace player {

// The kind of the coming battle. `resetBattleInfo` puts all of this back to its start.
struct BattleKind {
    Value battle_code = ""; // from the start request, for the finish request
    Value stage_mode = "";  // the element of the jounin exam's fourth stage
    int hunting_zone = 0;
    Value hunting_house_boss_id = "", hunting_house_boss_num = -1;
    Value christmas_boss_id = "", christmas_boss_num = -1; // of whichever event is fought
    QStringList temp_recruit_ids;                          // if any, they fight in place of the recruits
    bool teammate_controllable = false;
    bool show_special_skill = true;

    bool is_hunting_house = false, is_eudemon_garden = false;
    bool is_clan_war = false, is_crew_war = false, is_squad_war = false, is_friend_berantem = false;
    bool is_jounin_stage_4 = false;
    bool is_jounin_stage_5_1 = false, is_jounin_stage_5_2 = false, is_jounin_stage_5_2_set = false;

    bool is_christmas_event = false, is_christmas_special_event = false;
    bool is_valentine_event = false, is_valentine_special_event = false;
    bool is_hanami_event = false, is_ramadhan_event = false, is_easter_event = false;
    bool is_pirate_event = false, is_pirate_special_event = false;
    bool is_summer_event = false, is_summer_special_event = false;
    bool is_kojima_event = false, is_fighter_event = false, is_independence_event = false;
    bool is_halloween_event = false, is_halloween_special_event = false;
    bool is_afterlife_event = false, is_afterlife_special_event = false;
    bool is_thanksgiving_event = false, is_thanksgiving_special_event = false;
    bool is_thousandyears_event = false, is_cny_event = false;
    bool is_anniversary_event = false, is_anniversary_spenemy_event = false;
    bool is_salus_event = false, is_monster_hunter_event = false, is_delivery_event = false;
    bool is_poseidon_event = false, is_confronting_death_event = false;
    bool is_world_master_games_event = false, is_yinyang_event = false;
};

// The encyclopedia's test battle.
struct TestBattle {
    QString background = "mission_155";
    bool controllable = false;
    double multiplier = 1; // on the enemies' level and stats
    bool battle = false;   // whether one is running
    QString difficulty = "NORMAL";
};

// What outlasts `resetBattleInfo`.
struct BattleSetup {
    Value mission_id = "";
    Value mission_level = 0; // gives stats to enemies that have none of their own
    int stage_grade_s_mission = 0;
    Value eudemon_boss_id = "", eudemon_boss_num = -1;
    bool is_hard_mode = false; // twice the enemies' stats, for whoever offers it: no screen does today
    TestBattle encyclopedia_battle;

    QStringList character_recruit_ids; // fighter ids
    Value character_recruit_npc_amount = Value::list();
    QStringList battle_characters, battle_enemies;
    Value battle_logs = Value::list(); // the player's actions, each {"_": kind, "__": id}
    bool _inBattle = false;
};

} // namespace player
