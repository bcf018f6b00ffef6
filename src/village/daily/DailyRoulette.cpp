#include "village/daily/DailyRoulette.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "net/AmfManager.h"

namespace {

constexpr int restingFrame = 11; // those before it are the prizes
constexpr int winnerFramed = 35;
constexpr int timeToWhirl = 800; // ms

// The reply carries the new totals, not the gains.
void grantPrize(const Value& reply)
{
    Character.account_tokens = reply["tokens"].toInt64();
    Character.character_gold = reply["gold"].toString();
    grantExperience(reply);
}

} // namespace

DailyRoulette::DailyRoulette(Main& main) : Screen(main, "DailyRoulette")
{
    failures = {.refusal = FailureStyle::Notice, .errorScreen = false, .unknown = "Unknown error"};
    rest();
    onClick(clip["panel.btn_close"], &DailyRoulette::destroy);
    onClick(spinButton, &DailyRoulette::spin);
    reloadWith(&DailyRoulette::getData);
    reloadDaily();
    getData();
}

void DailyRoulette::getData()
{
    ask("DailyRoulette.getData", asPlayer(), &DailyRoulette::onGetData).otherwise(&DailyRoulette::onDataFailed);
}

void DailyRoulette::onDataFailed(const Value& reply)
{
    if (isRefusal(reply))
        reportFailure(main, reply, failures);
    else
        main.getNotice(failures.unknown);
}

void DailyRoulette::rest()
{
    wheel.gotoAndStop(restingFrame);
    lanterns.gotoAndStop(1);
}

void DailyRoulette::onGetData(const Value& reply)
{
    const bool canSpin = reply["can_spin"].toInt() == 1;
    lanterns.gotoAndStop(reply["bonus"].toInt());
    spinButton.setVisible(canSpin);
    if (canSpin)
        enableButton(spinButton); // yesterday's spin has dimmed it
    else
        main.giveMessage("You can spin again tomorrow");
}

void DailyRoulette::spin()
{
    if (!isEnabled(spinButton))
        return;
    wheel.gotoAndPlay(1);
    disableButton(spinButton);
    after(timeToWhirl, &DailyRoulette::startAmf);
}

void DailyRoulette::startAmf()
{
    change("DailyRoulette.spin", asPlayer(), grantPrize, &DailyRoulette::spinRewards)
        .withoutOverlay()
        .inSuspense("reward_string")
        .otherwise(&DailyRoulette::onSpinFailed);
}

void DailyRoulette::spinRewards(const Value& reply)
{
    wheel.gotoAndStop(reply["reward"].toInt());
    wheel["last_frame"].gotoAndStop(winnerFramed);
    lanterns.gotoAndStop(reply["bonus"].toInt());
    tellPrize();
}

// A lost connection has the status of the daily limit, but the day's spin may still be open.
void DailyRoulette::onSpinFailed(const Value& reply)
{
    rest();
    if (AmfManager::isConnectionLost(reply)) {
        reportFailure(main, reply, failures);
        enableButton(spinButton);
    } else if (reply["status"].toInt() == 2) {
        main.giveMessage("You Can Spin Again Tomorrow!");
    } else {
        main.getNotice("Unknown Error");
    }
}
