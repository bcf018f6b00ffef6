#pragma once

namespace legacy {

// What a daily task asks for, and what it pays in.
struct DailyTaskData {
    using Text = const char*;

    static constexpr Text TYPE_XP = "XP Gained", TYPE_MISSION = "Mission Completed", TYPE_CHALLENGE = "Challenge Done",
                          TYPE_RECRUIT = "Friends Recruited";
    static constexpr Text REWARD_GOLD = "gold", REWARD_WEAPON = "weapon", REWARD_CLOTHING = "clothing",
                          REWARD_CONSUMABLES = "consumables", REWARD_SKILL = "skill", REWARD_XP = "reward_xp",
                          REWARD_ITEM = "item";
};

} // namespace legacy
