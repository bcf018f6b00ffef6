#pragma once

#include "platform/time/Scope.h"

class Sound;

// One owner's listeners, under two rules of the whole game: an element has one listener of a type, the first that was
// added, and a click is heard before it is handled.
class EventHandler {
public:
    explicit EventHandler(Sound& sound) : sound(sound) {}

    void addListener(const Clip& target, Event::Type type, std::function<void(Event&)> listener);
    void removeListener(const Clip& target, Event::Type type) { scope.off(target, type); }
    void removeAllEventListeners() { scope.clear(); }

private:
    Sound& sound;
    Scope scope;
};

// A button that is disabled is grey and ignores clicks; it keeps its listener.
void enableButton(const Clip& button, bool enabled = true);
inline void disableButton(const Clip& button)
{
    enableButton(button, false);
}
bool isEnabled(const Clip& button);
