// What tells the three resets apart. ResetScreen does the rest.
#pragma once

#include "app/Main.h"
#include "app/kit/Kestrova.h"

struct ResetKind {
    QString title, subtitle, description;
    QString titleWhileBuying;
    QString seal, buyMethod, resetMethod;
    QString chooseFirst, done;

    // What the character has in each place that the screen shows; empty for none.
    QStringList (*held)();
    // Draws one of those on a `reset-mark`, and answers its name.
    QString (*draw)(Main& main, Kestrova& icons, const Clip& mark, const QString& id);
    // Takes one of those out of the player's state.
    void (*forget)(const QString& id, const Value& reply) = nullptr;

    bool choosesSeveral = false;
    bool startsAnew = false; // the character is read again, by way of the character selection
    bool isRitual = false;   // it covers the village, buys with the box closed, and lets the server say what was bought
};

extern const ResetKind elementReset, talentReset, sageReset;
