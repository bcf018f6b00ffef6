#pragma once

#include "Combat/finish/Finish.h"
#include "app/Screen.h"

#include <array>

// A run along a road, which ambushes interrupt: some by chance, some because too few have come so far.
class Ambush : public Screen {
public:
    struct Plan {
        player::BattleKind kind;               // of each ambush, and of the run, which is reported once
        QStringList random_enemy, final_enemy; // the last ambush that there can be has enemies of its own, if any
        int min_engagement = 3, max_engagement = 5;
        QStringList roads; // the ambushes' backgrounds
        int fewestEnemies = 3;
    };

    Ambush(Main& main, Clip content, Plan plan);

private:
    void onDestroy() override { characterMC->destroy(); }

    void resume();
    void pause();
    void running();
    bool isAmbushed();
    void moveMarker(double x);
    void onAmbushFinish();
    void onBattleWon(const BattleOutcome& battle);
    void onGoal();

    const Plan plan;
    const Clip panelMC;
    const Clip closeup; // the player's head on the bar
    const std::shared_ptr<Screen> characterMC;
    double covered = 0;
    Running run;

    std::array<double, 100> randomNumberArr{};
    size_t randomNumberFlag = 0;
    double enemyHitChance;
    int engagedNum = 0;
    BattleOutcome last;
};

void loadAmbushBattle(Main& main, Ambush::Plan plan);
