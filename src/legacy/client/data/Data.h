#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// The old client's settings. Those that never change are static; the others belong to the running client.
class Data : Member {
    struct Run {
        Run(int only) : from(only), to(only) {}
        Run(int from, int to) : from(from), to(to) {} // both included
        int from, to;
    };
    static QStringList ids(const char* kind, std::initializer_list<Run> numbers); // "msn2", "msn3" …

public:
    using Text = const char*;

    explicit Data(Context& context);

    // ---- The build.
    QString BUILD_NO = "3.2.00551"; // the page may name another
    static constexpr Text BUILD_REVIEW = "0";
    bool TEST_VERSION = false; // its tables come with the server's reply, not from the data library
    static constexpr int FRAME_RATE = 24, GAME_WIDTH = 960, GAME_HEIGTH = 550, GAME_HEIGTH_FULL = 780;

    // ---- Where things are. Each host is a setting; none of these is real.
    struct Hosts {
        QString application = "https://app.umbravel.example"; // the main gateway's
        QString portal = "https://portal.umbravel.example";   // its gateway and its payments
        QString furtherGateway = "https://further.umbravel.example/amf/";
        QString web = "https://www.umbravel.example", payment = "https://payment.umbravel.example";
        QString canvas = "https://canvas.umbravel.example";              // the pages on the first social network
        QString network = "https://network.example", applicationId = ""; // that network, and the game's number there
        QString orkutApplication = "https://orkut.example/application?appId=";
        QString myspaceProfile = "https://myspace.example/umbravel";
        QString support = "https://support.umbravel.example";
        QString advertisements = "https://ads.umbravel.example/300x250.swf";
        QStringList policies; // further files that allow to fetch from other hosts
    };
    Hosts hosts;

    QString PARTY_SERVER = "party.umbravel.example";
    static constexpr int PARTY_SERVER_PORT = 9191;
    QStringList STATIC_SERVERS; // which may serve the client and its content
    QString STATIC_SERVER;      // the one that does
    static constexpr Text LOCAL_CONNECTION_NAME = "_com_umbravel_", LOAD_TYPE_LOCAL = "load_type_local",
                          LOAD_TYPE_WEB = "load_type_web";
    QString sessionKey; // of the account, from its login on

    QStringList SECURITY_FILES() const;
    // These depend on `AppData::type`, and empty ones mean that the site has no such page.
    QString AMF_GATEWAY() const { return pages().gateway; }
    QString EARN_TOKEN_URL() const { return pages().earnToken; }
    QString PAYMENT_GATEWAY() const { return pages().paymentGateway; }
    QString PAYMENT_PHP() const { return pages().paymentPhp; }
    QString APPLICATION_URL() const { return pages().application; }
    QString FAQ_URL_CLAN() const { return hosts.web + "/support/clan_join_faq.php"; }
    QString FAQ_URL_PET() const { return hosts.web + "/support/pet_faq.php"; }
    QString FAQ_URL_BLACKSMITH() const { return hosts.web + "/support/account_faq.php"; }
    QString FAQ_URL_LEARNSKILLFROMFRIEND() const { return hosts.web + "/support/learn_skill_faq.php"; }
    QString FB_APPLICATION_PAGE() const { return hosts.network + "/apps/application.php?id=" + hosts.applicationId; }
    QString FB_INVITE_PAGE() const { return hosts.canvas + "/umbravel/invite_friends.php"; }

    // Of a content movie: kinds are "icons", "ads", "library/icons" and "sound".
    QString genSwfFilePath(const QString& kind, const QString& name) const;

    static constexpr Text MENU_PATH = "swf/library/menu.swf", ACHIEVEMENT_PANEL_PATH = "swf/panels/achievement.swf";
    QString MISSION_COMPLETE_PATH = "swf/panels/mission_complete.swf",
            REWAED_ALERT_PATH = "swf/panels/reward_alert.swf";

    // ---- Limits.
    static constexpr int MAX_NAME_CHAR = 20, MAX_SKILL_NUMBER = 8;
    static constexpr int FREE_JUTSU_NUMBER = 2, PREMIUM_JUTSU_NUMBER = 3; // elements that an account may learn
    static constexpr int CRYSTAL_TO_GOLD_RATE = 20;
    static constexpr int CHAT_INPUT_COOLDOWN = 2; // seconds
    static constexpr int CHAT_INPUT_MAX_CHARACTERS = 50, CHAT_MAX_DISPLAY_CHARACTERS = 5000;
    static constexpr Text NEWLINE = "\n";

