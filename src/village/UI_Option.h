#pragma once

#include "app/Screen.h"

// The options: picture, sound and animations, and the ways out to another character or the log-in screen.
// A change takes effect at once and is saved when the screen closes.
class UI_Option : public Screen {
public:
    explicit UI_Option(Main& main);

    // A battle that opens the options says so: it goes on when they close.
    void setOnBattle() { inBattle = true; }

    const Clip panel;

private:
    void onDestroy() override;

    void setUpPicture();
    void chooseQuality(int quality);
    void chooseFrameRate(int rate);

    void setUpSwitches();
    void addSwitch(const QString& name, bool isOn, std::function<void(bool)> apply);
    void enableMusic(bool enabled);

    void setUpVolume();
    void setVolume(double volume);
    void stepVolume(double step);
    void toggleSound();

    void openAutoOrder();

    void setUpWaysOut();
    QString whatIsLost() const;
    void downloadAssets();
    void deleteData();
    void changeCharacter();
    void logout();

    const Clip knob;
    int frameRate; // as chosen: a battle may run the clock faster
    bool inBattle = false;
    std::weak_ptr<Screen> autoOrder;
};
