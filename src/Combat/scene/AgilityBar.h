#pragma once

#include "platform/time/Scope.h"

class Battle;

// The race to the next turn as the player sees it: a head for each of the Fight's runners.
class AgilityBar {
public:
    explicit AgilityBar(Battle& battle);

    void moveHeads(Scope::Action arrived);

private:
    void placeHeads(double share); // of their way in this run

    Battle& battle;
    std::vector<Clip> heads;
    Scope scope;
};
