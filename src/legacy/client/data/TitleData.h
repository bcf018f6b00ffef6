/*
 * Holds lookup keys for words on the screen, so that callers name a constant instead of repeating
 * a string. The tooltip code, for one, passes `LEVEL` or `COOLDOWN` to `title` and joins the
 * result with numbers. The constants have no state and need no set-up. A wrong constant name stops
 * the build, but a wrong key inside the quotes compiles, so a changed string has to be matched in
 * the language library. Names and keys don't always agree, and the key is what counts.
 */
#pragma once

namespace legacy {

// The keys of titles, labels and short words. The language library has the texts.
struct TitleData {
    using Text = const char*;
    // The tooltips for skills take `LEVEL`, `CHAKRA`, `DAMAGE`, `HEAL` and `COOLDOWN` from this
    // group. Several keys can't be guessed from their names: `ACCESSORY` is "Accessories" with a
    // capital, `CLAIM` is "claimCode", `MYFRIENDSONLINE` is "mufriendsonline" and `PREMIMUSER` is
    // "premiumuser". Copy the constant, not its name, when looking for a text. `LEVEL` and `LV`
    // are separate keys, as are `TOKEN` and `TOKENS`, so one can't stand in for the other without
    // changing the lookup.
    static constexpr Text ACADEMY = "academy", SECRET_KINJUTSU_RITUAL = "secret_kinjutsu_ritual", REWARD = "reward",
                          SKILL = "skill", WEAPON = "weapon", CLOTHING = "clothing", ITEM = "item",
                          ACCESSORY = "Accessories", XP = "xp", GOLD = "gold", TOTAL = "total", YOUHAVE = "youhave",
                          TOKEN = "token", TOKENS = "tokens", NINJAEMBLEM = "ninjaemblem", CLAIM = "claimCode",
                          NAME = "name", RANK = "rank", BLOODLINE = "bloodline", SENJUTSU = "senjutsu",
                          LINKEDPET = "linkedpet", TOKENTOGOLD = "tokentogold", HAIRSTYLE = "hairstyle",
                          HAIRCOLOR = "haircolor", SKINCOLOR = "skincolor", FEE = "fee", LEVEL = "level", LV = "lv",
                          PLEASESELECT = "pleaseselect", RECRUITFRIENDS = "recruitfriends", DAMAGE = "damage",
                          NE = "ne", RARITY = "rarity", CHALLENGEFRIENDS = "challengefriends", CHAKRA = "chakra",
                          COOLDOWN = "cooldown", HEAL = "heal", NINJUTSU = "ninjutsu", SELECTASERVER = "selectaserver",
                          PLAYED = "played", WIN = "win", LOSE = "lose", DISCONNECT = "disconnect",
                          AVGLVDIFF = "avglvdiff", ACCOUNTTYPE = "accounttype", MYFRIENDSONLINE = "mufriendsonline",
                          CLICKHERETOFIGHT = "clickheretofight", PRIVATEROOM = "privateroom", SERVER = "server",
                          CURRENTUSER = "currentuser", FREEUSER = "freeuser", PREMIMUSER = "premiumuser",
                          COMMINGSOON = "commingsoon", FRIENDS = "friends", ALL = "all", OFFENSIVE = "offensive",
                          DEFENSIVE = "defensive", SUPPORTIVE = "supportive";

