#pragma once

#include "app/Screen.h"

// Three scratch cards: each free ticket scratches one, and the server says what lies under it.
class DailyScratch : public Screen {
public:
    explicit DailyScratch(Main& main);

private:
    void getData();
    void onGetData(const Value& reply);
    void checkScratch();
    void enableScratch(bool enabled);
    void scratch(int index);
    void onGetReward(const Value& reply);
    void onScratchFailed(const Value& reply);
    void showPopupReward();
    void closePopupReward();
    void showPrizeList();

    Clip popupRewardMC;
    Clip rewardMc;
    QStringList rewardData;
    int ticket = 0;
    Clip selectedScratch;
    QString obtainedReward; // until it has been seen
};
