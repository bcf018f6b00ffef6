/*
 * Builds the record of starting values that a new `EventState` takes for its `more`. One builder,
 * `StartOfMore`, holds the growing record, and four functions write into it in turn, grouped by
 * subject. Each call gives one starting value to a whole string of names, so a new entry is
 * usually just another word in the right string. All groups share one flat record, so a name
 * written twice keeps the value that was set last.
 */
#include "legacy/client/shell/State.h"

namespace legacy {

namespace {

// The setters return the builder itself, so calls with different starting values can be chained
// and still fill the same `all`.
struct StartOfMore {
    Value all = Value::record();

    // Every name gets its own copy of `start`. Without `copy()`, names given one list or record in
    // the same call could end up sharing it, and filling one would then show in the others.
    StartOfMore& each(const char* names, const Value& start)
    {
        // The split is on single spaces and keeps empty parts, so a doubled or trailing space
        // would add an entry with an empty name. Where a string goes on over several literals,
        // each but the last must end in a space, or the names on both sides of the break merge
        // into one.
        for (const QString& name : QString(names).split(' '))
            all.set(name, start.copy());
        return *this;
    }
    StartOfMore& none(const char* names) { return each(names, nullptr); }
    StartOfMore& text(const char* names) { return each(names, ""); }
    // Numbers pass through `double`, so a call without a second argument starts its names at 0.
    StartOfMore& number(const char* names, double start = 0) { return each(names, start); }
    StartOfMore& flag(const char* names, bool start) { return each(names, start); }
    StartOfMore& list(const char* names) { return each(names, Value::list()); }
    StartOfMore& record(const char* names) { return each(names, Value::record()); }
};

void addExtraData(StartOfMore& more)
{
    more.none("popup_SendGiftList ingamepopupLayoutArr dailyDragonHuntObject xmas2014SpecailReward onceGift");
    more.list("friend_accepted_reward adsArr newsArr dailyLoginData claimTokenStatus requestData popupText "
              "ingamePopupBigNewsArr dailyRouletteMultiplyArr");
    // The seasons are text, not numbers, which keeps both digits of "00".
    more.text("datetime charCreateDate").each("clanSeason crewSeason", "00");
    more.flag("newsfeed_material_posted newsfeed_easter_2014_posted ShowPopup", true);
    more.flag("canClaimGiftBag GetHuntingPassport isGraphic pvpinvite premium_daily_token premium_claim_skill_set "
              "premium_claim_level showExpiryTutorial buyPet",
              false);
    more.number("popup_SendGift_Remain_Time friendship_kunai friend_accepted sennin_notice senninExamCountdownStart "
                "paymentpackage_remain_1 paymentpackage_remain_2 claimRemain ClanStatus adPageMax charClanID "
                "easterCombineBoostTime canEasterCombineBoostTime easterCombineBoostStartTimeLeft "
                "easterCombineBoostEndTimeLeft currentMusicIndex readRewardList needAnni5thTutorial "
                "dragonPetChristmas xmasTutorialNeedDisplay");
    more.number("currentLoginDay", 1).number("senjutsuSystem newsId senninDayLeft", -1);
}

void addPlayerBattles(StartOfMore& more)
{
    // The names are keys that loaded movies look up, so their uneven spelling and capitals, as in
    // `PvPTargetId` beside `PvpRoomId`, must stay as they are.
    more.none("PvpGameId PvpRoomId PvpPassword PvpZoneId PvPTargetId");
    more.text("Pvp_Ip PvpPRHostId battleModeSelected Anni3BattleMethod Vday2013BattleMethod");
    more.list("PvpTeamAPost PvpTeamBPost willChangeTA willChangeTB");
    more.record("PvpPRTeamA PvpPRTeamB ramPvpPrTeamA ramPvpPrTeamB pvpPlayerMap PvpBackUpCharObj");
    more.number("pvpDebugTime pvpSelectedRoomIdFromRoomList");
    more.flag("PvpOnArena openArenaAfterTimetable enterPvpFromMap PvpShuffleMode bPvpUsingRoomList "
              "pvpSelectedRoomLockedFromRoomList",
              false);
}

void addPages(StartOfMore& more)
{
    more.none("client lockType clickedLuckyDrawButton sealFailTitle sealFailHint InvGetBackNum tokenskill");
    more.text("gotoStoryPage eventWallFeed").each("battleToPage", "Panel_Easter_2014_Battle");
    // Starts with two empty entries instead of an empty list, so the indexes 0 and 1 exist from
    // the beginning.
    more.each("backToEventPanelArr", Value::list({"", ""}));
    more.list("medalReward").record("charAccountType");
    more.each("MISSION_RETRY", Value::record({{"msn155", 0}, {"msn156", 0}}));
    more.number("DailyLoginEventLangIndex ShowPopupLangIndex currAISkillId itfInvGetBackNum itpInvGetBackNum "
                "comInvGetBackNum wpnInvGetBackNum setInvGetBackNum bakInvGetBackNum essInvGetBackNum "
                "mtfInvGetBackNum mtpInvGetBackNum dailyRoulette_spc_remainTime upgradeGroupID preloader_status "
                "stampRed2X stampRed3X stampRed4X stampYellow stampBlue cheese petBoostLastUpdate selectCastle");
    more.number("mainMapStatus soundOn showWelcomePackageAfterShop showWelcomePackagePage", 1);
    more.number("Mission240_Level", 6);
    more.flag("isShowMainAlert senninExamShowZeroDayConfirm isShowCPMStarAds premium_daily_token_display isShowPopup "
              "isShowEarthquakePanel logRewardList logHints showVDailyLogin showVdayNotice inGameShowZodiacClothing "
              "isShowDailyTask blnConditionTest noExpOverLv80 showHint",
              true);
    // Seven entries, all true. The round brackets matter: with braces, the vector would hold the
    // two values 7 and true.
    more.each("checkLogVdayEventButton", Value::list(std::vector<Value>(7, true)));
    more.flag("Theme_dailyLogin showSJExamPanel closePanel claimFatherDay FatherEventIn mainMapChange "
              "hasClickPuzzleButton isShowMedal medalDay showClothingPopup EasterHints noBattlePetNotice "
              "gotoSanbiPopup",
              false);
}

// These go into the same record as the changing values and are ordinary entries there. Other level
// limits are compile-time constants of `EventState`, so look in both places when one has to
// change.
void addConstants(StartOfMore& more)
{
    more.each("LOCK_PAYMENT", "payment").flag("sageHillWorking", false);
    // The date is one number of fourteen digits. It is too large for a 32-bit integer, but a
    // `double` holds it exactly.
    more.number("EVENT_MIN_LV", 5).number("CHAR_CREATE_DATE", 20140312030000);
    more.each("MUSIC_PLAY_LIST", {"MainMusic", "expiredMainMusic", "BattleBGM"});
    more.number("DISPLAY_LEVEL_LIMIT_EVENT_GAHAPON DISPLAY_LEVEL_LIMIT_BUTTON_TALENT DISPLAY_LEVEL_LIMIT_BUTTON_CLASS "
                "DISPLAY_LEVEL_LIMIT_BUTTON_PET DISPLAY_LEVEL_LIMIT_BUILDING_NORMAL "
                "DISPLAY_LEVEL_LIMIT_BUILDING_TALENT DISPLAY_LEVEL_LIMIT_BUILDING_PET_SHOP",
                20);
    more.number("DISPLAY_LEVEL_LIMIT_EVENT_SAKURA", 9).number("DISPLAY_LEVEL_LIMIT_BUILDING_HUNTING_HOUSE", 5);
    more.number("DISPLAY_LEVEL_LIMIT_BUILDING_CLAN", 10).number("DISPLAY_LEVEL_LIMIT_BUILDING_SNEJUTSU_HILL", 80);
}

} // namespace

// Runs as the default initializer of `more`, so every `EventState` that is made gets a record of
// its own.
Value EventState::startOfMore()
{
    StartOfMore more;
    addExtraData(more);
    addPlayerBattles(more);
    addPages(more);
    addConstants(more);
    return more.all;
}

} // namespace legacy
