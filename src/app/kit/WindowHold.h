#pragma once

#include "app/kit/ScreenPart.h"

// Keeps the window from closing while its screen has something to lose. Whoever closes it once more, and has touched
// nothing since, means it.
class WindowHold : public ScreenPart {
public:
    // `hold` runs when the player closes the window, and answers whether that has to wait.
    WindowHold(Screen& screen, std::function<bool()> hold);

    void letGo(); // closes it after all

private:
    bool staysOpen();
    void onDestroy() override;

    const std::function<bool()> hold;
    const std::function<bool()> staysOpenBelow; // as for the wardrobe below its skills
    bool hasHeld = false;
};
