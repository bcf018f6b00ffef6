// The target shooting. In ten places of a yard painted boards pop up, wave by wave. A face that isn't shot in time
// takes a heart, and so does a bomb that is; a heart gives one back. Who has one left after 32 seconds has cleared the
// stage.
#pragma once

#include "features/minigames/MiniGameStage.h"

class ShootingGame : public MiniGameStage {
public:
    struct Wave {
        int tick;   // tenths of a second
        int count;  // `oneHeart`, or how many boards
        int chance; // that one is a face, in per cent, rounded up to the next ten
    };
    static constexpr int oneHeart = 100;

    struct Stage {
        QString title;
        const std::vector<Wave>* path;
    };
    struct Plan {
        Script script;
        std::array<Stage, 3> stages;
        int stay; // how long a board stands still, in tenths of a second
    };
    static const Plan Mission_204, Mission_247;

    ShootingGame(Main& main, Clip content, const Plan* plan);

private:
    enum Kind { Enemy, Trap, Heart };
    struct Slot {
        Clip clip;
        bool isWaiting = false;   // to be shot
        std::optional<int> stood; // how long, while it counts
        Running stay;

        Clip dummy() const { return clip["objectMC"]; }
        bool isIdle() const { return clip.currentLabel() == "idle"; }
    };

    void startGame() override;
    bool canBuyTime() const override;
    void onPaying() override { stopAllEnemy(); }
    void onTimeBought() override { clip["bombMC"].gotoAndPlay("show"); }
    void onNothingBought() override { runAllEnemy(); }

    void showPages(const Clip& pages, void (ShootingGame::*onwards)());
    void turnPage(const Clip& pages, int by);
    void gotoHelp();
    void closehelp();

    void onReady();
    void onCount();
    void onExam();
    void onUnpause();
    void refreshGameTimer();
    void runTimerFinish();
    void checkWinLose();
    void gotoNextGame();
    void gotoLose();

    void fire(const Wave& wave);
    void raise(Slot& slot, Kind kind);
    void letStand(Slot& slot);
    void onHit(Slot& slot, Kind kind);
    void onMissed(Slot& slot, Kind kind);
    void resetEnemyAfter(Slot& slot, const QString& effect);
    void stopAllEnemy();
    void runAllEnemy();
    void allEnemyClean();

    Slot* targetAt(QPointF stagePoint);
    void handleHitTest(QPointF stagePoint);
    void replaceCursor(QPointF stagePoint);
    void putDownSight();

    void loseHeart();
    void gainHeart();
    void showTime() const;

    QString stageName() const { return QString("Stage %1/3").arg(gameStage); }
    const Stage& stage() const { return plan.stages[size_t(gameStage - 1)]; }

    const Plan& plan;
    const Clip fieldMC, panelMC, helpMC, cursorMC;
    std::vector<Slot> slots;

    int gameStage = 1;
    int numCurrentHeart = 0;
    size_t curPathPnt = 0;
    int Timer_Tick = 0;
    bool isShooting = false; // to the end, and for a moment beyond the last heart
    Running gameTimer;
    std::shared_ptr<void> sight; // in place of the window's pointer
};
