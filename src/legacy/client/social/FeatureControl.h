#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// What the client offers on the site that runs it. All off until the site is known.
struct Features {
    // A range of levels is offered.
    bool LV_RANGE_01_20, LV_RANGE_21_40, LV_RANGE_41_60, LV_RANGE_61_80;
    // Themes and events.
    bool THEME_THANKSGIVING, THEME_CHRISMAS, THEME_CNY;
    bool EVENT_RR_EXAM_PROMOTE, EVENT_RR_DRAGON_BOAT, EVENT_RR_PROMOTE_EVENT, EVENT_VDAY2012_EVENT,
        EVENT_MOTHERDAY2012_EVENT, EVENT_FATHERDAY2012_EVENT, EVENT_15M_PROMOTION_EVENT, EVENT_VDAY2012_PACKAGE,
        EVENT_VDAY2012_PAY_PET, EVENT_NEW_YEAR, EVENT_HALLOWEEN_PREMIUM, EVENT_HALLOWEEN_PACKAGE, EVENT_HALLOWEEN_EVENT,
        EVENT_HALLOWEEN_PAY_PET, EVENT_TESSARO_PROMOTION, EVENT_TESSARO_XMAS_DAILY, EVENT_MOL_CODE, EVENT_PAYMENT_SKILL,
        EVENT_EASTER_2012, EVENT_HALLOWEEN_2012, EVENT_THANKSGIVING_2012;
    // An exam's missions, and its button.
    bool EXAM_CHUNIN, EXAM_JOUNIN, EXAM_S_JOUNIN, EXAM_CHUNIN_PANEL, EXAM_JOUNIN_PANEL, EXAM_S_JOUNIN_PANEL,
        EXAM_TUTOR_PANEL;
    // Features.
    bool FEATURE_PET_LEARN_SKILL_BY_TOKEN, FEATURE_ROULETTE, FEATURE_DAILY_TASK, FEATURE_DAILY_TASK_2, FEATURE_GIFT,
        FEATURE_INVITE_REWARD, FEATURE_ACHIEVEMENT, FEATURE_MAIL, FEATURE_EMBLEM_DAILY_GIFT, FEATURE_DAILY_LOGIN,
        FEATURE_DAILY_SCRATCH, FEATURE_PVP, FEATURE_DIDUV_CHALLENGE, FEATURE_CLAN, FEATURE_TALENT, FEATURE_ESSENCE,
        FEATURE_ESSENCE_ITEM500, FEATURE_MATERIAL, FEATURE_REQUEST, FEATURE_EXPIRY_ITEM, FEATURE_SHOPPACKAGE,
        FEATURE_INVITE_INSTANT_REWRAD, FEATURE_NEW_CHAR_DAILY_REWARDS, FEATURE_FD_KUNAI_CURRENCY,
        FEATURE_PAYMENT_PACKAGE, FEATURE_FREE_PROMOTE, MISSION_GRADE_A, FEATURE_DAILY_LUCK_DRAW, FEATURE_DOUBLE_GOLD,
        FEATURE_DOUBLE_XP, FEATURE_HALF_TRAIN_TIME, FEATURE_SKILL_HALF_GOLD, FEATURE_SHOP_HALF_TOKEN,
        FEATURE_SHOP_HALF_GOLD, FEATURE_DOUBLE_TP, FEATURE_PET_HALF_TRAIN_TIME, FEATURE_TOKEN_DISCOUNT,
        FEATURE_HUNTING_BOSS_EXTRA_MATERIAL, FEATURE_BLACKSMITH, FEATURE_RESET_SKILL, FEATURE_RESET_TALENT,
        FEATURE_RENAME_CHAR, FEATURE_BLOODLINE, FEATURE_SENJUTSU, FEATURE_UPGRADE_SKILL, FEATURE_TRAIN_TIME_INSTANCE;
    // Which variant of a panel, and the rest.
    bool PANEL_RECRUIT_FRIEND_1, PANEL_RECRUIT_FRIEND_2, PANEL_VISIT_FRIEND_1, PANEL_VISIT_FRIEND_2, PANEL_MISSION_1,
        PANEL_MISSION_2, PANEL_CHALLENGE_FD_1, PANEL_CHALLENGE_FD_2, PANEL_HUNTING_HOUSE_2, PANEL_TUTORIAL_2,
        PANEL_GIFT_BAG_2, PANEL_DAILY_WALLFEED, PANEL_INVITE_CHALLENGE, FEATURE_PAYMENT_CENTRALIZE,
        FEATURE_LEVEL_CONTROL;
};

// What the site doesn't offer, by the numbers in the ids: 29 is "item29".
struct DisableList {
    QList<int> missions, skills, weapons, backItems, items, bodySets, bloodlines;
};

// Decides on the features by the site's type, and takes out of the shell's tables what the site doesn't offer.
class FeatureControl : public Features, Member {
public:
    explicit FeatureControl(Context& context) : Features(), Member(context) {}

    // Begins anew. Without a type, the site's own holds (`AppData::type`), and outside of the known sites the first
    // one's.
    void checkFeatureControl(const QString& type = {});
    // Once, when the tables are filled.
    void setFeatureControl();

    static constexpr const char* LOCAL_TYPE = "facebook";
    QString usedAppType;
    DisableList disableList;
    // Nothing fills these.
    QStringList disableMission, disableSkill, disableWeapon, disableBackItem, disableItem, disableBodySet,
        disableBloodline;

private:
    void runLvRangeBlock();
    void runExtraBlock();
};

} // namespace legacy
