#pragma once

#include "app/Main.h"

class QDateTime;

// A player's hands, for a screen that says how the tour gets to see it. Every step returns when the calls and loads
// that it set off have ended. A path such as "panel.btn_close" is looked up in the uppermost screen that has it.
class Tour {
public:
    virtual ~Tour() = default;

    virtual Main& main() = 0;

    // Each takes the steps before it, if they haven't been taken.
    virtual void startUp() = 0;      // to the log-in screen
    virtual void logIn() = 0;        // with the ready account, to no screen in particular
    virtual void enterVillage() = 0; // with its first character
    // With another: "Stint", "Avocet", "Crake" and "Godwit" stand before the four exams, "Bittern" at the top.
    virtual void enterVillageAs(const QString& name) = 0;

    virtual void open(const QString& name) = 0; // a screen or external panel of the registry, until it rests
    virtual void click(const QString& path) = 0;
    virtual void hover(const QString& path) = 0;
    virtual void type(const QString& path, const QString& text) = 0; // in place of what the field holds
    virtual void press(int key) = 0;                                 // a Qt::Key
    virtual void wait(int milliseconds) = 0;

    virtual int characterId(const QString& name) = 0; // of a ready character or a villager
    virtual void setServerTime(const QDateTime& time) = 0;
    // What the server answers from now on, in place of its own reply.
    virtual void answer(const QString& method, const Value& reply) = 0;
};
