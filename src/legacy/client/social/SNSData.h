#pragma once

namespace legacy {

// What a wall feed can be about.
struct SNSData {
    using Text = const char*;

    // Keys of the feed table `WALLFEED_DATA`.
    static constexpr Text FEED_1 = "wallfeed1", FEED_2 = "wallfeed2", FEED_3 = "wallfeed3", FEED_4 = "wallfeed4",
                          FEED_5 = "wallfeed5", FEED_6 = "wallfeed6", FEED_7 = "wallfeed7", FEED_8 = "wallfeed8",
                          FEED_9 = "wallfeed9", FEED_10 = "wallfeed10", FEED_11 = "wallfeed11", FEED_12 = "wallfeed12",
                          FEED_13 = "wallfeed13", FEED_14 = "wallfeed14", FEED_15 = "wallfeed15",
                          FEED_16 = "wallfeed16", FEED_17 = "wallfeed17", FEED_18 = "wallfeed18",
                          FEED_19 = "wallfeed19", FEED_20 = "wallfeed20", FEED_21 = "wallfeed21",
                          FEED_22 = "wallfeed22", FEED_23 = "wallfeed23", FEED_24 = "wallfeed24",
                          FEED_25 = "wallfeed25", FEED_26 = "wallfeed26", FEED_27 = "wallfeed27",
                          FEED_28 = "wallfeed28", FEED_29 = "wallfeed29", FEED_30 = "wallfeed30",
                          FEED_31 = "wallfeed31", FEED_32 = "wallfeed32", FEED_33 = "wallfeed33",
                          FEED_34 = "wallfeed34", FEED_35 = "wallfeed35", FEED_36 = "wallfeed36",
                          FEED_37 = "wallfeed37", FEED_38 = "wallfeed38", FEED_39 = "wallfeed39",
                          FEED_40 = "wallfeed40", FEED_41 = "wallfeed41", FEED_42 = "wallfeed42",
                          FEED_43 = "wallfeed43";