    // Mostly words about clans, with keys that are the names in lower case. `CLAN_TOKEN` is the
    // exception: its name has an underscore and its key, "clantoken", has none. `CURRENTLEVEL` and
    // `NEXTLEVEL` have keys apart from the plain `LEVEL` above, and `CLANGOLD` and `YOURGOLD`
    // apart from `GOLD`, so a change to one text leaves the others alone.
    static constexpr Text CREATECLANFEE = "createclanfee", BATTLERESULT = "battleresult", BATTLESELECT = "battleselect",
                          CLANBATTLE = "clanbattle", CLANGOLD = "clangold", CLANID = "clanid",
                          CLANIDSEARCH = "clanidsearch", CLANMASTER = "clanmaster", CLANNAME = "clanname",
                          CLAN_TOKEN = "clantoken", CURRENTLEVEL = "currentlevel", DONATEGOLD = "donategold",
                          DONATION = "donation", GOLDTODONATE = "goldtodonate", HOTSPRING = "hotspring",
                          MEMBERRECRUITED = "memberrecruited", MEMBERSLOTUPGRADE = "memberslotupgrade",
                          MEMBERS = "members", MOREMEMBERSLOTS = "morememberslots", NEXTLEVEL = "nextlevel",
                          RAMEN = "ramen", RECRUITCLANMEMBER = "recruitclanmember", REPUTATION = "reputation",
                          STAMINA = "stamina", TEMPLE = "temple", TOKENREQUIRED = "tokenrequired",
                          TOTALMEMBER = "totalmember", TRAININGHALL = "traininghall", UPGRADECOST = "upgradecost",
                          VS = "vs", YOURGOLD = "yourgold", YOURTOKEN = "yourtoken";

    // `FREE`, `PREMIUM` and `USER` are single words here. The joined labels `FREEUSER` and
    // `PREMIMUSER` have keys of their own and aren't put together from these, which lets a
    // language choose its own word order for them.
    static constexpr Text MISSIONSELECT = "missionselect", COMPLETED = "completed", BUY = "buy", SELL = "sell",
                          BODY = "body", EMPTYSLOT = "emptyslot", MALE = "male", FEMALE = "female", FREE = "free",
                          USER = "user", PREMIUM = "premium", GENDER = "gender", PASSWORD = "password", SAVE = "save",
                          USERNAME = "username";

    // The invite reward names are numbered from 1 to 6, and the number is part of both the name
    // and the key. They are separate constants, not an array, so code that wants the n-th one must
    // pick the constant or build the key, and must keep within 1 to 6.
    static constexpr Text CREATECHARACTER = "createcharacter", SELECTCHARACTER = "selectcharacter",
                          DAILYLUCKYDRAW = "dailyluckydraw", DAILYTASK = "dailytask",
                          INVITEREWARDTITLE = "inviterewardtitle", INVITEREWARDNAME1 = "inviterewardname1",
                          INVITEREWARDNAME2 = "inviterewardname2", INVITEREWARDNAME3 = "inviterewardname3",
                          INVITEREWARDNAME4 = "inviterewardname4", INVITEREWARDNAME5 = "inviterewardname5",
                          INVITEREWARDNAME6 = "inviterewardname6", INVITESACCEPTED = "invitesaccepted",
                          PROFILE = "profile", ID = "id";

    // The element words here aren't the ones in a skill's tooltip, which takes them from
    // `ButtonData`. Nor is a skill's `type` a key for this group: a record says "lightning" where
    // the key is "thunder", so a type has to be translated first, as `getSkillTypeName` does. `SP`
    // is the title of the cost line in a sage skill's tooltip.
    static constexpr Text AGILITY = "agility", CRITICAL = "critical", DODGE = "dodge", WIND = "wind", FIRE = "fire",
                          THUNDER = "thunder", WATER = "water", EARTH = "earth", POINTLEFT = "pointleft", HP = "hp",
                          CP = "cp", SP = "sp", PETS = "pets", AFFINITY = "affinity", GEAR = "gear", ITEMS = "items",
                          JUTSU = "jutsu", INSTANTLEARN = "instantlearn";

    // Words for settings. The names of the graphic qualities are in a later group, as `QUALITYLOW`
    // to `QUALITYBEST`; only their heading is here.
    static constexpr Text OPTION = "option", MIN = "min", MAX = "max", SOUND = "sound", ALLSOUND = "allsound",
                          GRAPHICQUALITY = "graphicquality", ACCOUNTSTATUS = "accountstatus",
                          VERSIONNUMBER = "versionnumber", OFF = "off", ON = "on";

