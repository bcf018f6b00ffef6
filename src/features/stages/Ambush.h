#pragma once

#include "app/Screen.h"

#include <array>

// A run along a road, which ambushes interrupt: some by chance, some because too few have come so far.
// It takes their numbers from `main.exam.ambushBattleData`, and keeps `current_engagement` there.
class Ambush : public Screen {
public:
    Ambush(Main& main, Clip content);

    void resume();

private:
    void onDestroy() override { characterMC->destroy(); }

    void pause();
    void running();
    bool isAmbushed();
    void moveMarker(double x);
    void onAmbushFinish();
    void onGoal();

    const Clip panelMC;
    const Clip closeup; // the player's head on the bar
    const std::shared_ptr<Screen> characterMC;
    double covered = 0;
    Running run;

    std::array<double, 100> randomNumberArr{};
    size_t randomNumberFlag = 0;
    double enemyHitChance;
    int engagedNum;
    const int minEngageNum, maxEngageNum;
};