    // Kinds that the code knows by name.
    static constexpr Text FEED_LEVEL_UP = "level_up", FEED_PLAY = "play", FEED_CHALLENGE_WON = "challenge_won",
                          FEED_CHARACTER_CUSTOMIZED = "character_customized", FEED_SPECIAL_MISSION = "special_mission",
                          FEED_SKILL = "skill", FEED_WEAPON = "weapon", FEED_CLOTH_SET = "cloth_set",
                          FEED_NEW_CHAR = "new_char", FEED_FIRST_NINJUTSU = "first_ninjutsu", FEED_GENIN = "genin",
                          FEED_PET = "pet", FEED_ROULETTE = "roulette", FEED_EASTER_BUNNY = "easter_bunny",
                          FEED_BOSS_DEFEATED = "boss_defeated", FEED_WEAPON_UPGRADE = "weapon_upgrade",
                          FEED_GIFT_SEND = "gift_send", FEED_GIFT_RECEIVE = "gift_receive",
                          FEED_JOUNIN_EXAM_PART_1 = "jepart1", FEED_JOUNIN_EXAM_PART_2 = "jepart2",
                          FEED_JOUNIN_EXAM_PART_3 = "jepart3", FEED_JOUNIN_EXAM_PART_4 = "jepart4",
                          FEED_JOUNIN_EXAM_PART_5 = "jepart5", FEED_MISSION_PHOTO_HUNT = "photo_hunt",
                          FEED_MISSION_MEMORY_GAME = "memory_game", FEED_MISSION_SPEED = "mission_speed",
                          FEED_MISSION_TREASURE_BOX = "mission_treasure_box", FEED_DUMMY_BOSS = "dummy_boss",
                          FEED_CLAIM_PREMIUM_SET = "claim_premium_set", FEED_CLAIM_DUMMY_PET = "claim_dummy_pet",
                          FEED_BADGE_CLOTH = "badge_cth", FEED_BADGE_WEAPON = "badge_wpn",
                          FEED_BADGE_BACK_ITEM = "badge_back_item", FEED_LUCKYDRAW_EMBLEM = "lucky_draw_emblem",
                          FEED_LUCKYDRAW_TOKENS = "lucky_draw_tokens", FEED_LUCKYDRAW_TOKENS2 = "lucky_draw_tokens2",
                          FEED_LUCKYDRAW_PET = "lucky_draw_pet", FEED_LUCKYDRAW_GOLD = "lucky_draw_gold",
                          FEED_LUCKYDRAW_MAGATAMA = "lucky_draw_magatama", FEED_FR_FIRST_SP = "fr_first_sp",
                          FEED_FR_SP_XP = "fr_sp_xp", FEED_FR_SP_GOLD = "fr_sp_gold", FEED_FR_SP_TOKEN = "fr_sp_token",
                          FEED_FR_SP_CLOTHING = "fr_sp_clothing", FEED_FR_SP_WEAPON = "fr_sp_weapon",
                          FEED_FR_SP_BACKITEM = "fr_sp_backitem", FEED_FR_DT_XP = "fr_dt_xp",
                          FEED_FR_DT_GOLD = "fr_dt_gold", FEED_FR_DT_TOKEN = "fr_dt_token",
                          FEED_FR_DT_CLOTHING = "fr_dt_clothing", FEED_FR_DT_WEAPON = "fr_dt_weapon",
                          FEED_FR_DT_BACKITEM = "fr_dt_backitem", FEED_FR_LUCKY_DRAW_XP = "fr_lucky_draw_xp",
                          FEED_FR_LUCKY_DRAW_GOLD = "fr_lucky_draw_gold",
                          FEED_FR_LUCKY_DRAW_TOKEN = "fr_lucky_draw_token",
                          FEED_FR_DISCOVER_BLOODLINE = "fr_discover_bloodline",
                          FEED_FR_UPGRADE_BLOODLINE = "fr_upgrade_bloodline", FEED_SEND_DAILY_GIFT = "daily_wallfeed",
                          FEED_THANKSGIVING_BALLOON = "thanksgiving_balloons", FEED_TURKEY_PET = "turkey_pet",
                          FEED_ACHIEVEMENT_GAIN = "achievement_gain", MOTHER_DAY = "motherDay",
                          MOTHER_DAY_BACKITEM = "motherDayItem", HP_CP_AP_UPGRADE = "hp_cp_ap_upgrade",
                          FEED_SPECIAL_JOUNIN_EXAM = "sj_exam_1", FEED_SJ_TENSAI = "sj_exam_tensai",
                          FEED_SJ_NORMAL = "sj_exam_normal", FEED_ANNI2_BADGE = "anni2_badge",
                          FEED_ANNI2_DAILYLOGIN = "anni2_dailylogin", FEED_ANNI2_STAGEUP = "anni2_stageup",
                          FEED_ANNI2_LUCKYDRAW = "anni2_luckydraw", FEED_HALLOWEEN_REWARD = "halloweenclaimreward",
                          FEED_HALLOWEEN_BOSS = "halloweenboss", FEED_FORTUNE_CARD = "thanksgivingfortunecard",
                          FEED_XMAS_POSTWALL = "xmascollectwallfeed", FEED_XMAS_SET_CLAIM = "xmascollectclaimreward",
                          FEED_XMAS_LUCKYDRAW = "xmasluckydraw", FEED_NEW_YEAR_SKILL = "newyearskill",
                          FEED_VDAY_COLLECT_MAILER = "vdaycollectmailer",
                          FEED_VDAY_COLLECT_STAINEDPAPER = "vdaycollectstainedpaper",
                          FEED_VDAY_COLLECT_SET_CLAIM = "vdaycollectcomplete",
                          FEED_VDAY_COLLECT_SET_CLAIM_ALL = "vdaycollectcompleteall",
                          FEED_RR_PROMOTE_EVENT = "rr_promoteevent", FEED_GET_SCRATCH_EMBLEM = "get_scratch_emblem",
                          FEED_MATERIAL_REQUEST = "material_request",
                          FEED_HUNTING_BOSS_MATERIAL = "huntingbossmaterial", FEED_EASTEREVENT2012 = "easterevent2012",
                          FEED_HEARTOFKRI = "heartofkari", FEED_HOLLOWEEN2012 = "holloween2012",
                          FEED_DRAGONBALL_EASTEREVENT2014 = "dragonball_easterevent2014";
};

} // namespace legacy
