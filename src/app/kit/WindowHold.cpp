#include "app/kit/WindowHold.h"

#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

WindowHold::WindowHold(Screen& screen, std::function<bool()> hold)
    : ScreenPart(screen), hold(std::move(hold)), staysOpenBelow(main.runtime.staysOpen)
{
    main.runtime.staysOpen = scope.guard([this] { return staysOpen(); }, false);
    scope.on(screen.clip, Event::Press, [this](Event&) { holdAgain(); });
}

void WindowHold::letGo()
{
    closesFrom = 0;
    main.runtime.closeWindow();
}

bool WindowHold::staysOpen()
{
    const qint64 now = Clock::instance().now();
    if (closesFrom)
        return now < *closesFrom || staysOpenBelow();
    if (!hold())
        return staysOpenBelow();
    closesFrom = now + Stage::unhurried;
    return true;
}

void WindowHold::onDestroy()
{
    main.runtime.staysOpen = staysOpenBelow;
}
