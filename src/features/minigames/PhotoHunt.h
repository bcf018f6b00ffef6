#pragma once

#include "features/minigames/MiniGameStage.h"

// Weapons lie about on a smith's bench, and the player finds those that are missing from her tool roll. Seven stages,
// each with fresh lives and a fresh clock.
class PhotoHunt : public MiniGameStage {
public:
    static constexpr int totalMission = 7;

    struct Rules {                                    // a number for each stage
        std::array<int, totalMission> ranomWeaponArr; // pictures on the bench, of 40
        std::array<int, totalMission> totalGuestWpn;  // of them missing from the roll, which has 7 pockets
        std::array<int, totalMission> timerArr;       // seconds
    };

    PhotoHunt(Main& main, Clip content, Script script, const Rules* rules);

private:
    void startGame() override;
    void showHead();
    void showRules(const Clip& sheet) const;
    void onShow2();
    void lookAround(QPointF stagePoint);
    void carryLight(QPointF stagePoint);
    void clearMission();
    void mission1();
    void showTargets();
    void onShow3();

    void countDown();
    void timeEndMission();
    void showTime() const;

    void addWpnEvent();
    void removeWpnEvent();
    Clip pictureAt(QPointF stagePoint) const;
    void overWpn(const Clip& picture);
    void outWpn();
    void clickWpn(const Clip& picture);
    void markPicture(const Clip& picture, const QString& look, const QString& mark, int frames, Main::Action then);
    void returnToIcon(const Clip& picture, const Clip& icon);
    void removeWpn(const Clip& picture);
    void loseLife();
    bool isAllFound() const { return std::ranges::all_of(wpnHighlight, std::identity()); }
    bool isWon() const override { return noOfMission == totalMission && isAllFound(); }

    void endStage();
    void showClearMission();
    void winMission();
    void failMission();
    void showBanner(const QString& state, int frames, void (PhotoHunt::*next)());

    void turFun();
    void buyTime();
    bool canBuyTime() const override { return countdown.isActive() && !isAllFound(); }
    void onTimeBought() override;

    int at(const std::array<int, totalMission>& numbers) const { return numbers[size_t(noOfMission - 1)]; }

    const Rules& rules;
    const Clip panel, container;
    int noOfMission = 1, heart = 0, timeLeft = 0;
    std::vector<int> wpn;            // the pictures on the bench; the first are the targets
    std::vector<bool> wpnHighlight;  // of each target, whether it is found
    std::vector<Running> onTheirWay; // the pictures' moves
    bool takesClicks = false;
    Clip highlighted;
    QPointF pressedAt;
    Running countdown;
};
