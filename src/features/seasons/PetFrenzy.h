#pragma once

#include "app/Screen.h"

// The slime game of the winter festival: a minute of tapping. The festival's menu starts it with a code from
// the server, which takes no finish until its own clock has moved on by the minute.
//
//     showScreen<PetFrenzy>(main.loader, main, PetFrenzy::Menu{.code = …, .setEnergy = …, .showThisPanel = …});
class PetFrenzy : public Screen {
public:
    // What the game needs of the menu beneath it, which guards both with its Scope.
    struct Menu {
        QString code;
        std::function<void(int energy)> setEnergy;
        Main::Action showThisPanel;
    };

    PetFrenzy(Main& main, Menu menu);

    static QString getRank(int score);

private:
    static constexpr int maxScore = 120; // fills the bar

    void updateTimer();
    void showTime() const;
    void scheduleNextLife();
    void life();
    void handleSlimeAnimation(const Clip& slime, int slot);
    void sortLayers() const;
    void hit(const Clip& slime);
    void death(int slot);
    void showScore() const;
    void isWin();
    void onWinResult(const Value& reply);
    void closePanel();

    const Menu menu;
    const Clip panelMC = clip["panelMC"];
    const Clip field = panelMC["field"];
    const Clip winPopupMC = panelMC["winPopupMC"];
    std::array<Clip, 16> foes;
    int score = 0;
    int remainingTime = 60;
    bool win = false, isLastTry = false;
};
