#pragma once

#include "app/kit/WindowHold.h"

// For a screen that tells the server what was changed on it only as it closes. So every way out leads past the server:
// whoever closes the window has the screen closed first.
class ClosingSave : public ScreenPart {
public:
    // `unsaved` is what would be lost: "your gear". `close` is what the screen's X does. It ends in `finish` or, after
    // each failure, in `offerToLeave`; `leave` closes the screen all the same.
    ClosingSave(Screen& screen, QString unsaved, Main::Action close, Main::Action leave);

    void closeAndThen(Main::Action next); // which falls away if the screen stays
    void finish();                        // it has been saved
    // The first failure is only told; from the second on, the player is asked whether to leave without saving. Answers
    // whether they have been.
    bool offerToLeave(const QString& reason = "The server still can't be reached.");

private:
    const QString unsaved;
    const Main::Action close, leave;
    Main::Action next;
    bool hasFailed = false;
    WindowHold window{screen, [this] {
                          closeAndThen([&main = main] { main.runtime.closeWindow(); });
                          return true;
                      }};
};
