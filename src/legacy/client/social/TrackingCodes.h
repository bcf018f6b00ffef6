/*
 * Holds the fixed texts and two prices that go into usage reports. TrackingSystem inherits the
 * struct, so its methods use the names unqualified, while the lookup table in its source file
 * spells out the struct's name. The texts are what leaves the program, so changing one changes
 * what the page is told, while renaming a constant does not. No text leads back to a single
 * constant: "ConvertToken" is both a start action and a sale, and "ConsumableUsed" is listed under
 * PvP and under battle use. Each entry is a plain character pointer, so compare it through a
 * QString, which compares contents, and not pointer with pointer.
 */
#pragma once

namespace legacy {

// The vocabulary of the usage tracker. The page that hears it sees only the texts, some of which stand for several
// things, and some of which are misspelt for good.
struct TrackingCodes {
    using Text = const char*;

    // Short codes of a second series.
    static constexpr Text TRACK2_CREATE_ACCOUNT = "ca", TRACK2_DAILY_LOGIN = "dl", TRACK2_CREATE_CHAR = "cc",
                          TRACK2_TUTORIAL = "tu", TRACK2_LEVEL_UP = "lu", TRACK2_NEWS_PANEL = "np",
                          TRACK2_EVENT_START = "EvtStart", TRACK2_EVENT_COMPLETE = "EvtCpt",
                          TRACK2_CLICK_DIALOG_1 = "ClkDia1", TRACK2_CLICK_DIALOG_2 = "ClkDia2",
                          TRACK2_CLICK_DIALOG_3 = "ClkDia3", TRACK2_CLICK_DIALOG_4 = "ClkDia4",
                          TRACK2_CLICK_ATTACK = "ClkAtt", TRACK2_CLICK_CHARGE = "ClkCha", TRACK2_CLICK_SKILL = "ClkSki",
                          TRACK2_CLICK_BONUS = "ClkBonus", TRACK2_CLICK_SUCCESS = "ClkSucc",
                          TRACK2_CLICK_RANDOM = "ClkRandom", TRACK2_CLICK_CREATE = "ClkCreate",
                          TRACK2_CLICK_CLOSE = "ClkClose", TRACK2_CHOOSE_SKILL = "ChooseSkill";
    // Character, tutorial and map actions.
    static constexpr Text TRACK_CREATE_CHAR = "CreateChar", TRACK_TUTORIAL = "Tutorial", TRACK_LEVLEUP = "LevelUp",
                          TRACK_BUILDINGSELECT = "BuildingSelect", TRACK_START_ACTION = "StartAction";
    // Start actions.
    static constexpr Text SA_MISSION = "Mission", SA_TRAIN_SKILL = "TrainSkill", SA_BUY_ITEM = "BuyItem",
                          SA_SELL_ITEM = "SellItem", SA_CHANGE_APPEARANCE = "ChangeAppearance",
                          SA_CONVERT_TOKEN = "ConvertToken", SA_BUY_PET = "BuyPet",
                          SA_DISCOVER_TALENT = "DiscoverTalent", SA_LIVE_PVP = "LivePvP", SA_HUNT_BOSS = "HuntBoss",
                          SA_RECRUIT_FRIEND = "RecruitFriend", SA_PRACTICE_BATTLE = "PracticeBattle",
                          SA_CHALLENGE_FRIEND = "ChallengeFriend", SA_DAILY_GIFT = "DailyGift",
                          SA_CHECK_MAIL = "CheckMail", SA_CONVERT_TP = "ConvertTP", SA_TRAIN_TALENT = "TrainTalent",
                          SA_PET_SKILL = "PetSkill", SA_LUCKY_DRAW = "LuckyDraw", SA_INVITE_REWARD = "InviteReward",
                          SA_VISIT_FRIEND = "StartVisitFriend", SA_INVITE_RANK = "InviteRank",
                          SA_DAILY_CLAIM = "DailyClaim", SA_NEW_DAILY_SCRATCH = "New_Daily_Scratch";
    // Sales.
    static constexpr Text TRACK_SALE = "Sale", SALE_SKILL = "Skill", SALE_WEAPON = "Weapon", SALE_CLOTHING = "Clothing",
                          SALE_BACK_ITEM = "BackItem", SALE_CONSUMABLE = "Consumable", SALE_HAIR_STYLE = "HairStyle",
                          SALE_WEAPON_UPGRADE = "WeaponUpgrade", SALE_CONVERT_TOKEN = "ConvertToken",
                          SALE_NPC = "RecruitNPC", SALE_PET = "Pet", SALE_BLOODLINE = "Bloodline",
                          SALE_CONVERT_TP = "ConvertTP", TRACK_SALE_BY_LEVEL = "SaleByLevel", SALE_TALENT = "Talent",
                          TRACK_SALE_GOLD = "SaleGold", TRACK_SALE_PREMIUM = "Sale_Premium",
                          TRACK_SALE_FREE = "Sale_FREE";
    // Missions and errors.
    static constexpr Text TRACK_MISSION = "MissionSuccess", TRACK_ERROR_CODE = "ErrorCode";
    // Clan.
    static constexpr Text TRACK_CLAN = "Clan", CLAN_BATTLE_MANUAL = "clan_battle_manual",
                          CLAN_BATTLE_QUICK = "clan_battle_quick", TRACK_STAMINA = "stamina", TRACK_UPGRADE = "upgrade",
                          TRACK_REFILL = "refill";
    // Level-up reward.
    static constexpr Text TRACK_LVUPREWARD = "LvUpReward", LVUPREWARD_CLOSE = "closeBtn", LVUPREWARD_GOTO = "goBtn";
    // Purchase flow, account and login words.
    static constexpr Text TRACK_GET_TOKEN = "GetToken", TRACK_GET_GOLD = "GetGold", TRACK_PURCHASE = "Purchase",
                          TRACK_GO = "Go", TRACK_CLOSE = "Close", TRACK_PREMIUM = "Premium", TRACK_FREE = "Free",
                          TRACK_LOGIN = "Login", TRACK_UNIQUE = "Unique", TRACK_LONGIN_LV = "LoginByLevel_FreeUnique";
    // Shop.
    static constexpr Text TRACK_SHOP = "Shop", TRACK_BUY = "Buy", TRACK_BUY_WEAPON = "WeaponBuy",
                          TRACK_BUY_CLOTH = "ClothBuy", TRACK_BUY_BACKITEM = "BackitemBuy", TRACK_BUY_ITEM = "ItemBuy",
                          TRACK_BUY_PACKAGE = "PackageBuy", TRACK_PURCHASE_WEAPON = "PurchaseWea",
                          TRACK_PURCHASE_CLOTH = "PurchaseClo", TRACK_PURCHASE_BACKITEM = "PurchaseBac",
                          TRACK_PURCHASE_ITEM = "PurchaseIte", TRACK_PURCHASE_PACKAGE = "PurchasePac",
                          TRACK_GET_TOKEN_WEAPON = "GetTokenWea", TRACK_GET_TOKEN_CLOTH = "GetTokenClo",
                          TRACK_GET_TOKEN_BACKITEM = "GetTokenBac", TRACK_GET_TOKEN_ITEM = "GetTokenIte",
                          TRACK_GET_TOKEN_PACKAGE = "GetTokenPac", TRACK_GET_GOLD_WEAPON = "GetGoldWea",
                          TRACK_GET_GOLD_CLOTH = "GetGoldClo", TRACK_GET_GOLD_BACKITEM = "GetGoldBac",
                          TRACK_GET_GOLD_ITEM = "GetGoldIte", TRACK_GET_GOLD_PACKAGE = "GetGoldPac",
                          TRACK_SELL = "Sell", TRACK_SELL_CONFIRM = "ConfirmSell";
    // Blacksmith.
    static constexpr Text TRACK_BLACKSMITH = "Blacksmith", TRACK_FORGE = "Forge", TRACK_FORGE_TOKEN = "ForgeToken";
    // Recruitment.
    static constexpr Text TRACK_RECRUIT = "Recruit", TRACK_RECRUIT_FRD = "RecruitFrd", TRACK_RECRUIT_NPC = "RecruitNPC",
                          TRACK_PURCHASE_FRD = "PurchaseFrd", TRACK_PURCHASE_NPC = "PurchaseNPC",
                          TRACK_RECRUIT_FROM_MISSION = "FromMission", TRACK_RECRUIT_FROM_RECRUIT = "FromRecruit";
    // Talents.
    static constexpr Text TRACK_TALENT = "Talent", TRACK_EXTREME = "Extreme", TRACK_SECRET = "Secret",
                          TRACK_DISCOVER_EXTREME = "DiscoverExt", TRACK_DISCOVER_SECRET = "DiscoverSec",
                          TRACK_GET_TOKEN_EXTREME = "GetTokenExt", TRACK_GET_GOLD_EXTREME = "GetGoldExt",
                          TRACK_GET_TOKEN_SECRET = "GetTokenSec", TRACK_GET_GOLD_SECRET = "GetGoldSec",
                          TRACK_RESET_TALENT = "ResetTalent";
    // Defeat.
    static constexpr Text TRACK_DEAD_FAIL = "DeadFail";
    // Pets.
    static constexpr Text TRACK_PET_SHOP = "PetShop", TRACK_PREVIEW_PET = "PreviewPet_",
                          TRACK_PURCHASE_PET = "PurchasePet_", TRACK_GET_TOKEN_PET = "GetTokenPet",
                          TRACK_GET_GOLD_PET = "GetGoldPet", TRACK_PET_UPGRADE = "PetUpgrade",
                          TRACK_BUY_ROOM = "BuyRoom";
    // Pages.
    static constexpr Text TRACK_APP_LANG = "AppLanguage", TRACK_ACADEMY = "Academy",
                          TRACK_PURCHASE_SKILL = "PurchaseSkill_", TRACK_INVITE = "InviteFrd",
                          TRACK_EMBLEM_PAGE = "EmblemPage";
    // Skill reset.
    static constexpr Text TRACK_RESET_SKILL = "ResetSkill", TRACK_RESET = "Reset_";
    // These are numbers among texts because they travel in the amount place of a report.
    // TrackingSystem::trackResetSkill picks between them by account: 200 goes with "Premium" and
    // 1000 with "Free". They must stay in step with what a reset really costs, as the report takes
    // its amount from here and not from the caller.
    static constexpr int TRACK_RESET_SKILL_PRICE_FREE = 1000, TRACK_RESET_SKILL_PRICE_PREMIUM = 200;
    // Friend visits.
    static constexpr Text TRACK_VISIT_FRIEND = "VisitFriend", TRACK_VISIT_NUMBER = "NumberOfVisiting",
                          TRACK_VISIT_TOTAL = "Total", TRACK_VISIT_CLICK = "Clicks",
                          TRACK_VISIT_ADVERTISEMENT = "Advertisment", TRACK_VISIT_PROFILE = "Profile",
                          TRACK_VISIT_LEARNSKILLS = "LearnSkills";
    // Items.
    static constexpr Text TRACK_ITEMS = "Items";
    // Exams.
    static constexpr Text TRACK_EXAM_SUCCESS_FREE = "ExamSuccessFree",
                          TRACK_EXAM_SUCCESS_PREMIUM = "ExamSuccessPremium",
                          TRACK_EXAM_START_PREMIUM = "ExamStartPremium", TRACK_EXAM_FAIL_FREE = "ExamFailFree",
                          TRACK_EXAM_FAIL_PREMIUM = "ExamFailPremium", TRACK_CORRECT = "Correct", TRACK_WRONG = "Wrong",
                          TRACK_PASS = "Pass", TRACK_SPECIAL_JOUNIN_CLASS = "SpecialJouninClass",
                          TRACK_EXAM = "Exam_new", TRACK_EXAM_CHUNIN = "ExamChunin", TRACK_EXAM_JOUNIN = "ExamJounin",
                          TRACK_EXAM_SPECIAL_JOUNIN = "ExamSpecialJounin", TRACK_EXAM_SENNIN = "ExamSennin",
                          TRACK_EXAM_START = "ExamsStart", TRACK_EXAM_FAIL = "ExamFail",
                          TRACK_EXAM_SUCCESS = "ExamSuccess", TRACK_EXAM_SALE = "ExamSale", TRACK_TRY = "Try";
    // Events.
    static constexpr Text TRACK_EVENT = "Event";
    // Daily login and consumables.
    static constexpr Text TRACK_DAILY_LOGIN = "Daily_login", TRACK_DAY = "Day",
                          TRACK_NEW_CONSUMABLE_FREE = "New_Consumable_Free",
                          TRACK_NEW_CONSUMABLE_PREMIUM = "New_Consumable_Premium",
                          TRACK_TOKEN_CONSUMABLE_USED = "Token_Consumable_Used", TRACK_HUNTING_HOUSE = "Hunting_House",
                          TRACK_CONSUMABLE_USE_MISSION = "Mission";
    // Training-time reduction.
    static constexpr Text TRACK_REDUCE_TRAINING_TIME = "Reduce_Training_Time", TRACK_REDUCE_CONFIRM = "Reduce_Confirm",
                          TRACK_REDUCE_ACCEPT = "Reduce_Accept", TRACK_REDUCE_INGORE = "Reduce_Ingore",
                          TRACK_REDUCE_REJECT = "Reduce_Reject";
    // Friendship items and token sources.
    static constexpr Text TRACK_ADD_BATTLE_HEART = "Add_Battle_Heart", TRACK_ADD_CRYSTAL_KARI = "Add_Crystal_Kari",
                          TRACK_ADD_FRIENDSHIP_KUNAI = "Add_friendship_kunai", TRACK_TOKEN_SOURCE = "Token_Source",
                          TRACK_FRIENDSHIP_KUNAI = "Friendship_Kunai";
    // Scratch cards.
    static constexpr Text TRACK_DAILY_SCRATCH = "Daily_Scratch", TRACK_DAILY_TOKEN_SOURCES = "Daily_Token_Sources",
                          TRACK_DAILY_LOGIN_SCRATCH = "Daily_Login_Scratch", TRACK_TOTAL_SCRATCH = "Total_Scratch",
                          TRACK_FREE_SCRATCH = "Free_Scratch";
    // Level cap and free stage.
    static constexpr Text TRACK_LEVEL_CAP = "Level_Cap", TRACK_NOT_LEVEL_CAP = "Not_Level_Cap",
                          TRACK_FREE_STAGE_FIRST_CLAIM = "Free_Stage_FirstClaim";
    // Christmas 2011.
    static constexpr Text TRACK_XMAX_EVENT = "Christmas", TRACK_CHRISTMAS_EVENT = "Christmas 2011",
                          TRACK_CHRISTMAX_PACKAGE = "Pakage", TRACK_CHRISTMAX_HAIR = "Hair",
                          TRACK_CHRISTMAX_CLOTHING = "Clothing", TRACK_CHRISTMAX_WEAPON = "Weapon",
                          TRACK_CHRISTMAX_BACKITEM = "Back Item", TRACK_CHRISTMAX_COLLECTION_A = "Collection_A_Claim",
                          TRACK_CHRISTMAX_COLLECTION_B = "Collection_B_Claim",
                          TRACK_CHRISTMAX_COLLECTION_SKILL = "Collection_Skill_Claim",
                          TRACK_CHRISTMAX_SALE_A = "Collection_A_Sale", TRACK_CHRISTMAX_SALE_B = "Collection_B_Sale",
                          TRACK_CHRISTMAX_SALE_SKILL = "Collection_Skill_Sale",
                          TRACK_CHRISTMAX_LUCKY_DRAW = "Lucky_Draw", TRACK_CHRISTMAX_LUCKY_DRAW_TOKEN = "Token_Draw",
                          TRACK_CHRISTMAX_LUCKY_DRAW_TICKET = "Ticket_Draw";
    // New Year 2012.
    static constexpr Text TRACK_NEW_YEAR = "2012 New Year", TRACK_NEW_YEAR_CLOTH = "Clothing",
                          TRACK_NEW_YEAR_SKILL_TOKEN = "Skill_Token", TRACK_NEW_YEAR_SKILL_CLAIM = "Skill_Claim";
    // PvP.
    static constexpr Text TRACK_PVP = "PVP_NEW", TRACK_PVP_PRIVATE_ROOM = "Private_Room",
                          TRACK_PVP_SKILL_USED = "SkillsUsed_", TRACK_ITEM_USED = "ConsumableUsed",
                          TRACK_WEAPON_TAKEN = "WeaponTaken", TRACK_PVP_ELEMENTS = "PVPelements",
                          TRACK_PVP_QUICK_MATCH_START = "QuickMatch_Start",
                          TRACK_PVP_QUICK_MATCH_FINISH = "QuickMatch_Finish", TRACK_PVP_PRIVATE_START = "Private_Start",
                          TRACK_PVP_PRIVATE_FINISH = "Private_Finish", TRACK_PVP_CREATE_ROOM = "Create_room",
                          TRACK_PVP_QUICK_MATCH_JOIN = "QuickMatch_Join";
    // Skill upgrades.
    static constexpr Text TRACK_COMPLETE = "Complete", TRACK_SKILL_UPGRADE = "Skill_Upgrade",
                          TRACK_SPECIAL_SKILL_UPGRADE = "Special_Skill_Upgrade";
    // Battle use.
    static constexpr Text TRACK_SKILL_USED = "SkillsUsed", TRACK_CONSUMABLE_USED = "ConsumableUsed",
                          TRACK_BATTLE_WEAPON = "BattleWeapon";
    // Account balance and gold ranges.
    static constexpr Text TRACK_AC_BALANCE = "AccountBalance", TRACK_GOLD = "Gold", TRACK_GOLD_RANGE1 = "3K",
                          TRACK_GOLD_RANGE2 = "10K", TRACK_GOLD_RANGE3 = "50K", TRACK_GOLD_RANGE4 = "100K",
                          TRACK_GOLD_RANGE5 = "150K", TRACK_GOLD_RANGE6 = "250K", TRACK_GOLD_RANGE7 = "500K",
                          TRACK_GOLD_RANGE8 = "750K", TRACK_GOLD_RANGE9 = "1M", TRACK_GOLD_RANGE10 = "Over1M",
                          TRACK_TOKEN = "Token";
    // Hunt boss and outcomes.
    static constexpr Text TRACK_HUNT_BOSS = "HuntBoss", TRACK_START = "Start", TRACK_SUCCESS = "Success",
                          TRACK_FAIL = "Fail";
    // Emblem daily.
    static constexpr Text TRACK_EMBLEM_DAILY = "Emblem_daily", TRACK_EMBLEM_DAILY_LEVEL_UP = "LevelUp",
                          TRACK_EMBLEM_DAILY_BOOK = "Book", TRACK_EMBLEM_DAILY_BOOKUSED = "BookUsed",
                          TRACK_EMBLEM_DAILY_CLAIMSET = "ClaimSet";
    // Markets, claims and login weapon.
    static constexpr Text TRACK_MATERIAL_MARKET = "Material_Market_2012",
                          TRACK_HUNTING_HOUSE_2012 = "HuntingHouse_2012",
                          TRACK_SPECIAL_ITEM_CLAIM = "Special_Item_Claim", TRACK_LOGIN_WEAPON = "Login_Weapon";
};

} // namespace legacy
