#pragma once

#include "app/kit/ScreenPart.h"

// Winning a hunt that has been won before without fighting it again: the SKIP button, and the popup that asks how
// often.
class SkipBattle : public ScreenPart {
public:
    // What a skip of the chosen stage uses up besides itself: badges, tries.
    struct Fee {
        int enoughFor = 0;  // skips
        QString lacking;    // told when that is none
        QString each, left; // two lines of the popup
    };

    struct Setup {
        QString feature;      // to the skip service
        QString panel;        // which opens again after the rewards
        QString material;     // that the replies count, where hunts are paid in one
        Clip fightButton;     // above which the SKIP button stands
        double overhang = 40; // how much further right that ends, where it is drawn here
        double scale = 1;     // of the drawn button
        std::function<Fee()> fee;
        Main::Action loaded; // a good status has come
        Main::Action reload; // asks for the screen's own data, when a skip's reply was lost
    };

    SkipBattle(Screen& screen, Setup setup);

    void loadStatus();
    // The button shows if the server allows it for that stage.
    void offer(int stage);
    void withdraw();

    Value status() const { return skStatus; } // none until a good one has come
    Value stage() const;                      // the status' record of the offered one

private:
    void wire(const Clip& button, Main::Action handler);
    void onStatus(const Value& reply);
    void renderButton() const;
    qint64 skipsOwned() const;
    int most() const;
    void openPopup();
    void showCount(int count);
    void doSkip();
    void onSkipFailed(const Value& reply);

    const Setup setup;
    const bool isDrawn; // the movie has no such controls of its own
    const Clip skBtn, skPop, skBox;
    Value skStatus;
    std::optional<int> offered;
    int skCount = 1;
};