    // `ITEMS2` is a second key beside `ITEMS`, so the two can have different texts. The same goes
    // for `XPGAIN` and `XPGAINED`. `PLAYERNEXTLEVELPLAYER` has the shorter key "playernextlevel",
    // which is again not the "nextlevel" of the clan words.
    static constexpr Text TEAM = "team", REMATCH = "rematch", XPGAIN = "xpgain", ITEMS2 = "items2", VICTORY = "victory",
                          WITHNINJAEMBLEM = "withninjaemblem", PROMOTIONALOFFER = "promotionaloffer",
                          MISSIONSUCCESS = "missionsuccess", GOLDGAINED = "goldgained", XPGAINED = "xpgained",
                          NEWS = "news", MAILBOX = "mailbox", LEVELUP = "levelup",
                          PLAYERNEXTLEVELPLAYER = "playernextlevel", WINPERCENTAGE = "winpercentage";

    // Two keys here differ from their names by more than case: `CLANREWARDSELECTION` is
    // "clan_reward_selection", with underscores, and `PETSEMPTYSLOT` is "petemptyslot", without
    // the s. `SKILLS` is a key beside the single `SKILL`, which the sage tooltip uses.
    static constexpr Text JOINACLAN = "joinaclan", INVITECLANMEMBER = "inviteclanmember", QUALITYHIGH = "qualityhigh",
                          QUALITYBEST = "qualitybest", QUALITYLOW = "qualitylow", QUALITYMEDIUM = "qualitymedium",
                          TOURNAMENT = "tournament", DONATETOKEN = "donatetoken", DONATABLETOKEN = "donatabletoken",
                          CLANREWARDSELECTION = "clan_reward_selection", SHARETOFRIEND = "sharetofriend",
                          SHARE = "share", MAGATAMA = "magatama", OWNED = "owned", REQUESTCLAN = "requestclan",
                          CLANRANKING = "clanranking", REQUESTMEMBERSHIP = "requestmembership", RANKING = "ranking",
                          REQUESTLIST = "requestlist", CHARACTERID = "characterid",
                          ACCEPTREQUESTMEMBERSHIP = "acceptrequestmembership", CHARACTERNAME = "charactername",
                          SKILLS = "skills", BUYSTAMINA = "buystamina", RESTORATION = "restoration",
                          INCREASEMAXSTAMINA = "increasemaxstamina", COST = "cost", FREEGIFT = "freegift",
                          PETSEMPTYSLOT = "petemptyslot";

    // The four `DAILYTASK_` keys keep the underscore of their names, while the plain `DAILYTASK`
    // further up is the key "dailytask". The visit keys are written as one word, so a key can't be
    // derived from a name by one rule for the whole group.
    static constexpr Text VISITFRIENDPROGRESS = "visitfriendprogress",
                          VISITFRIENDREMAININGTIME = "visitfriendremainingtime",
                          VISITFRIENDTRAININGTIME = "visitfriendtrainingtime",
                          VISITFRIENDEXPIRED = "visitfriendexpired", BP = "bp", GETBP = "getbp",
                          DAILYTASK_XP = "dailytask_xp", DAILYTASK_MISSION = "dailytask_mission",
                          DAILYTASK_CHALLENGE = "dailytask_challenge", DAILYTASK_RECRUIT = "dailytask_recruit";

    // The ranks keep the underscores and the prefix "rank_" in their keys; the bare "rank" is
    // another key, `RANK`. Chunin, jounin and special jounin each have a second key with "tensai"
    // in it, and student, genin and the tutors have none, so a "tensai" key can't be made for just
    // any rank.
    static constexpr Text RANK_STUDENT = "rank_student", RANK_GENIN = "rank_genin", RANK_CHUNIN = "rank_chunin",
                          RANK_TENSAI_CHUNIN = "rank_tensai_chunin", RANK_JOUNIN = "rank_jounin",
                          RANK_TENSAI_JOUNIN = "rank_tensai_jounin", RANK_SPECIAL_JOUNIN = "rank_special_jounin",
                          RANK_TENSAI_SPECIAL_JOUNIN = "rank_tensai_special_jounin", RANK_TUTOR = "rank_tutor",
                          RANK_TUTOR_SENIOR = "rank_tutor_senior", SS = "ss", ANSWER = "answer",
                          YOUR_ANSWER = "your_answer", PET = "pet";

