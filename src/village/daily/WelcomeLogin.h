#pragma once

#include "app/Screen.h"

// A newcomer's seven gifts: the gift of day N can be claimed, once, after logging in on N days.
class WelcomeLogin : public Screen {
public:
    WelcomeLogin(Main& main, Clip content);

private:
    void getEventData();
    void eventDataResponse(const Value& reply);
    void eventDataFailed(const Value& reply);
    void showDay(int index);
    void claimReward(int index);
    void onRewardClaimed(int index, const Value& reply);
    void report(const Value& reply);

    Clip panelMC;
    Value rewardData;
    int logins = 0;
};
