#pragma once

#include "Combat/rules/Place.h"
#include "platform/time/Scope.h"

class Battle;

// The clip of a move on a whole side draws its effect on one fighter. This shows it on the others who still stand.
class SpreadEffect {
public:
    // For as long as that clip is acted by the fighter in that place, and aimed at that slot of the other side.
    SpreadEffect(Battle& battle, const Clip& acted, combat::Place actor, std::function<int()> aimedSlot);
    ~SpreadEffect();

private:
    void spread(const Clip& pattern, combat::Team side, combat::Place drawnOn);

    Battle& battle;
    std::vector<Clip> copies;
    Scope watching;
};
