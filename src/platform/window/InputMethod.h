#pragma once

#include "platform/display/Stage.h"

#include <QObject>

class Letterbox;
class QInputMethodEvent;
class QInputMethodQueryEvent;
class TextField;

// Joins the system's input method (an on-screen keyboard, composed characters) to the input that has the focus.
class InputMethod {
public:
    explicit InputMethod(Stage& stage);

    // Tells the system what has changed since the last call, and shows or hides its keyboard.
    void follow();
    // A tap on an input brings back a keyboard that the player has closed.
    void showKeyboardFor(const Clip& tapped) const;

    void answer(QInputMethodQueryEvent& query, const Letterbox& letterbox) const;
    void deliver(const QInputMethodEvent& event) const;

private:
    TextField* input() const;

    Stage& stage;
    std::weak_ptr<Element> followed;
    bool hadInput = false;
    std::tuple<QString, int, int> told; // text, caret and anchor
    QObject connections;
};
