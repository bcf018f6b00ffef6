#include "legacy/client/shell/State.h"

namespace legacy {

namespace {

Value fields(const char* names, const Value& start)
{
    Value all = Value::record();
    for (const QString& name : QString(names).split(' '))
        all.set(name, start.copy());
    return all;
}

} // namespace

Value EventState::startOfMore()
{
    Value more = Value::record();
    const auto add = [&](const Value& some) {
        for (const auto& [name, start] : some.fields())
            more.set(name, start);
    };

    // ---- What comes with the character's data
    add(fields("adsArr petData isPopupType popup_SendGiftList ingamepopupLayoutArr dailyDragonHuntObject "
               "xmas2014SpecailReward onceGift",
               nullptr));
    add(fields("friend_accepted_reward newsArr dailyLoginData claimTokenStatus requestData popupText "
               "ingamePopupBigNewsArr dailyRouletteMultiplyArr",
               Value::list()));
    add(fields("datetime charCreateDate", ""));
    add(fields("clanSeason crewSeason", "00"));
    add(fields("canClaimGiftBag GetHuntingPassport isGraphic pvpinvite premium_daily_token premium_claim_skill_set "
               "premium_claim_level showExpiryTutorial buyPet",
               false));
    add(fields("newsfeed_material_posted newsfeed_easter_2014_posted ShowPopup", true));
    add(fields("popup_SendGift_Remain_Time friendship_kunai friend_accepted sennin_notice senninExamCountdownStart "
               "paymentpackage_remain_1 paymentpackage_remain_2 claimRemain ClanStatus adPageMax charClanID "
               "easterCombineBoostTime canEasterCombineBoostTime easterCombineBoostStartTimeLeft "
               "easterCombineBoostEndTimeLeft currentMusicIndex readRewardList needAnni5thTutorial dragonPetChristmas "
               "xmasTutorialNeedDisplay",
               0));
    add(fields("senjutsuSystem newsId senninDayLeft", -1));
    more.set("currentLoginDay", 1);
    return more;
}

} // namespace legacy
