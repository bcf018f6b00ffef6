#pragma once

#include "platform/time/Scope.h"

class Sound;

// One owner's listeners, under two rules of the whole game: an element has one listener of a type, the first that was
// added, and a click is heard before it is handled. To come after another owner, such as a list on its slots, is a
// mistake, and is logged as an error.
class EventHandler {
public:
    explicit EventHandler(Sound& sound) : sound(sound) {}

    void addListener(const Clip& target, Event::Type type, std::function<void(Event&)> listener);
    void removeListener(const Clip& target, Event::Type type);
    void removeAllEventListeners();

    // A button shows frame 1, and frame 2 under the pointer. A label that isn't empty goes into its `txt`.
    // Without a handler it only shows the hand.
    void initButton(const Clip& button, std::function<void()> handler, const QString& label = {});
    // Grey and without its handler, but still following the pointer, until `initButton` wakes it.
    void initButtonDisable(const Clip& button, const QString& label = {});
    void removeButtonListener(const Clip& button);

private:
    void keepHand(const Clip& button);

    Sound& sound;
    Scope scope;
    Scope idle; // clicks that do nothing, and give way to the first that does something
};

// A disabled button is grey and its word faint. It still answers: a handler that must not act then asks `isEnabled`.
void enableButton(const Clip& button, bool enabled = true);
inline void disableButton(const Clip& button)
{
    enableButton(button, false);
}
bool isEnabled(const Clip& button);
