#pragma once

#include "app/Screen.h"

// One spin of the prize wheel a day, and a lantern for each day in a row. The server says where the wheel stops.
class DailyRoulette : public Screen {
public:
    explicit DailyRoulette(Main& main);

private:
    void rest();
    void getData();
    void onGetData(const Value& reply);
    void onDataFailed(const Value& reply);
    void spin();
    void startAmf();
    void spinRewards(const Value& reply);
    void onSpinFailed(const Value& reply);

    const Clip wheel = clip["panel.roulette"];
    const Clip lanterns = clip["panel.consecutive"];
    const Clip spinButton = clip["panel.btn_spin"];
};
