#pragma once

#include "platform/time/Scope.h"

// Gives a piece of decoration a new tilt each time its timeline comes round, for as long as this lives.
class RandomTiltClip {
public:
    explicit RandomTiltClip(Clip decoration);

private:
    const Clip clip;
    Scope scope;
};
