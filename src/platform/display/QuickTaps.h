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

// For a place that stays while what it shows moves on, such as a list's slot: a hurried second tap there doesn't count
// once that stands for something else. If it changes by itself, `noteChange` follows.
void standFor(const Clip& slot, const Value& thing);
Value whatStandsAt(Clip place);

// For what comes up, or changes, while a tap on what was there is on its way: for a moment neither the place nor
// anything within it takes a tap, nor a click that has begun before.
void keepFromTaps(const Clip& place);
// The same, unless the player has brought it about: for what others, the clock or a poll may change. A question that
// was asked there closes.
void noteChange(const Clip& place);
qint64 lastChangeAt(Clip place); // or that of what it is in, by the Clock; long ago if there was none
