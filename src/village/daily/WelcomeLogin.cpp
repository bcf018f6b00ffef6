/*
 * Shows a week of gifts and lets the player claim those whose day has been reached. getEventData
 * leads to rewardData and logins, and showDay draws one day from the two, after a load as well as
 * after a claim. Failures go through report, and only a failed load that comes with an explanation
 * closes the screen.
 */
#include "village/daily/WelcomeLogin.h"

#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

namespace {

constexpr int days = 7;

bool isExplained(const Value& reply)
{
    return isRefusal(reply) && reply["result"].toBool();
}

} // namespace

WelcomeLogin::WelcomeLogin(Main& main, Clip content) : Screen(main, std::move(content)), panelMC(clip["panelMC"])
{
    onClick(panelMC["closeBtn"], &WelcomeLogin::destroy);
    for (int index = 0; index < days; ++index) {
        const Clip day = panelMC.numbered("day_", index);
        day["dayTxt"].setText(QString("Day %1").arg(index + 1));
        onClick(day["claimBtn"], &WelcomeLogin::claimReward, index);
        // A day stays hidden until showDay has data for it, so a reply with five gifts leaves the
        // last two out of sight.
        day.hide();
    }
    reloadWith(&WelcomeLogin::getEventData);
    reloadDaily();
    getEventData();
}

void WelcomeLogin::getEventData()
{
    ask("WelcomeLogin.get", asPlayer(), &WelcomeLogin::eventDataResponse).otherwise(&WelcomeLogin::eventDataFailed);
}

void WelcomeLogin::eventDataResponse(const Value& reply)
{
    rewardData = reply["rewards"];
    logins = reply["logins"].toInt();
    for (int index = 0; index < std::min(days, rewardData.size()); ++index)
        showDay(index);
}

void WelcomeLogin::eventDataFailed(const Value& reply)
{
    report(reply);
    if (isExplained(reply))
        destroy();
}

void WelcomeLogin::showDay(int index)
{
    const Clip day = panelMC.numbered("day_", index);
    const QString reward = rewardData[index]["r"].toString();
    const int claims = rewardData[index]["c"].toInt();
    day.show();
    // With 4 logins, index 3 (day 4) has its button and index 4 its lock. The tick needs a count
    // of exactly 1.
    day["claimBtn"].setVisible(claims == 0 && index < logins);
    day["lock"].setVisible(claims == 0 && index >= logins);
    day["tick"].setVisible(claims == 1);
    setTagText(day["iconMc.rewardIcon.amountTxt"], countLabel(reward));
    icons.loadItemIcon(day["iconMc"], reward);
}

void WelcomeLogin::claimReward(int index)
{
    // The index counts from 0, so day 1 goes out as 0.
    change("WelcomeLogin.claim", asPlayer(index), grantRewards, &WelcomeLogin::onRewardClaimed, index)
        .otherwise(&WelcomeLogin::report);
}

void WelcomeLogin::onRewardClaimed(int index, const Value& reply)
{
    // Marked first, because showDay reads it: the tick replaces the button without another
    // request.
    rewardData[index].set("c", 1);
    showDay(index);
    showGranted(main, reply, reply["rewards"]);
}

// Here a refusal without words counts as an error.
void WelcomeLogin::report(const Value& reply)
{
    if (isExplained(reply))
        main.showMessage(reply["result"].toString());
    else
        main.getError(reply["error"].toString());
}
