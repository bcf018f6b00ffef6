#pragma once

#include "features/minigames/MiniGameStage.h"
#include "legacy/Main.h"

// Four mats in a tent. Over each patient stands a row of remedies, to be given from the left; who waits too long
// faints. Three stages, each with so many to put back on their feet in its time.
class HealingGame : public MiniGameStage {
public:
    static constexpr int stages = 3, levels = 3, beds = 4;

    struct Rules {
        std::array<int, stages> stageTargetScore;                       // patients
        std::array<int, stages> stageTime;                              // seconds
        std::array<std::array<int, levels>, stages> SEQUENCE_ALL_ARRAY; // remedies, by a patient's level; 5 at most
    };

    HealingGame(Main& main, Clip content, Script script, const Rules* rules);

private:
    enum class Status { None, Waiting, Treated, Dead, Healed };
    struct Bed {
        Clip npc;
        int lv = 1;
        Status status = Status::None;
        int counter = 0; // ticks to its next change
        std::vector<int> row;
        size_t step = 0; // of the row, how many have been given
    };

    void startGame() override;
    void onInst(int page);

    void onReady();
    void nextStage();
    void readyGame();
    void readyAniEnd();
    void countAniEnd();

    void MainTimeCounter();
    void tickBed(int slot);
    void showTime();
    void updateScoring() const;

    void placeNewcomer(int slot);
    void npcStand(int slot);
    void npcResetAllStep(const Bed& bed) const;
    void npcAddStep(int slot, int remedy);
    void gotoRecover(Bed& bed);
    void gotoRecovered(Bed& bed);
    void gotoDie(Bed& bed);
    void gotoStand(Bed& bed);
    void gotoEndAniFinish(int slot);
    void showAmount(const Bed& bed, const QString& amount, QColor color) const;

    bool isPassed() const { return scoreNow >= at(rules.stageTargetScore); }
    bool isWon() const override { return currentStage == stages && isPassed(); }
    void endStage();
    void onWin();
    void onLose();

    bool canBuyTime() const override;
    void onTimeBought() override;
    void healAllNPC();

    int at(const std::array<int, stages>& numbers) const { return numbers[size_t(currentStage - 1)]; }
    QString stageName(int stage) const { return QString("Stage %1/%2").arg(stage).arg(stages); }

    const Rules& rules;
    const Clip panel;
    int currentStage = 1, scoreNow = 0, timeNow = 0;
    std::array<Bed, beds> patients;
    std::vector<int> bornNpcSeq; // the mats that are still to be filled
    int bornNpcCounter = 0;
    Running gameTimer;
    legacy::Handler start, next, quit;
};
