#pragma once

#include "app/Screen.h"

// The wheel of grade S. The server draws the prize; a light runs round the six places and comes to rest on it.
class SpinMission : public Screen {
public:
    SpinMission(Main& main, Clip content);

    // The waits between the light's steps, in milliseconds: ten laps or more, ever slower, the last on that place.
    static QList<int> getTimeArray(int position);

private:
    void onGetData(const Value& reply);
    void showChance();
    void getReward();
    void startSpin(const Value& reply);
    void timeUp();
    void showPrize();

    const Clip panelMC, panel;
    QStringList rewardsArray;
    int spinsLeft = 0, mostSpins = 0;
    bool isSpinning = false; // from the request until the prize is shown
    QList<int> timeArray;
    int loopPosition = -1; // the place that is lit next
};
