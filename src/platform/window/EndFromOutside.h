#pragma once

#include "platform/window/GameWindow.h"

#include <QSocketNotifier>

#include <memory>

// Ctrl+C and a closed terminal do what closing the window does. Only nobody may be there to answer a question, so the
// game ends a few seconds later unless somebody taps. Before the desktop's session ends, what closing would save is
// saved.
class EndFromOutside {
public:
    explicit EndFromOutside(GameWindow& window);
    ~EndFromOutside();

private:
    void begin();
    void save();

    GameWindow& window;
    std::unique_ptr<QSocketNotifier> signal;
    Running ending;
    Scope scope;
};