    // ---- Exams and missions.
    static inline const QStringList EXAM_CHUNIN_ARR = ids("msn", {{55, 59}}),
                                    EXAM_JOUNIN_ARR = ids("msn", {{132, 136}}),
                                    EXAM_SPECIAL_JOUNIN_ARR =
                                        ids("msn", {200, 205, 202, 206, 203, 207, 204, 208, 201, {209, 212}}),
                                    EXAM_SPECIAL_JOUNIN_ARR_EASY = ids("msn", {{226, 238}}),
                                    EXAM_SENNIN_ARR =
                                        ids("msn", {266, 259, 267, 260, 268, 261, 270, 262, 269, {263, 265}}),
                                    EXAM_SENNIN_ARR_EASY =
                                        ids("msn", {250, 252, 249, 253, 248, 254, 247, 255, 251, {256, 258}});
    static inline const QStringList GRADE_A_MISSION_ARR = ids("msn", {{138, 144}, 148, 147, {214, 223}}),
                                    GRADE_B_MISSION_ARR = ids("msn", {{60, 63}, 65, {67, 69}, {72, 83}}),
                                    GRADE_C_MISSION_ARR =
                                        ids("msn", {{2, 4}, {7, 10}, {12, 19}, {28, 34}, {39, 45}, {47, 49}, 53});

    // ---- Items.
    static constexpr Text TEXT_ESSENCE = "essence", TEXT_MATERIAL = "material", TEXT_CURRENCY = "currency";
    static constexpr Text TEXT_ITEM = "item", TEXT_ITEM_HP = "hp", TEXT_ITEM_CP = "cp", TEXT_ITEM_SMOKE = "smoke",
                          TEXT_ITEM_SPECIAL = "special";
    static constexpr Text TEXT_ITEM_MC_NAME = "ItemIconMc", TEXT_GOLD_MC_NAME = "GoldIcon",
                          TEXT_TOKEN_MC_NAME = "TokenIcon", TEXT_XP_MC_NAME = "XPIcon";
    static inline const QStringList ITEM_HALLOWEEN_2011 = ids("item", {{55, 63}}),
                                    NEW_CONSUMABLE_ARR = ids("item", {{41, 52}, {55, 68}});

    // ---- How much a character may own of each kind. `CURNUM` expansions were made, of at most `MAXNUM`; each adds
    // `ADD`, up to `MAX`.
    struct Space {
        int space, ADD, MAX, MAXNUM, CURNUM = 0;
        operator int() const { return space; }
    };
    struct GearSpace {
        int space = 200;
        static constexpr int ADD = 10, FREE_MAX = 300, FREE_MAXNUM = 10, PREMIUM_MAX = 600, PREMIUM_MAXNUM = 30;
        int FREE_CURNUM = 0, PREMIUM_CURNUM = 0;
        operator int() const { return space; }
    };
    Space INV_SPACE_FREE{40, 5, 100, 12}, INV_SPACE_PREMIUM{80, 5, 200, 24}; // consumables
    Space INV_SPACE_COMMON{200, 200, 200, 10};
    GearSpace INV_SPACE_WEAPON, INV_SPACE_BODYSET, INV_SPACE_BACKITEM, INV_SPACE_ACCESSORY, INV_SPACE_ESSENCE;
    Space INV_SPACE_MATERIAL_FREE{200, 10, 300, 10}, INV_SPACE_MATERIAL_PREMIUM{400, 10, 600, 20};
    static constexpr int INV_PETS_MAXNUM = 99;

    // ---- Battles.
    static constexpr double BATTLE_CHAR_SCALE = 0.5, BATTLE_HEAD_SCALE = 0.5, BATTLE_ATB_CHAR_SCALE = 0.2;
    static constexpr int BATTLE_ATB_ACTION_TIME = FRAME_RATE * 2;
    static constexpr int BATTLE_REWARDS_CONSUMABLE_LEVEL_RESTRICTION = 3, BATTLE_REWARDS_ITEM_LEVEL_RESTRICTION = 3;
    static constexpr double SKILL_CLOSEUP_SCALE = 5, ICON_SCALE = 0.4;

    // ---- A new character. A hair and a face end in "_" and the gender.
    static inline const Value DEFAULT_HAIR_COLOR{0, 0};
    static constexpr int DEFAULT_SKIN_COLOR = 0xF8D3C1, DEFAULT_EYE_COLOR = 0;
    static constexpr Text DEFAULT_HAIR = "hair_01", DEFAULT_FACE = "face_01", DEFAULT_BODY_SET = "set1",
                          DEFAULT_WEAPON = "wpn1", DEFAULT_ACCESSORY = "", DEFAULT_BACK_ITEM = "";

    static constexpr int XP_BASE = 100, LEVEL_INC_HP = 40, LEVEL_INC_CP = 40, LEVEL_INC_AGILITY = 1;
    static constexpr double XP_TO_LEVEL_MODIFIER = 1.4;

    // ---- What a character may look like. Each of these is the same list at every call.
    static Value getBodyPartArr();
    static Value getHairColorArr(); // pairs: the hair's colour and its shade
    static Value getSkinColorArr();
    // What a new character chooses from: the colours, and behind them their place in the whole list.
    static Value getHairColorArr_create();
    static Value getSkinColorArr_create();
    static Value getMissionGradeArr(); // {id, name, level}
    static QStringList HIDDEN_HAIR() { return {"hair_9_0", "hair_9_1", "hair_32_0", "hair_32_1"}; }

private:
    struct Pages {
        QString gateway, earnToken, paymentGateway, paymentPhp, application;
    };
    Pages pages() const;
};

} // namespace legacy
