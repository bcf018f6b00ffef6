/*
 * Gives each button key a name that the compiler can check, and adapts a key to the copy of the
 * movie that asks. The constants are C strings with no state behind them; `in` takes one as a
 * `QString`, together with the movie's `Copy`, and returns the key to use. What counts in a lookup
 * is the value and not the constant's name, and the two differ in several places. Some values
 * differ from each other only in capitals or underscores, so they can't be swapped. Two constants
 * compared with `==` compare addresses, so turn one into a `QString` first.
 */
#pragma once

#include "legacy/Copy.h"

#include <QString>

namespace legacy {

// The keys of what stands on buttons. The language library has the texts.
struct ButtonData {
    using Text = const char*;
    // These mix three styles of key: a capital (`Retry`), underscores (`reset_jutsu`) and a space
    // (`Reset Skill`). The value of `RAY_TEST` is just `Test`, and `EQUIPED` is another key than
    // `EQUIP`.
    static constexpr Text RETRY = "Retry", RAY_TEST = "Test", REQUIRE = "require", LEARN = "learn",
                          RESET_JUTSU = "reset_jutsu", EQUIPED = "equiped", RESET_SKILL = "Reset Skill",
                          RECRUIT_FRIEND = "recruit_friend", ATTACK = "attack";

    // `GETMORE`, `SUBMIT` and `UPGRADE` stand among the `hq_` keys without that prefix. `UPGRADE`
    // is also distinct from `UPGRADE2`, whose value is in capitals.
    static constexpr Text HQ_EMBLEM = "hq_emblem", HQ_TOKENTOGOLD = "hq_tokentogold", HQ_BLOODLINE = "hq_bloodline",
                          HQ_SENJUTSU = "hq_senjutsu", HQ_APPLYNOW = "hq_applynow", GETMORE = "getmore",
                          HQ_EXCHANGE = "hq_exchange", SUBMIT = "submit", UPGRADE = "upgrade";

    // `in` can capitalise `BACK`, `NEXT`, `BUY` and `LIKE` from this group, but not `SELL` or the
    // rest, so `buy` may become `Buy` while `sell` stays. The value of `WESPON` is `weapon`.
    static constexpr Text FRIENDS = "friends", NPC = "npc", BACK = "back", NEXT = "next", BUY = "buy", LIKE = "like",
                          SELL = "sell", CONVERT = "convert", ITEM = "item", WESPON = "weapon", BODY = "body",
                          PREVIEW = "preview", ALL = "all";

    // `in` leaves this whole group as it is. It compares entire keys, so `replay` isn't touched
    // although it ends in `play`, which is on the list.
    static constexpr Text EARTH = "earth", FIRE = "fire", GENJUTSU = "genjutsu", INSTANTLEARN = "instantlearn",
                          REPLAY = "replay", TAIJUTSU = "taijutsu", THUNDER = "thunder", WATER = "water", WIND = "wind",
                          QUICKMATCH = "quickmatch", SERVER1 = "server1", SERVER2 = "server2",
                          INSTRUCTION = "instruction", REFRESH = "refresh", ANNOUNCEMENT = "announcement";

    // The value of `SPECIALEVENTS` is `sepcialevents`, letter for letter; a change here has to go
    // together with the key in the language library. `HISTORY` has the same value as
    // `MY_HISTORY2`, so both lead to one text.
    static constexpr Text BUYSLOTS = "buyslots", CLANBATTLE = "clanbattle", CLANHALL = "clanhall", CREATE = "create",
                          DISMISSCLAN = "dismissclan", DONATE = "donate", FAQ = "faq", FIGHT = "fight",
                          GOTOFRIENDLIST = "gotofriendlist", HISTORY = "history", INVITEMEMBER = "invitemember",
                          MAIL = "mail", MANUALBATTLE = "manualbattle", MEMBERLIST = "memberlist",
                          MORESLOT = "moreslot", PROFILE = "profile", QUICKBATTLE = "quickbattle",
                          QUITCLAN = "quitclan", RANK = "rank", REMOVEMEMBER = "removemember", REWARD = "reward",
                          SAVE = "save", SEARCH = "search", SENDINVITATION = "sendinvitation", VILLAGE = "village",
                          GO = "go", SPECIALEVENTS = "sepcialevents";

