#pragma once

#include "app/Screen.h"

// The hub: a drawn village whose buildings open the game's features. The HUD lies over it.
class Village : public Screen {
public:
    explicit Village(Main& main);

    // Daily gifts of two festivals, for a village that is decorated for them. Today's has nothing to tap for either.
    void easterEggDaily();
    void ramadhanDaily();

private:
    void showSigns() const;
    void stir();

    const std::array<Clip, 2> life{clip["lifeBehind"], clip["lifeInFront"]};
    Main::Hold signs;
    bool ramadhanAnswered = false;
};
