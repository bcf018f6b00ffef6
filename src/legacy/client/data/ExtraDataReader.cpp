/*
 * Carries the server's extra data about the player's character into the character and the shell's
 * state. `apply` runs the steps one by one, and each reads its own fields from the shared `data`.
 * The helpers `always`, `ifTrue` and `ifPresent` pair a field of the reply with its target, while
 * fields that need more than that are read by hand. Some steps demand a field of a certain type
 * and throw if it is not, which ends the run.
 */
#include "legacy/client/data/ExtraDataReader.h"

#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/PvPData.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/utils/Mixer.h"
#include "platform/time/Clock.h"

#include <stdexcept>

namespace legacy {

void ExtraDataReader::apply()
{
    // Nothing is undone if a step throws: when "bloodline" is no list, the notices, pets and
    // skills before it stay taken, but neither the talents nor anything after them is.
    takePvpRecord();
    takeNotices();
    takeTraining();
    limitElements();
    takePets();
    tidyWeapons();
    tidySkills();
    tidyBodySets();

    always("is_fan", character.isFan);
    always("consecutive_days", character.consecutiveDays);
    always("anni_mission_id", character.Ann_MissionID);
    always("bp_mission_id", character.bp_mission_id);

    takeTalents();
    takeInvitations();
    takeCreationDate();
    takeDailyGifts();
    takeOptions();
    takeLuckySpin();
    takePopups();
    takeExams();
    takeNews();
    takeAchievements();
    takeEvents();
}

Value ExtraDataReader::list(const char* field) const
{
    // A missing field is no list either, so where it is optional the caller has to test it first,
    // as `takeAchievements` does.
    if (!data[field].isList())
        throw std::invalid_argument(std::string(field) + " is no list");
    return data[field];
}

void ExtraDataReader::takePvpRecord()
{
    character.pvpRecord = data["pvp_record"];
    if (character.pvpRecord.toBool())
        return;
    // Without a record the character gets one with zeros, so that later reads of these keys find a
    // number.
    character.pvpRecord = Value::record();
    for (const char* key :
         {PvPData::PLAY, PvPData::WIN, PvPData::LOSE, PvPData::DISCONNECT, PvPData::AVERAGE_LEVEL_DIFFERENCE,
          PvPData::PVP_CURRENCY, PvPData::PVP_POINT, PvPData::PVP_TOURNAMENT_TICKET})
        character.pvpRecord.set(key, 0);
}

void ExtraDataReader::takeNotices()
{
    always("canClaimFK", more(Flag, "canClaimGiftBag"));
    always("showNotice", more(Flag, "ShowPopup"));
    always("noticeText", more(List, "popupText"));
    always("claim_remain", more(Int, "claimRemain"));
    always("showFanPage", events.showFanPage);
    always("event_170m_like", more(List, "claimTokenStatus"));
    always("combine_boost_time", more(Int, "easterCombineBoostTime"));
    always("combine_boost_time_in_period", more(Int, "canEasterCombineBoostTime"));
    // A time that is left means something only together with the moment it was received, so that
    // moment is kept beside the fields below.
    events.timeGetExtraData = int(Clock::instance().now() / 1000);
    always("combine_boost_time_period_start_left", more(Int, "easterCombineBoostStartTimeLeft"));
    always("combine_boost_time_period_end_left", more(Int, "easterCombineBoostEndTimeLeft"));
    ifPresent("daily_login_data", more(List, "dailyLoginData"));

    always("christmas_coin", events.christmasCoin);
    always("seasonNumber", more(Text, "clanSeason"));
    always("pvpSchedule", more(Any, "pvpTimeList"));
    always("seasonNumber_crew", more(Text, "crewSeason"));
}

void ExtraDataReader::takeTalents()
{
    // This field is required and throws if it is no list, whereas "senjutsu" may be absent.
    character.bloodline = copied(list("bloodline"));
    // Emptied first, so that a reply without the field doesn't leave the list of an earlier one.
    character.senjutsu = Value::list();
    if (data["senjutsu"].toBool()) {
        character.senjutsu = copied(data["senjutsu"]);
        character.setInventory(InventoryData::TYPE_SENJUTSU, data["senjutsu"]);
    }
    character.Add_Dbchar_Senjutsu(character.senjutsu);
    ifTrue("senjutsu_system", more(Int, "senjutsuSystem"));
    character.Add_Dbchar_Bloodline(character.bloodline);
}

void ExtraDataReader::takeInvitations()
{
    always("invite_accepted", character.invite_accepted);
    always("veteran_return_fk_accepted", character.veteran_return_fk_accepted);
    ifTrue("friendship_kunai", more(Int, "friendship_kunai"));
    ifTrue("friend_accept_reward", more(ListOrNone, "friend_accepted_reward"));
    ifTrue("total_friend_accepted", more(Int, "friend_accepted"));
    ifTrue("new_account_reward", more(Any, "new_account_reward"));
    ifTrue("lny_2012_cake", more(Any, "cny_cake"));
    ifTrue("lny_2012_cake_added", more(Any, "cny_cake_added"));
    ifTrue("premium_daily_token", more(Flag, "premium_daily_token"));
    ifTrue("premium_claim_skill_set", more(Flag, "premium_claim_skill_set"));
    ifTrue("premium_claim_level", more(Flag, "premium_claim_level"));

    TimedPopups& popups = the<TimedPopups>();
    // These two lines can only raise the flags: one that is already set stays set when the reply
    // says false.
    popups.isShowRoulette |= data["roulette_allowed"].toBool();
    popups.newMail |= data["new_mail"].toBool();
    events.currMail = -1;
}

void ExtraDataReader::takeCreationDate()
{
    always("newsfeed_material_posted", more(Flag, "newsfeed_material_posted"));
    always("newsfeed_easter_2014_posted", more(Flag, "newsfeed_easter_2014_posted"));

    // A missing date ends the run, but an empty one is accepted and leaves both stored forms as
    // they were.
    if (!data["character_create_date"].isText())
        throw std::invalid_argument("character_create_date is no text");
    QString date = data["character_create_date"].toString();
    if (date.isEmpty())
        return;
    // Kept in the server's form, before the signs are taken out below.
    events.char_crate_date = date;
    // Each pass removes the first match of one sign, so two dashes, a space and two colons go.
    // Signs that aren't found are passed over: "2014-03-12" alone becomes "20140312".
    for (const QChar sign : QString("-- ::")) // "2014-03-12 03:00:00" becomes "20140312030000"
        if (const auto place = date.indexOf(sign); place >= 0)
            date.remove(place, 1);
    events.more.set("charCreateDate", date);
}

void ExtraDataReader::takeDailyGifts()
{
    ifTrue("remaining_skill", more(Int, "paymentpackage_remain_1"));
    ifTrue("reaming_pet", more(Int, "paymentpackage_remain_2"));
    ifTrue("get_hunting_passport", more(Flag, "GetHuntingPassport"));
    // Both flags follow the permission to claim, but only when the field was taken; otherwise they
    // keep their values.
    if (ifTrue("DailyReward", more(Any, "DailyLoginResponse")))
        events.isShowDailyLogin = events.dailyLogin = data["DailyReward"]["allow_to_claim"].toBool();
    ifTrue("request_list_length", more(Any, "request_list_length"));
    // Has to come before the reply's number is stored two lines down, or it would wipe that out.
    events.currScartchCard = -1;
    ifTrue("free_roulette_times", events.dailyRoulette_remainTime);
    ifTrue("free_roulette_times", events.currScartchCard);
    ifTrue("dailygift_gift_list", more(List, "popup_SendGiftList"));
    ifTrue("dailygift_request_limit", more(Int, "popup_SendGift_Remain_Time"));
    ifTrue("promotion", more(Any, "free_promotion"));
    ifTrue("promo_expired", more(Any, "free_promotion_left_time"));
    ifTrue("daily_login", events.daily_login);
    ifTrue("tutorial_expiry_item", more(Flag, "showExpiryTutorial"));
}

void ExtraDataReader::takeOptions()
{
    const Value options = data["option_data"];
    // An option that is missing or counts as false changes nothing, so the current track and
    // volumes stay.
    if (const Value track = options["music_index"]; track.toBool())
        events.more.set("currentMusicIndex", track.toInt());
    if (const Value volume = options["music_volume"]; volume.toBool())
        the<Mixer>().setVolume(volume.toNumber());
    if (const Value volume = options["sound_on"]; volume.toBool())
        the<Toolbox>().setAllSoundEffectVolume(volume.toNumber());
}

void ExtraDataReader::takeLuckySpin()
{
    ifTrue("lucky_spin_consecutive_day", more(Unsigned, "currentLoginDay"));
    ifTrue("lucky_spin_remaining_spin", events.spinChance);
    ifTrue("lucky_spin_show_wheel", events.showDailyRoulette);
    ifTrue("lucky_spin_multiplier", more(List, "dailyRouletteMultiplyArr"));
    if (const Value event = data["event_daily_login"]; event.toBool()) {
        store(events.DailyLoginEvent, event["daily_login"]);
        store(events.DailyLoginEventReward, event["reward"]);
    }
    ifTrue("event_gift_bag", events.GiftBagEvent);
}

void ExtraDataReader::takePopups()
{
    const Value clan = data["new_clan_promote"];
    // The helpers name fields of the reply itself, so the fields within this record are read by
    // hand.
    if (clan["clan_status"].toBool())
        events.more.set("ClanStatus", clan["clan_status"].toInt());
    if (clan["ad_page_max"].toBool())
        events.more.set("adPageMax", clan["ad_page_max"].toInt());
    ifTrue("clan_id", more(Int, "charClanID"));
    // The notice needs both its entries and its layout: if either is not taken, it is switched
    // off. Nothing in this step switches it on.
    if (!ifTrue("popup_arr", more(List, "ingamePopupBigNewsArr")))
        events.showIngameNotice = false;
    if (!ifTrue("layout", more(List, "ingamepopupLayoutArr")))
        events.showIngameNotice = false;
}

void ExtraDataReader::takeExams()
{
    ifTrue("lucky_draw_case", events.showLuckyPuzzleStatus);
    ifTrue("level_80_exam_reward_list_read", more(Int, "readRewardList"));
    ifTrue("se_day_count_open", more(Int, "senninExamCountdownStart"));
    // A zero has to be stored as well, so the test is for a missing field and not for a false one.
    if (!data["se_end_date"].isMissing())
        always("se_end_date", more(Int, "senninDayLeft"));
    ifTrue("se_end_date_notice", more(Int, "sennin_notice"));
    always("pvp_invite", more(Flag, "pvpinvite"));
    ifPresent("football_2014_claim", more(Any, "WC2014ClaimReward"));
}

void ExtraDataReader::takeNews()
{
    const Value requests = copied(data["requests"]);
    events.more.set("requestData", requests);
    // A reply without requests gives -1; one with three of them gives 3.
    events.currRequest = data["requests"].toBool() ? requests.size() : -1;
    always("date", more(Text, "datetime"));
    always("sje_end_date", events.dayleft);
    always("sje_end_date_notice", events.sje_notice);
    ifTrue("adsArr", more(ListOrNone, "adsArr"));
    ifTrue("newsArr", more(ListOrNone, "newsArr"));
    always("newsId", more(Int, "newsId"));
    ifPresent("isGraphic", more(Flag, "isGraphic"));
}

void ExtraDataReader::takeAchievements()
{
    // For an optional list of numbers: a false field leaves the target alone, and one that is true
    // but no list throws.
    const auto take = [&](const char* field, Value& target) {
        if (!data[field].toBool())
            return;
        target = list(field); // itself
        // Entries that came as texts become ints, "12" turning into 12.
        for (int index = 0; index < target.size(); ++index)
            target.setAt(index, target[index].toInt());
    };
    take("achievement", character.achievement);
    ifPresent("achievement_point", character.achievementPoint);
    take("recent_achievement", character.recentAchievement);
    if (data["statistic_battle"].toBool())
        character.statisticBattle = data["statistic_battle"];
    if (data["char_statistic"].toBool())
        character.statisticChar = data["char_statistic"];
}

void ExtraDataReader::takeEvents()
{
    // Turns a missing or false value into null, so that `store` is called in either case and not
    // skipped.
    const auto orNone = [&](const char* field) { return data[field].toBool() ? data[field] : Value(nullptr); };

    store(events.tessaro_xmas_gift, orNone("tessaro_xmas_gift"));
    if (data["prestige"].toBool()) { // "120 points" are 120
        // Built once, at the first use. Leading spaces and a sign are allowed, so " -5 points"
        // gives -5.
        static const QRegularExpression number("^\\s*([+-]?\\d+)");
        the<BattleFlags>().clanPrestige = Value(number.match(data["prestige"].toString()).captured(1)).toInt();
    }
    ifTrue("all_event_login_data", more(Any, "dailyDragonHuntObject"));
    ifTrue("anni5th_tutorial_need_display", more(Int, "needAnni5thTutorial"));
    ifTrue("double_exp", events.doubleXPArr);
    // Reached only if no earlier step threw, so a failed run doesn't replace the reply that was
    // kept before.
    events.extraData = data;
    store(more(Real, "dragonPetChristmas"), orNone("dragon_pet_christmas"));
    store(more(Real, "xmasTutorialNeedDisplay"), orNone("xmas2014_tutorial_need_display"));
    ifTrue("christmas_2014_special_reward", more(Record, "xmas2014SpecailReward"));
    events.claimNewYear2015Cloth |= data["new_year_2015_clothes"].toBool();
    // The count changes only together with the gifts themselves.
    if (ifTrue("once_gift", more(List, "onceGift")))
        events.onceGiftLeft = data["once_gift"].size();
}

} // namespace legacy
