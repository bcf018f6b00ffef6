#include "app/kit/WindowHold.h"

WindowHold::WindowHold(Screen& screen, std::function<bool()> hold)
    : ScreenPart(screen), hold(std::move(hold)), staysOpenBelow(main.runtime.staysOpen)
{
    main.runtime.staysOpen = scope.guard([this] { return staysOpen(); }, false);
    scope.on(screen.clip, Event::Press, [this](Event&) { hasHeld = false; });
}

void WindowHold::letGo()
{
    hasHeld = true;
    main.runtime.closeWindow();
}

bool WindowHold::staysOpen()
{
    if (hasHeld)
        return staysOpenBelow();
    hasHeld = hold();
    return hasHeld || staysOpenBelow();
}

void WindowHold::onDestroy()
{
    main.runtime.staysOpen = staysOpenBelow;
}