    // `PLAY` is the only one here that `in` can capitalise. `INVITEFRIENDS` and `ITEMS` are
    // plurals with keys of their own, apart from `INVITEFRIEND` and `ITEM`.
    static constexpr Text CREATEACCOUNT = "createaccount", DELETE = "delete", FORGOTPASSWORD = "forgotpassword",
                          LOGIN = "login", PLAY = "play", CLAIMREWARD = "claimreward", INVITEFRIENDS = "invitefriends",
                          HOME = "home", PETS = "pets", GEAR = "gear", ITEMS = "items", JUTSU = "jutsu",
                          OPTION = "option", CLASS = "class", SENJUTSU = "senjutsu", RESETPOINTS = "resetpoints",
                          ACTIVATE = "activate", DEACTIVATE = "deactivate", EQUIP = "equip", USE = "use",
                          CLEAR = "clear", DISMISS = "dismiss";

    // `CLANSHOP` has a space in its value, `clan shop`, unlike `petshop` or `pvpshop`. `GETNOW` is
    // `getnow`, which is neither `GET_NOW` (`Get Now`) nor `GET_NOW2`.
    static constexpr Text HOTSPRING = "hotspring", RAMEN = "ramen", TEMPLE = "temple", TRAININGHALL = "traininghall",
                          SHOP = "shop", CLANSHOP = "clan shop", ACADEMY = "academy", KAGEROOM = "kageroom",
                          STYLESHOP = "styleshop", PVPSHOP = "pvpshop", BATTLE = "battle",
                          HEADQUARTERS = "headquarters", ARENA = "arena", RECRUITFRIENDS = "recruitfriends",
                          PETSHOP = "petshop", CLAN = "clan", CHARGE = "charge", GETNOW = "getnow", RUN = "run",
                          PAY = "pay", GETTOKENS = "gettokens", GETNINJAEMBLEM = "getninjaemblem",
                          READMORE = "readmore", INVITEREWARD = "invitereward";

    // `SHARE`, `SKIP` and `BUYIN` are on the list in `in`, while `SELLOUT` isn't: a copy with
    // capitals gets `Buyin` but still `sellout`. `backtorecruitmember` stays too, since only the
    // whole key `back` matches.
    static constexpr Text MISSION = "mission", PRACTICE = "practice", CHALLENGEFRIENDS = "challengefriends",
                          LIVEPVP = "livepvp", NINJACHALLENGE = "ninjachallenge", HONORHOUSE = "honorhouse",
                          SHARE = "share", SKIP = "skip", BUYIN = "buyin", SELLOUT = "sellout",
                          CHARACTERPROFILE = "characterprofile", BACKTORECRUITMEMBER = "backtorecruitmember",
                          ACCEPTINVITE = "acceptinvite", CREATECLAN = "createclan";

    // `CONFIRM` is `confirm` in small letters; the key with a capital is `DAILY_CONFIRM`. `in`
    // doesn't turn the one into the other, so the caller has to choose the right constant.
    static constexpr Text TEAMUP = "teamup", TOURNAMENT = "tournament", CONFIRM = "confirm",
                          DONATETOKEN = "donatetoken", FORGE = "forge", HUNTING = "hunting", BLACKSMITH = "blacksmith",
                          CLANLIST = "clanlist", REQUESTMEMBERSHIP = "requestmembership", SENDREQUEST = "sendrequest",
                          REQUESTLIST = "requestlist", ACCEPT = "accept", REJECT = "reject", REJECTALL = "rejectall",
                          RESTORESTA = "restoresta", UPGRADESTA = "upgradesta";

    // `GIFTOPEN` is the one gift key whose value lacks the prefix: it is plain `open`, so a text
    // changed under that key isn't bound to gifts by its name.
    static constexpr Text GIFTSEND = "giftsend", GIFTRECEIVE = "giftreceive", GIFTOPEN = "open",
                          GIFTPROCEED = "giftproceed", GIFTSELECTSEND = "giftselectsend",
                          GIFTSELECTRECEIVE = "giftselectreceive", VISITFRIENDLEARNSKILL = "visitfriendlearnskill",
                          VISITFRIENDHELP = "visitfriendhelp", VISITFRIENDSTOP = "visitfriendstop",
                          VISITFRIENDLEARN = "visitfriendlearn", START = "start";

