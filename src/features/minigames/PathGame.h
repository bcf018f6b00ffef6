// The front-line run. The player's own figure runs by itself, and obstacles come up. Each lets it pass after exactly
// its number of taps, given while the prompt is open; a miss costs seconds, and they must last to the post office.
//
// The run's clock ticks every 40 ms, and all that counts goes by its ticks. What is drawn may lie between two of them.
#pragma once

#include "app/figures/OutfitManager.h"
#include "features/minigames/MiniGameStage.h"

class PathGame : public MiniGameStage {
public:
    enum Obstacle {
        OBJECT_TREASURY,
        OBJECT_HOLD,
        OBJECT_ENEMY,
        OBJECT_LIGHT,
        OBJECT_TRAP,
        OBJECT_LIGHT2, // looks like the other one, and is passed in another way
        OBJECT_ENDING
    };
    struct Point {
        int tick; // of running, five a second
        Obstacle type;
    };
    struct Stage {
        QString title;
        int timePass; // seconds
        std::vector<Point> path;
    };
    struct Plan {
        Script script;
        std::array<int, OBJECT_ENDING> hits; // the taps that each obstacle wants
        std::array<Stage, 3> stages;
    };
    static const Plan Mission_202, Mission_249;

    PathGame(Main& main, Clip content, const Plan* plan);

private:
    void startGame() override;
    bool canBuyTime() const override { return isSelling && timeLeft() > 0; }
    void onTimeBought() override;

    void showBriefing(const Clip& sheet, const QString& requirement, void (PathGame::*onwards)());
    void prepareStage();
    void onOpening();
    void onReady();
    void onExam();
    void gotoNextGame();
    void gotoHelp();
    void closehelp();
    void onPause();
    void onUnpause();

    // A tick, in this order.
    void refreshGameTimer();
    void updateCharAni();
    void updateMouseAni();
    void refreshGameLogic();
    void meetObstacle();
    void nextPathPoint();

    void MouseClick();
    void updateHitNum() const;
    void settleObstacle(bool isPassed);
    void playRunner(const QString& label);
    void pathEnd();
    void endRun(const QString& label, void (PathGame::*then)());
    void charWinAniEnd();
    void charLoseAniEnd();

    int Path_Counter() const; // five a second, as the path counts
    int timeLeft() const;
    void showTimeLeft() const;
    void drawRun() const;

    const Stage& stage() const { return plan.stages[gameStage - 1]; }

    const Plan& plan;
    const Clip bgMC, panelMC, instructionMC, mouseMC;
    const Clip charMC;
    OutfitManager outfit;

    int gameStage = 1;
    int timeRequest = 0, penaltyTime = 0; // seconds
    bool isSelling = false;

    bool isUnderWay = false;
    Running ticking, drawing;
    qint64 lastTick = 0;
    bool runningFlag = false; // not from a stumble until the figure is on its feet again
    int covered = 0;          // ticks of running
    size_t curPathPnt = 0;
    std::optional<int> arrival; // in ticks of running, once the end is in sight

    QString act; // what the figure does, and for how many ticks it has
    int actTicks = 0;
    int haltsAt = 0; // of a stumble

    std::optional<Obstacle> obstacle; // on the way, and its age in ticks
    int obstacleFrame = 0;
    enum class Jump { Nothing, Wait, Fail } jumpResult = Jump::Nothing;
    int needHitNum = 0;
    int promptFrame = 1; // at rest
};
