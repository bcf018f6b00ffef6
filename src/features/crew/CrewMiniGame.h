#pragma once

#include "features/groups/GroupScreen.h"

// Stepping stones: some light up one after another, and the player taps them in that order against the clock. Three
// stages, with three hearts for all of them.
class CrewMiniGame : public GroupScreen {
public:
    CrewMiniGame(Main& main, Clip content, Main::Action closed);

private:
    enum Package { Time = 1, Heart = 2 };

    void wireStage(int number);
    void showTutorial();
    void showVerdict(const Clip& popup, const QStringList& texts, void (CrewMiniGame::*goOn)());
    void updatePanel();

    void start();
    void nextStage();
    void showSequence();
    void onCellShown();
    void tap(int index);
    void onCellCleared();
    void finish(bool isWon);
    void onFinished(const Value& reply);

    void runCountdown();
    void buy(Package package);
    void onBought();
    void goOn();
    void onDestroy() override;

    Clip grid(int number) const { return clip.numbered("grid", number); }
    Clip cell(int index) const { return grid(stage).numbered("cell_", index); }

    const Main::Action closed;
    Value play; // `c` and `t` of the start's answer
    bool takesTaps = false, isLastTry = false;
    std::optional<bool> outcome; // whether it was won
    int stage = 0, hearts, secondsLeft = 0;
    QList<int> sequence;
    int shown = 0, tapped = 0, cleared = 0; // of the sequence
    Running countdown;
    Package bought = Time;        // or asked for, last
    qint64 tokensOnceBought = -1; // -1 when it has been handed over
};
