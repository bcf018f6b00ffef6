#pragma once

#include "platform/display/Clip.h"
#include "platform/time/Scope.h"

// The countdown of one room of the villa: it writes the room's `timerTxt` and fills its `percentBar`.
class PetTraining {
public:
    // In place of what it was counting. Without any time left, `completed` runs at once.
    void startTimer(const Clip& room, int secondsLeft, double fullSeconds, const Scope::Action& completed);
    void stopTimer() { scope.clear(); }

private:
    Scope scope;
};
