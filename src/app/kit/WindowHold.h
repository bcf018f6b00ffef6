#pragma once

#include "app/kit/ScreenPart.h"

// Keeps the window from closing while its screen has something to lose. Whoever closes it once more, without hurry and
// having touched nothing since, means it.
class WindowHold : public ScreenPart {
public:
    // `hold` runs when the player closes the window, and answers whether that has to wait.
    WindowHold(Screen& screen, std::function<bool()> hold);

    void letGo();                            // closes it after all
    void holdAgain() { closesFrom.reset(); } // what it had to wait for has failed

private:
    bool staysOpen();
    void onDestroy() override;

    const std::function<bool()> hold;
    const std::function<bool()> staysOpenBelow; // as for the wardrobe below its skills
    std::optional<qint64> closesFrom;           // once it has held; the second click of a double one comes sooner
};