    // The value of `CONVERTTOKENTOBP` is `converttkentobp`. The anniversary constants have values
    // built unlike their names, such as `premium_reward` for `ANNIVERSARY_CLAIM_PREMIUM`, so
    // search for the value when you look for a text.
    static constexpr Text HOWTO_JE_BADGE = "howto_je_badge", HOWTO_JE_TENSAI = "howto_je_tensai",
                          CONVERTTOKENTOBP = "converttkentobp", BPMISSION = "bpmission", DISCOVER = "discover",
                          GETBP = "getbp", ANNIVERSARY_BADGE_INSTRUCTION = "collect_anni_badge",
                          ANNIVERSARY_CLAIM_PREMIUM = "premium_reward", ANNIVERSARY_CLAIM_MISSION = "anni_reward",
                          ANNIVERSARY_CALIM_LUCKYDRAW = "lucky_draw_reward";

    // `OK` is `OK` in capitals, while `CLAIMOK` is `ok` and becomes `Ok` through `in`: three
    // different keys. `BACK_ITEM` and `UNEQUIP` end in `_btn`, which their names don't show.
    static constexpr Text BACK_ITEM = "back_item_btn", UNEQUIP = "unequip_btn", OK = "OK", SPIN = "click_to_spin",
                          DRAWAGAIN = "draw_again", DRAWACCEPT = "accept_reward", DETAIL = "detail",
                          LUCKYDRAW_HELP = "how_lucky_draw", BUYNOW = "buy_now", ANNIMISSION = "anni_mission",
                          DODGE = "dodge", SECRET = "secret", RELOAD = "reload", NOTICKET = "noticket";

    // The share keys here have an underscore that the constants' names leave out: `SHAREXP` is
    // `share_xp`. `in` doesn't touch them, because it matches `share` only as a whole key.
    static constexpr Text SHAREXP = "share_xp", SHAREGOLD = "share_gold", SHARETOKEN = "share_token",
                          SHARECLOTHING = "share_clothing", SHAREWEAPON = "share_weapon", SHAREBACK = "share_back",
                          TALENT = "talent", SHARETP = "share_tp", EXTREME = "extreme", TRICK = "trick",
                          SHARECANDY = "share_candy", SHAREHALLOWEENTREAT = "share_halloween_treat",
                          SHAREEXCLUSIVEPET = "share_exclusive_pet", EMPTY = "empty";

    // `CLAIM` is `claim` and stays so in each copy, as it isn't on the list in `in`. The key
    // `Claim` comes only from `DAILY_CLAIM`.
    static constexpr Text RANDOMVISITFRIEND = "randomvisitfriend", HOWTOCOLLECTCANDIES = "how_to_collect_candies",
                          CLAIM_BALLOON = "claim_balloon", CLAIM_TURKEY = "claim_turkey",
                          NEW_GIFT_SEND = "new_gift_send", GET_FREE_PET = "get_free_pet", CHANGE = "change",
                          CLAIM = "claim";

    // `LEARN_TOKEN_EMBLEM` has the value `lear_token_emblem`; the key in the language library and
    // this string must change together or not at all.
    static constexpr Text RESET_TOKEN_EMBLEM = "reset_token_emblem", GETNOW_TOKEN_EMBLEM = "getnow_token_emblem",
                          LEARN_TOKEN_EMBLEM = "lear_token_emblem",
                          CHANGE_TOKEN_EMBLEM_COLOR = "change_token_emblem_color",
                          CHANGE_TOKEN_EMBLEM_HAIR = "change_token_emblem_hair", CHANGE_COLOR = "change_color";

    // A key and its `_menu` form are separate entries, as with `xmas_boss` and `xmas_boss_menu`.
    // `XMAS_SHARE_GIFT` is the odd one, with the value `share_christmas_gift`.
    static constexpr Text XMAS_MISSION = "xmas_mission", XMAS_BOSS = "xmas_boss",
                          XMAS_MISSION_MENU = "xmas_mission_menu", XMAS_BOSS_MENU = "xmas_boss_menu",
                          XMAS_PINECONE_MENU = "xmas_pinecone_menu", XMAS_PREMIUM_MENU = "xmas_premium_menu",
                          XMAS_SHARE_GIFT = "share_christmas_gift", VIEW_REWARD = "view_reward",
                          XMAS_BTN_PET = "xmas_btn_pet", XMAS_BTN_FREE_PET = "xmas_btn_free_pet",
                          XMAS_BTN_SET = "xmas_btn_set", XMAS_BTN_HAIR = "xmas_btn_hair",
                          XMAS_BTN_HAIR_SHOP = "xmas_btn_hair_shop", XMAS_GO = "xmas_go", SUPPORT_FORM = "support_form",
                          LEARN_MORE = "learn_more";

