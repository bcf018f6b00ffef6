/*
 * Gives the frame labels fixed names, so that the code spells them in one place. Nothing runs here
 * and no setup is needed. Some constants hold the same text, because a label has its meaning only
 * within the clip it is used on. They are plain `const char*`, so == between two of them compares
 * addresses; turn one into a `QString` to compare the texts.
 */
#pragma once

namespace legacy {

// The frame labels of the old client's clips.
struct Timeline {
    using Text = const char*;

    // The document clip has a frame for each screen.
    static constexpr Text LOGIN = "login", SELCHAR = "selchar", INIT = "init", MAP = "map", BATTLE = "battle",
                          PANEL = "panel", MC_PLAYER = "mc", ENGAGE = "engage", MAP_MISSION = "map_mission",
                          MISSION = "mission";

    // Many clips share these.
    static constexpr Text IDLE = "idle", SHOW = "show", HIDE = "hide", PLAY = "play", START = "start", WIN = "win",
                          EXIT = "exit", INTRODUCTION = "intro", DETAIL = "detail", PREVIEW = "preview",
                          NEWSHOW = "newShow", ENABLE = "enable", DISABLE = "disable", ERROR = "error",
                          DIALOGUE = "dialogue", GOAL = "goal";

    // A fighter, and the text that rises over it.
    static constexpr Text STANDBY = "standby", STAND = "stand", CHARGE = "charge", RUN = "run", HIT = "hit",
                          DEAD = "dead", SMOKE = "smoke";
    static constexpr Text WORD = "word", HEAL = "heal", CRITICAL = "critical", NORMAL = "normal", MISS = "miss";

    // The map's menu.
    static constexpr Text INFO = "info", PROFILE = "profile", EQUIPMENT = "equipment", ITEM = "item", SKILL = "skill",
                          OPTION = "option", PET = "pet";

    // The text, not the constant's name, has to match the label in the clip.
    static constexpr Text ACCCOUT_UPGRADE = "upgrade", FREE_USER = "freeUser", PREMIUM_USER = "premiumUser";
    static constexpr Text MOUSE_OVER = "mover", MOUSE_OUT = "mout";
    static constexpr Text SHOP_BUY = "buy", SHOP_SELL = "sell";
    // ACADEMY_DETAIL has the same text as DETAIL above; a change to one doesn't change the other.
    static constexpr Text ACADEMY_DETAIL = "detail", ACADEMY_UNLOCK = "unlock", ACADEMY_VIEW = "view";
    // MISSION_GRADE_LIST is "grade", while "list" belongs to MISSION_LIST.
    static constexpr Text MISSION_GRADE_LIST = "grade", MISSION_GRADE_LOCK = "lock", MISSION_LIST = "list",
                          ENGAGE_AMBUSH = "ambush";
    // NA_PET has the same text as PET in the map's menu.
    static constexpr Text NA_PASSPORT = "passport", NA_EXCHANGE = "exchange", NA_BLOODLINE = "bloodline",
                          NA_SENJUTSU = "senjutsu", NA_CLAIM = "claim", NA_PET = "pet";
};

} // namespace legacy