    // The places don't have equally many reward lines: the champion has 8, the first runner-up 5,
    // and the second, third and fourth 4 each. A loop over the rewards needs the count of its own
    // place, and it starts from 1. The third place is spelled "3th" in names and keys alike, and
    // the key of the reputation text ends in "desctiption"; a key put together in code would have
    // to follow these spellings.
    static constexpr Text CLAN_TOURNAMENT_DATE_RANGE = "clan_tournament_date_range",
                          CLAN_TOURNAMENT_LABEL_TITLE = "clan_tournament_label_title",
                          CLAN_TOURNAMENT_REPUTATION_DESCRIPTION = "clan_tournament_reputation_desctiption",
                          CLAN_TOURNAMENT_REWARD_LABEL_TITLE = "clan_tournament_reward_label_title",
                          CLAN_TOURNAMENT_REWARD_LABEL_TITLE_1 = "clan_tournament_reward_label_title_1",
                          CLAN_TOURNAMENT_CHAMPION_TITLE = "clan_tournament_champion_title",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_1 = "clan_tournament_champion_reward_1",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_2 = "clan_tournament_champion_reward_2",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_3 = "clan_tournament_champion_reward_3",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_4 = "clan_tournament_champion_reward_4",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_5 = "clan_tournament_champion_reward_5",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_6 = "clan_tournament_champion_reward_6",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_7 = "clan_tournament_champion_reward_7",
                          CLAN_TOURNAMENT_CHAMPION_REWARD_8 = "clan_tournament_champion_reward_8",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_TITLE = "clan_tournament_1st_runner_up_title",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_REWARD_1 = "clan_tournament_1st_runner_up_reward_1",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_REWARD_2 = "clan_tournament_1st_runner_up_reward_2",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_REWARD_3 = "clan_tournament_1st_runner_up_reward_3",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_REWARD_4 = "clan_tournament_1st_runner_up_reward_4",
                          CLAN_TOURNAMENT_1ST_RUNNER_UP_REWARD_5 = "clan_tournament_1st_runner_up_reward_5",
                          CLAN_TOURNAMENT_2ND_RUNNER_UP_TITLE = "clan_tournament_2nd_runner_up_title",
                          CLAN_TOURNAMENT_2ND_RUNNER_UP_REWARD_1 = "clan_tournament_2nd_runner_up_reward_1",
                          CLAN_TOURNAMENT_2ND_RUNNER_UP_REWARD_2 = "clan_tournament_2nd_runner_up_reward_2",
                          CLAN_TOURNAMENT_2ND_RUNNER_UP_REWARD_3 = "clan_tournament_2nd_runner_up_reward_3",
                          CLAN_TOURNAMENT_2ND_RUNNER_UP_REWARD_4 = "clan_tournament_2nd_runner_up_reward_4",
                          CLAN_TOURNAMENT_3TH_RUNNER_UP_TITLE = "clan_tournament_3th_runner_up_title",
                          CLAN_TOURNAMENT_3TH_RUNNER_UP_REWARD_1 = "clan_tournament_3th_runner_up_reward_1",
                          CLAN_TOURNAMENT_3TH_RUNNER_UP_REWARD_2 = "clan_tournament_3th_runner_up_reward_2",
                          CLAN_TOURNAMENT_3TH_RUNNER_UP_REWARD_3 = "clan_tournament_3th_runner_up_reward_3",
                          CLAN_TOURNAMENT_3TH_RUNNER_UP_REWARD_4 = "clan_tournament_3th_runner_up_reward_4",
                          CLAN_TOURNAMENT_4TH_RUNNER_UP_TITLE = "clan_tournament_4th_runner_up_title",
                          CLAN_TOURNAMENT_4TH_RUNNER_UP_REWARD_1 = "clan_tournament_4th_runner_up_reward_1",
                          CLAN_TOURNAMENT_4TH_RUNNER_UP_REWARD_2 = "clan_tournament_4th_runner_up_reward_2",
                          CLAN_TOURNAMENT_4TH_RUNNER_UP_REWARD_3 = "clan_tournament_4th_runner_up_reward_3",
                          CLAN_TOURNAMENT_4TH_RUNNER_UP_REWARD_4 = "clan_tournament_4th_runner_up_reward_4";

