#include "app/kit/ScreenPart.h"

ScreenPart::ScreenPart(Screen& screen)
    : screen(screen), main(screen.main), icons(screen.icons), eventHandler(main.runtime.sound)
{
    screen.screenParts.push_back(this);
}

ScreenPart::~ScreenPart()
{
    std::erase(screen.screenParts, this);
}

void ScreenPart::onClick(const Clip& button, Main::Action handler)
{
    eventHandler.addListener(button, Event::Click, [handler = std::move(handler)](Event&) { handler(); });
}

void ScreenPart::destroy()
{
    onDestroy();
    scope.clear();
    eventHandler.removeAllEventListeners();
}
