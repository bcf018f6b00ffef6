#pragma once

#include "platform/display/Clip.h"

// For what only steps, turns pages or reads on, and for targets that go when they are hit: taps on these count as fast
// as they come, whatever the last one has changed. Anywhere else the second tap of a hurried hand doesn't count once
// the first has had its effect.
inline void takeQuickTaps(const Clip& button)
{
    button.setProperty("quickTaps", true);
}

inline bool takesQuickTaps(const Clip& button)
{
    return button.property("quickTaps").toBool();
}

// For a list, whose slots stay while what they show moves on: a hurried second tap within a slot doesn't count once
// that stands for something else.
inline void standFor(const Clip& slot, const Value& thing)
{
    slot.setProperty("standsFor", thing);
}

inline Value whatStandsAt(Clip place)
{
    while (place && place.property("standsFor").isMissing())
        place = place.parent();
    return place.property("standsFor");
}
