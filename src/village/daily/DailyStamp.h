#pragma once

#include "app/Screen.h"

// The month's attendance card: a stamp for each day played, and up to six rewards to claim.
class DailyStamp : public Screen {
public:
    explicit DailyStamp(Main& main);

private:
    void loadData();
    void onDataLoaded(const Value& reply);
    void showDays(const Value& attended);
    void showTiers(const Value& claimed);
    void claimAttendance(int tier);
    void onClaimAttendance(int tier, const Value& reply);
    void closePanel();

    const Clip panel = clip["panel"];
    Value rewardsArray; // the tiers: {id, price in days, item}
    int loginCount = 0;
};
