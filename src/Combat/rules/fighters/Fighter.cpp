/*
 * Tells whether the team's target sleeps; without a target, it doesn't.
 */
#include "Combat/rules/fighters/Fighter.h"

namespace combat {

bool Fighter::targetIsSleeping() const
{
    const Fighter* target = fight.targetOf(place.team);
    return target && target->isAsleep();
}

} // namespace combat