    // Most of these keys read like finished English, with capitals and spaces, but they are still
    // keys: rewording one here changes what is looked up, not what the button says. `PUBLISH` has
    // a capital, `INVITE` and `GET` have none.
    static constexpr Text CLAIM_CLOTHING = "Claim Clothing", GET_CLOTHING = "Get Clothing", CHOOSE = "Choose",
                          GET_EMBLEM = "Get Emblem", GET_REWARD = "Get Reward", GET_NOW = "Get Now",
                          DO_FESTIVAL_MISSION = "Do Festival Mission", FIGHT_FESTIVAL_BOSS = "Fight Festival Boss",
                          ASK_FRIENDS = "Ask Friends to Help", GET_REWARD_INSTANTLY = "Get Reward Instantly",
                          PUBLISH = "Publish", INVITE = "invite", GET = "get";

    // Five of the `GO_TO_` constants drop `go_` in the value (`to_gear`), but `GO_TO_SHOP` keeps
    // it (`go_to_shop`). `COLLECT_ITEMS` is singular in its value, `collect_item`.
    static constexpr Text GO_TO_ACADEMY = "to_academy", GO_TO_GEAR = "to_gear", GO_TO_SKILL = "to_skill",
                          GO_TO_BLACKSMITH = "to_blacksmith", GO_TO_STYLESHOP = "to_styleshop",
                          BUY_PACKAGE = "buy_package", JP_DONATE = "jp_donate", GO_TO_SHOP = "go_to_shop",
                          INVENTORY = "inventory", COLLECT_ITEMS = "collect_item",
                          VIEW_ALL_REWARDS = "view_all_rewards", SHARE_ITEM = "share_item", BRAGE = "brage",
                          SHOW_INVENTORY = "show_inventory", HIDE_INVENTORY = "hide_inventory";

    // `BUY_EGG`, `COLLECT_EGG` and `HUNT_EGG` have plural values such as `buy_eggs`, while
    // `GIFT_EGG` is `gift_egg`.
    static constexpr Text SPRING_BUY = "spring_buy", SPRING_FIGHT = "spring_fight", BUY_EGG = "buy_eggs",
                          COLLECT_EGG = "collect_eggs", HUNT_EGG = "hunt_eggs", FIGHT_TXT = "fight_txt",
                          EGG_SET_A = "egg_set_a", EGG_SET_B = "egg_set_b", SHARE_CLUE = "share_clue",
                          SHARE_TXT = "share_txt", GIFT_EGG = "gift_egg";

    // `DAILY_CLAIM` and `DAILY_CONFIRM` differ from `CLAIM` and `CONFIRM` only in the capital.
    // `MY_HISTORY2` repeats the value of `HISTORY`, whereas `MY_HISTORY` has its own.
    static constexpr Text DAILY_CLAIM = "Claim", DAILY_CONFIRM = "Confirm", START_EXAM = "start_exam",
                          CHOOSE_A_METHOD = "choose_a_method", COIN = "Coin", TOKENS = "Tokens", DRAW = "Draw",
                          VIEW_PRIZES = "view_prizes", MY_HISTORY = "my_history", MY_HISTORY2 = "history",
                          GLOBAL_HISTORY = "global_history", COST2 = "cost2", AGAIN = "Again", CLAIM_NOW = "Claim Now",
                          GET_NOW2 = "GET_NOW2", EXIT = "Exit";

    // `CLAIMOK` is the last of the nine keys on the list in `in`. `BUY2` and `BUYGOLD` aren't on
    // it, so they keep their small letter even where `buy` becomes `Buy`.
    static constexpr Text BUYGOLD = "buygold", CLAIMCODE = "claimcode", CLAIMITEM = "claimitem", CLAIMOK = "ok",
                          GO_1 = "go_1", AND_MORE = "and_more", MORE_PRIZES = "more_prizes", BUY2 = "buy2",
                          UPGRADE2 = "UPGRADE2", PRIZE_HISTORY = "Prize_History", RECOVER = "Recover";

    // The value of `RESUCE` is spelled like its name. `CHARACTERHOME` has an underscore in its
    // value, and `OWNED` is the only key here with a capital.
    static constexpr Text RANDOM = "random", VISIT = "visit", INVITEFRIEND = "invitefriend", RESUCE = "resuce",
                          PUMPKIN_REQUEST = "pumpkin_request", ASK_FOR = "ask_for", PVPTEST = "pvptest",
                          CHARACTERHOME = "character_home", DECLINE = "decline", OWNED = "Owned";

    // A key as that movie's copy of this table has it: one writes nine of them with a capital.
    static QString in(const Copy& copy, const QString& key);
};

} // namespace legacy
