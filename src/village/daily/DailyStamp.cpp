/*
 * Fills the stamps and the reward tiers from one server reply. loadData leads to onDataLoaded,
 * which has to store rewardsArray and loginCount before it calls showTiers, as each tier is judged
 * by both. A claim goes through onClaimAttendance and redraws the tiers alone, from the same two
 * fields.
 */
#include "village/daily/DailyStamp.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/RewardSlot.h"

constexpr int dayCount = 31;
constexpr int tierCount = 6;

// The card unfolds empty, asks for its data on the way, and can be closed once it rests.
DailyStamp::DailyStamp(Main& main) : Screen(main, "DailyStamp")
{
    failures = {.errorScreen = false, .unknown = "Unknown error"};
    showDays({});
    for (int tier = 0; tier < tierCount; ++tier)
        onClick(panel.numbered("btn_claim_", tier), &DailyStamp::claimAttendance, tier);
    showTiers({});
    reloadWith(&DailyStamp::loadData);
    reloadDaily();

    atFrame(7, &DailyStamp::loadData);
    atFrame(13, [this] {
        clip.stop();
        onClick(panel["btnClose"], &DailyStamp::closePanel);
    });
    atFrame(28, &DailyStamp::destroy);
}

void DailyStamp::loadData()
{
    ask("DailyReward.getAttendances", asPlayer(), &DailyStamp::onDataLoaded);
}

void DailyStamp::onDataLoaded(const Value& reply)
{
    rewardsArray = reply["items"];
    loginCount = reply["count"].toInt();
    showDays(reply["attendances"]);
    // A longer list is cut to six places, and a shorter one leaves the remaining places for
    // showTiers to hide.
    for (int tier = 0; tier < std::min(rewardsArray.size(), tierCount); ++tier) {
        panel.numbered("DAY0", tier + 1).setText(rewardsArray[tier]["price"].toString());
        showReward(icons, panel.numbered("iconMc", tier), rewardsArray[tier]["item"].toString());
    }
    showTiers(reply["rewards"]);
}

void DailyStamp::showDays(const Value& attended)
{
    // All 31 are hidden first, so no stamp from an earlier reply lingers.
    for (int day = 1; day <= dayCount; ++day)
        panel.numbered("s", day).hide();
    for (const Value& day : attended)
        panel.find("s" + day.toString()).show();
}

// A tier has a tick once it is claimed, and before that a button if enough days have been played.
void DailyStamp::showTiers(const Value& claimed)
{
    for (int tier = 0; tier < tierCount; ++tier) {
        const bool exists = tier < rewardsArray.size();
        const bool isClaimed = claimed[tier].toInt() == 1;
        // With 15 days played, a tier at 12 is reached and one at 20 is not. What is read for a
        // tier past the end of the list has no effect, as exists hides its clips.
        const bool isReached = loginCount >= rewardsArray[tier]["price"].toInt();
        panel.numbered("iconMc", tier).setVisible(exists);
        panel.numbered("tick_", tier).setVisible(exists && isClaimed);
        panel.numbered("btn_claim_", tier).setVisible(exists && isReached && !isClaimed);
    }
}

void DailyStamp::claimAttendance(int tier)
{
    change("DailyReward.claimAttendanceReward", asPlayer(rewardsArray[tier]["id"]), grantReward,
           &DailyStamp::onClaimAttendance, tier);
}

void DailyStamp::onClaimAttendance(int tier, const Value& reply)
{
    // The claimed tier counts as claimed whatever the reply says of it. The mark goes into a copy,
    // as the reply itself is still passed to showGranted.
    showTiers(reply["rewards"].copy().setAt(tier, 1));
    showGranted(main, reply, reply["reward"]);
}

void DailyStamp::closePanel()
{
    eventHandler.removeAllEventListeners();
    clip.gotoAndPlay("exit");
}
