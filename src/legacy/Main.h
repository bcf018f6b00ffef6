#pragma once

#include "legacy/Copy.h"
#include "platform/display/Event.h"
#include "platform/time/Scope.h"

namespace legacy {

// What a button does. It can be told from every other, as taking it off a button must, and ends with its owner.
class Handler {
public:
    explicit Handler(std::function<void(Event&)> click) : click(std::move(click)) {}

private:
    friend class Main;

    const std::function<void(Event&)> click;
    Scope scope;
};

// The buttons of the old client's shell, clips of two frames with a `txt` and a `clickMask`. They make no sound. What
// is missing is kept in the log, and never ends the caller.
class Main {
public:
    // Again with the same handler changes nothing; another one comes beside it.
    static void initButton(const Clip& button, Handler* handler, const QString& label = {});
    // Only that handler goes. The button stays as it looks.
    static void disableButton(const Clip& button, Handler* handler, const QString& label = {}, const Copy& copy = {});

    static void mouseOverFn(const Event& event) { event.current.gotoAndStop(2); }
    static void mouseOutFn(const Event& event) { event.current.gotoAndStop(1); }

    // The language library's words for a button's label; null if it has none. Without a started shell there is no
    // library.
    static inline std::function<QString(const QString& label)> btnTxt;

private:
    static bool resetButton(const char* operation, const Clip& button, const Handler* handler, const QString& label);
};

} // namespace legacy
