#pragma once

#include "app/Screen.h"

// A new rank, in writing: the paper unrolls, gets the player's name and portrait, and waits for a tap.
class Certificate : public Screen {
public:
    Certificate(Main& main, Clip panelMC, const QString& name, const QString& rank, Main::Action taken);

private:
    void fillIn(const QString& name, const QString& rank);
    void waitForTap(const Main::Action& taken);
};
