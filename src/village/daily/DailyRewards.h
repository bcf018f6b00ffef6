#pragma once

#include "app/Screen.h"
#include "app/kit/Countdown.h"

// A premium account's gifts of the day: tokens, experience at once or doubled for a while, and a scroll of wisdom.
class DailyRewards : public Screen {
public:
    explicit DailyRewards(Main& main);

private:
    void hideOffers();
    void callUpdate();
    PendingCall getInfo();
    void onGetData(const Value& reply);
    void showTimeLeft(const Value& seconds);

    void claim(const QString& method, Main::OnReply apply, void (DailyRewards::*show)(const Value&));
    void onClaimedTokens(const Value& reply);
    void onClaimedXP(const Value& reply);
    void onClaimedDoubleXP(const Value& reply);
    void onClaimedScroll(const Value& reply);
    void openExperienceGift();
    bool claimedMaxLevelSs(const Value& reply);

    Countdown countdown{scope};
};
