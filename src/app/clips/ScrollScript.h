#pragma once

#include "platform/display/Clip.h"

// The five scrolls under a fighter.
struct ScrollScript {
    // Fills that many, from the last one backwards. A count that five can't show leaves all of them empty.
    void updateDisplay(int count) const;

    Clip clip;
};
