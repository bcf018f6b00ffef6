// Where the buttons of the village and the HUD lead, and who may pass.
#pragma once

#include "app/Main.h"

// Answers why the player is turned away; empty if they aren't.
using Gate = QString (*)();

QString talentGate();
QString sageGate();
QString petGate();

struct Door {
    const char* button;
    const char* screen; // "Panels.X" or "Popups.X"; a bare name is an external panel
    Gate gate = nullptr;
    int examLevel = 0; // from which only the exam is missing

    void enter(Main& main) const;
    void showLock(const Clip& hub) const; // on its button, while the gate turns the player away
};