    // The sage tooltip joins `PASSIVE` with `SKILL` in one pair of brackets, so the text of
    // `PASSIVE` has to read well in front of that word. `FIRSTSECRET` and `SECONDSECRET` have the
    // keys "sercret1" and "sercret2", where a digit takes the place of the word in the name.
    static constexpr Text PASSIVE = "passive", ACTIVE = "active", FIRSTSECRET = "sercret1", SECONDSECRET = "sercret2",
                          EXTREMETALENT = "extreme_talent", SECRETTALENT = "secret_talent", DESCRIPTION = "description",
                          REQUIREMENT = "requirement", YOUCANHAVE = "you_can_have", TPGAINED = "tpgained";

    // Most keys are the names in lower case, underscores included, but `DAILY_LOGIN_TITLE` is
    // "dailyloginreward", `DAILY_LOGIN_CONFIRM_TITLE` is "getward" and `HOWTOCOLLECTCANDY` is
    // "how_to_get_candy". The last two constants hold whole English sentences, with spaces and
    // capitals. They have the same type as the keys, so nothing in the code tells them apart, and
    // editing their wording changes the string that a lookup gets.
    static constexpr Text DAILY_LOGIN_TITLE = "dailyloginreward", DAILY_LOGIN_CONFIRM_TITLE = "getward",
                          MY_DIDUV_ROAD = "my_diduv_road", HALLOWEENCLAIMCLOTHING = "halloween_claim_clothing",
                          HOWTOCOLLECTCANDY = "how_to_get_candy", NEW_FREE_GIFT = "new_free_gift",
                          CLAIM_BALLOON_UI = "claim_balloon_ui", CLAIM_TURKEY_UI = "claim_turkey_ui",
                          CLAIM_BALLOON = "claim_balloon", CLAIM_TURKEY = "claim_turkey", HAIR = "hair",
                          COLOR = "color", EQUIPPED = "equipped", REQUIRE = "require", PINECONE = "pinecone",
                          XMAS_TITLE_PET = "xmas_title_pet", XMAS_TITLE_SET = "xmas_title_set",
                          XMAS_TITLE_HAIR = "xmas_title_hair", OWNED_TXT = "owned_txt",
                          LIMITED_CLOTHING = "limited_clothing", TWO_HEARTS = "two_hearts",
                          FRIENDS_FOR_HELP = "Ask Your Friends for Help", FRIEND_HELPED = "Your Friend Helped You!";

    // Case matters when strings are compared, so "Special" and "Prestige" aren't the same keys as
    // "special" and "prestige". `KUNAI` holds two words with a space between them. Use the
    // constants as they stand, and don't turn them into lower case to match the rest of the group.
    static constexpr Text QUANTITY = "quantity", SPECIAL = "Special", BONUS = "bonus", NOW = "now", ONLY = "only",
                          LIMITED = "limited", ACHIEVEMENT = "achievement", EFFECT = "effect",
                          HANAMI_FESTIVAL = "hanami_festival", PERSONAL_TRAINING = "personal_training", AP = "ap",
                          DIDUV_ESSENCE = "diduv_essence", MATERIAL = "material", CLOTHING_TOOLTIP = "clothing_tooltip",
                          KUNAI = "Friendship Kunai", REWARD_MAGATAMA = "clothing_tooltip", PRESTIGE = "Prestige";
};

} // namespace legacy
