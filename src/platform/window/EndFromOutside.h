#pragma once

#include <QSocketNotifier>
#include <QWindow>

#include <memory>

// Ctrl+C, a closed terminal and the end of the desktop's session do what closing the window does. Only nobody may be
// there to answer a question, so the game ends a few seconds later in any case.
class EndFromOutside {
public:
    explicit EndFromOutside(QWindow& window);
    ~EndFromOutside();

private:
    void begin();

    QWindow& window;
    std::unique_ptr<QSocketNotifier> signal;
    bool hasBegun = false;
};
