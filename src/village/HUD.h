#pragma once

#include "app/Screen.h"
#include "village/CharacterFrame.h"

// What lies over the village: the player's state, which every screen refreshes, and the buttons to most features.
class HUD : public Screen, public HudDisplay {
public:
    explicit HUD(Main& main);

    void setBasicData() override;
    void loadFrame() override;
    void checkNotification() override;

private:
    void onDestroy() override;
    void stepBack() const;
    void showOffers();
    void showWhatIsOpen();
    void placeRightColumn();
    void lookForLetters();
    void lookForNewDay();
    void resyncGold();

    CharacterFrame frame{clip["frame"], main.create("CharHead")};
    bool awaitsGold = false;
};
