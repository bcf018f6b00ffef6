#pragma once

#include <QStringList>

namespace legacy {

// The words in which a mission's script is written.
struct MissionData {
    using Text = const char*;

    static constexpr Text EVT_TEXT = "text", EVT_BATTLE = "battle", EVT_BATTLE_BUTTON = "battle_button",
                          EVT_END = "end", EVT_MC = "mc", EVT_FINISH = "finish", EVT_FAIL = "fail",
                          EVT_MAP_MISSION = "map_mission", EVT_ENGAGE = "engage", EVT_HIDE = "hide";
    static constexpr Text TYPE_NORMAL = "normal", TYPE_MAP_MISSION = "map_mission", TYPE_ENGAGE = "engage";
    static constexpr unsigned MAP_TYPE_SINGLE = 0, MAP_TYPE_MULTIPLE = 1;
    static constexpr Text ENGAGE_BG = "engage", ENGAGE_BG_HOUSETOP = "engage_housetop",
                          ENGAGE_BG_NIGHT = "engage_night", ENGAGE_2_BG = "engage_2";

    // They give no more experience than this.
    static inline const QStringList SPECIAL_MISSION{"msn62"};
    static constexpr unsigned SPECIAL_MISSION_XP_CAP = 500;
};

} // namespace legacy
