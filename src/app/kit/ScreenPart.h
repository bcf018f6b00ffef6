#pragma once

#include "app/Screen.h"

// A piece of the kit that a screen keeps as a member: a list, a row of tabs, a preview. It brings life to some of the
// screen's art, and falls silent when the screen closes.
class ScreenPart {
public:
    ScreenPart(const ScreenPart&) = delete;

protected:
    explicit ScreenPart(Screen& screen);
    virtual ~ScreenPart();

    // What else must end with the screen.
    virtual void onDestroy() {}

    // Art may lack the button.
    void onClick(const Clip& button, Main::Action handler);

    Screen& screen;
    Main& main;
    Kestrova& icons; // the screen's
    Scope scope;
    EventHandler eventHandler;

private:
    friend Screen;
    void destroy();
};
