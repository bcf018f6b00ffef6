#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/FeatureControl.h"

namespace legacy {

class Character;

// Who has come to the village, and what it holds for them: what the tables of its buttons and greetings ask.
struct Visit : Member {
    Visit(Context& context, Character& character);
    using Member::the;

    QString text(int entry, int index) const; // of the language library

    Character& character;
    const int level, rank, specialClass; // of no special class: 0
    const bool isGrown;                  // of level 20, and no genin any more
    EventState& events;
    const Features& features;
};

} // namespace legacy
