#pragma once

#include "platform/display/Clip.h"

namespace legacy {

class AssociateArray;

// What the shell keeps and all of the old client reads, by subject. What only one class uses is a member of that class.

// Filled from the data library. Records by id, in the order of the library; missing until then.
struct GameTables {
    Value SKILL_DATA, BLOODLINE_DATA, BLOODLINE_SKILL_DATA, SENJUTSU_DATA, SENJUTSU_SKILL_DATA; // "skill3" …
    Value SKILL_DATA_ARR, BLOODLINE_SKILL_DATA_ARR, SENJUTSU_SKILL_DATA_ARR;                    // the same as lists
    Value WEAPON_DATA, BACK_ITEM_DATA, ACCESSORY_DATA, HAIR_DATA, PET_DATA, ENEMY_DATA;
    Value ITEM_DATA, ESSENCE_DATA, MATERIAL_DATA, CURRENCY_DATA;
    Value WALLFEED_DATA, ACHIEVEMENT_DATA;
    Value EnemyData; // its `arr` is what a practice battle draws from
    Value BODY_SET_BOY = firstSet("set_01_0"), BODY_SET_GIRL = firstSet("set_01_1");
    Value MISSION_DATA;                              // by id, as the library has it
    std::shared_ptr<AssociateArray> MISSION_DATA_AA; // the same by level, less what is closed; null until `startInit`
    Value battleRuleArr = Value::list();
    QString NEWS;

private:
    static Value firstSet(const char* swfName)
    {
        return Value::record({{"set1", Value::record({{"swfName", swfName}})}});
    }
};

// What fighters, the battle screen and its rules tell each other.
struct BattleFlags {
    static constexpr int SENJUTSU_BUTTON_ENABLE_ORDER[] = {3, 4, 5, 6, 2, 7, 1, 8};

    bool actionChecker = true;
    bool resurrection = false;
    bool petExtraDmg = false;
    int petExtraDmgAmount = 0;
    bool battleModeSpecial = false;
    QString battleId = "", eventBattleMethod = "";
    Value isEventEnd = false, isOldHunting = false;
    bool isNewClanWar = false;
    int selectedNewClanWar = 0, clanPrestige = 0, crewDamage = 0;
    bool showDoubleCrewWarReward = false;
    bool checkUseTokenInsteadItem = false;
    int tutorialMsnStep = 0;
    bool senjutsuFeature = false;
    unsigned senjutsuSlot = 0;
    Clip senninModeBtn;
    QString challengeFriendUID;
    Value challengedFriends = Value::list();                             // ids; in this battle
    Value challengedFriendLose = Value::list(), bosLose = Value::list(); // whom the player has beaten, by number
};

// Battles over the party server.
struct PvpState {
    Value selectedPvpServer = nullptr;
    QString PvpPlayerPost, PvpBattleType, PvpPlayerPlace, pvpPlayerStatus; // null until they are set
    int PvpPVMode = 1, PvpQMMode = 1, PvpTournamentMode = 1;               // players a side
    int loadedPvpCharacter = 0;
    QString PvpMainCharMc = "playerMc_1";
    Value PvpTeamA = Value::list(), PvpTeamB = Value::list(), PvpAllPlayer = Value::list();
    bool PvphavePlayerDisconnect = false;
};

struct LoginState {
    enum { ACC_REG_TUT_STATUS_NONE, ACC_REG_TUT_STATUS_READ };
    enum { ACC_REG_ACTIVE_STATUS_NOT_REGISTERED, ACC_REG_ACTIVE_STATUS_ACTIVE };

    int country_area = 2;
    bool isNewAccount = false;
    int promoteId = 0;
    bool paymentStatus = false;
    QString paymentTitle, paymentText;
    bool showLearnMoreBtn = false, showNewLockPopup = false;
    int accRegTutStatus = ACC_REG_TUT_STATUS_NONE, accRegActiveStatus = ACC_REG_ACTIVE_STATUS_NOT_REGISTERED;
    QString ACCESS_TOKEN, RR_SESSION_KEY; // the social network's
    QString adminMessage = "";
    int serverTime = 0, currentDate = 0;
};

// Daily pages, timed popups and events.
struct EventState {
    static constexpr int DISPLAY_LEVEL_LIMIT_NORMAL = 20, DISPLAY_LEVEL_LIMIT_EVENT_LUCKY_DRAW = 20,
                         DISPLAY_LEVEL_LIMIT_EVENT_EASTER = 5;

    bool isShowDailyLogin = false, dailyLogin = true, isDisplayDailyLogin = false;
    bool DailyLoginEvent = false;
    Value DailyLoginEventReward = Value::list(), GiftBagEvent = Value::list();
    bool showFanPage = true, isDisplayRegTut = true, showIngameNotice = true;
    bool exitFromTutorial = false, ItemExpiried = false, claimNewYear2015Cloth = false;
    unsigned showDailyRoulette = 1;
    int spinChance = 0, dailyRoulette_remainTime = 0, showLuckyPuzzleStatus = 0;
    int christmasCoin = 0, easterCoin = 0;
    QString eventName = "";
    Value facebookPermissionUserFriends = false;
    Value doubleXPArr = Value::list();
    int dayleft = -1, sje_notice = 0;                       // the special jounin exam: days left; its end was seen
    int currScartchCard = 0, currRequest = 0, currMail = 0; // what waits at the side buttons
    int onceGiftLeft = 0;
    bool daily_login = false;
    QString tessaro_xmas_gift, tessaro_xmas_gift_type; // null for none
    int lvUpRewardType = 0;
    bool hasLvUpReward = false, lvUpTokenClaimed = true, addingXPInGashapon = false;
    Value ads, petData;
    QString isPopupType, char_crate_date = "";
    QString ShowMainAlertMessage = ""; // the server is about to be maintained
    // The record of the character's extra data, whole, and when it came, in seconds since the start.
    Value extraData;
    int timeGetExtraData = 0;
    // What no class of the client reads, under its own name and with what it starts from: loaded movies do. Much of it
    // comes with the extra data.
    Value more = startOfMore();

private:
    static Value startOfMore();
};

struct MissionFlags {
    bool isShowMsnADs = false;
    Value oriClassSkill = Value::list();
    bool showSMissionReward = false;
    QString sMissionRewardItem = "";
    Value sMissionRewardList = Value::list();
    bool showHalloween2015Reward = false;
    Value Halloween2015EnemyList = Value::list(), Halloween2015RewardList = Value::list();
    QString MISSION_ENGAGE_BG = "engage"; // a movie of "swf/library/"
    bool MISSION_ENGAGE_RESET = false;
};

} // namespace legacy
