/*
 * Wires click handlers to buttons and takes them off again, with each subscription held in the
 * handler's own scope. Both ways go through resetButton() first, which turns down a null button or
 * handler with a line in the log and otherwise puts the button back on its first frame.
 */
#include "legacy/Main.h"

#include "legacy/utils/Out.h"
#include "platform/display/Faces.h"

namespace legacy {

void Main::initButton(const Clip& button, Handler* handler, const QString& label)
{
    if (!resetButton("initButton", button, handler, label))
        return;
    setFaces(button, Faces::Numbered);
    // The check keeps a repeated call from adding the same click twice.
    if (!handler->scope.isOn(button, Event::Click))
        handler->scope.on(button, Event::Click, handler->click);
    if (!label.isNull())
        button["txt"].setText(label);
}

void Main::disableButton(const Clip& button, Handler* handler, const QString& label, const Copy& copy)
{
    if (!resetButton("disableButton", button, handler, label))
        return;
    setFaces(button, Faces::None);
    handler->scope.off(button, Event::Click);
    if (label.isNull())
        return;
    // Without a library, or without words in it for this label, the label itself is shown.
    const QString words = copy.translatesOff && btnTxt ? btnTxt(label) : QString();
    button["txt"].setText(words.isNull() ? label : words);
}

// Whether there is anything to wire.
bool Main::resetButton(const char* operation, const Clip& button, const Handler* handler, const QString& label)
{
    const auto tell = [&](const char* what) {
        Out::error("Main", QString("%1 :: %2 :: txt %3").arg(operation, what, label.isNull() ? "null" : label));
    };
    if (!button || !handler) {
        tell(button ? "fn is null" : "btn is null");
        return false;
    }
    button.gotoAndStop(1);
    // Unlike a null button, a missing mask is only logged, and the wiring goes on.
    if (!button.find("clickMask"))
        tell("clickMask is not found");
    return true;
}

} // namespace legacy
