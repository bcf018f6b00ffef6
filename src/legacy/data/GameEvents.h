#pragma once

namespace legacy {

// What the old client tells the script of the running mission, which may take the next step out of its hands.
struct GameEvents {
    using Text = const char*;

    static constexpr Text GAME_START = "GameStart", MAP_ENTER = "EnterMap", MAP_CLICK = "ClickMap";
    static constexpr Text BATTLE_START = "BattleStart", BATTLE_FINISH = "BattleFinish", BATTLE_WIN = "BattleWin",
                          BATTLE_LOSE = "BattleLose", BATTLE_RUN = "BattleRun",
                          BATTLE_SHOW_ACTION_BAR = "BattleShowActionBar", BATTLE_ATK_HIT = "BattleAttackHit";
    static constexpr Text MAP_MISSION_FINISH = "map_mission_finish";
};

} // namespace legacy
