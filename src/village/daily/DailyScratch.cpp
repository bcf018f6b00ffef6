/*
 * Covers three cards and lets the player scratch one for each free ticket. getData brings the
 * ticket count, checkScratch makes the cards clickable or dead by it, and a click goes through
 * scratch to onGetReward, whose card animation opens the popup at its reveal frame. Closing the
 * popup leads back to checkScratch for the next round. In between obtainedReward is filled, which
 * keeps a reload from covering the cards.
 */
#include "village/daily/DailyScratch.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/RewardSlot.h"
#include "net/AmfManager.h"

namespace {

constexpr int cards = 3;
constexpr int frameOfReveal = 24;

void grantScratched(const Value& reply)
{
    Character.addRewards(reply["reward"]);
}

} // namespace

DailyScratch::DailyScratch(Main& main)
    : Screen(main, "DailyScratch"), popupRewardMC(clip["popupRewardMC"]), rewardMc(clip["rewardMc"])
{
    onClick(clip["btn_close"], &DailyScratch::destroy);
    onClick(clip["btn_reward"], &DailyScratch::showPrizeList);
    onClick(popupRewardMC["btn_confirm"], &DailyScratch::closePopupReward);
    onClick(rewardMc["btn_close"], [this] { rewardMc.hide(); });
    for (int index = 0; index < cards; ++index)
        atFrame(clip.numbered("scratch_", index), frameOfReveal, &DailyScratch::showPopupReward);
    popupRewardMC.hide();
    rewardMc.hide();

    const Value prizes = GameData.get("scratch");
    rewardData = Character.fillRewards(prizes["rewards"].toStringList());
    clip["btn_reward"].setVisible(!rewardData.isEmpty());
    if (!prizes["grand_prize"].isEmpty())
        icons.loadItemIcon(clip["iconMC"], prizes["grand_prize"][0].toString());
    reloadWith(&DailyScratch::getData);
    reloadDaily();
    getData();
}

void DailyScratch::getData()
{
    ask("DailyScratch.getData", asPlayer(), &DailyScratch::onGetData);
}

// A reload can arrive while a prize is being revealed. The ticket count is taken over even then,
// but the cards wait for closePopupReward, since checkScratch would cover the selected one again.
void DailyScratch::onGetData(const Value& reply)
{
    clip["loginView"].gotoAndStop(reply["consecutive"].toInt());
    ticket = reply["ticket"].toInt();
    if (obtainedReward.isEmpty())
        checkScratch();
}

void DailyScratch::checkScratch()
{
    // The clip gets left_1 to left_9 only, while the text has the true number: 12 tickets give
    // left_9 and "12", none give left_1 and "0".
    clip["ticketMc"].gotoAndStop(QString("left_%1").arg(std::clamp(ticket, 1, 9)));
    clip["ticketMc.remainScratch_Txt"].setText(QString("You have %1 FREE SCRATCH now").arg(ticket));
    enableScratch(ticket > 0);
    if (ticket <= 0)
        main.showMessage("You can scratch again tomorrow");
}

// Either way, the cards are covered again.
void DailyScratch::enableScratch(bool enabled)
{
    for (int index = 0; index < cards; ++index) {
        const Clip card = clip.numbered("scratch_", index);
        card.gotoAndStop("idle");
        if (enabled)
            onClick(card, &DailyScratch::scratch, index);
        else
            offClick(card);
    }
}

void DailyScratch::scratch(int index)
{
    // The clicks go before the request does, so no second card can be scratched while the answer
    // is on its way.
    enableScratch(false);
    selectedScratch = clip.numbered("scratch_", index);
    change("DailyScratch.scratch", asPlayer(), grantScratched, &DailyScratch::onGetReward)
        .withoutOverlay()
        .inSuspense("reward")
        .otherwise(&DailyScratch::onScratchFailed);
}

void DailyScratch::onGetReward(const Value& reply)
{
    // Lowered here, as the reply is read only for its reward. checkScratch uses the new count once
    // the popup is closed.
    --ticket;
    obtainedReward = reply["reward"].toString();
    selectedScratch.gotoAndPlay("select");
    showReward(icons, selectedScratch["iconMC"], obtainedReward);
}

// When the server has given a reason, there is no use in trying again.
void DailyScratch::onScratchFailed(const Value& reply)
{
    reportFailure(main, reply);
    enableScratch(AmfManager::isConnectionLost(reply) || (isRefusal(reply) && !reply["result"].toBool()));
}

void DailyScratch::showPopupReward()
{
    selectedScratch.stop();
    showReward(icons, popupRewardMC["iconMC"], obtainedReward);
    popupRewardMC.show();
    // Ends the suspense that scratch began, now that the popup shows the reward.
    endSuspense();
}

void DailyScratch::closePopupReward()
{
    popupRewardMC.hide();
    obtainedReward.clear();
    checkScratch();
}

void DailyScratch::showPrizeList()
{
    for (const auto& [slot, prize] : layOutSlots(rewardMc, "iconMC", rewardData))
        showReward(icons, slot, prize);
}
