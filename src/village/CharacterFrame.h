#pragma once

#include "app/figures/OutfitManager.h"

// The HUD's corner with the character's head, name, level, pools and experience.
class CharacterFrame {
public:
    CharacterFrame(Clip frame, const Clip& bareHead);

    void refresh();

private:
    void dressHead();

    const Clip frame, head;
    LoadQueue pieces; // its own, since other screens empty the shared one
    OutfitManager outfit;
    QStringList shownLooks;
};
