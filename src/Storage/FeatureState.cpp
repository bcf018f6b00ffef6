/*
 * Keeps a register of the living feature states, which enter and leave it by themselves, and
 * resets those whose time is over.
 */
#include "Storage/FeatureState.h"

#include <map>

namespace {

std::map<AnyFeatureState*, Lasts>& featureStates()
{
    // Created on first use, so states in any source file can register during start-up. It also
    // outlives them, as it was complete before their constructors were.
    static std::map<AnyFeatureState*, Lasts> states;
    return states;
}

} // namespace

AnyFeatureState::AnyFeatureState(Lasts lasts)
{
    featureStates().emplace(this, lasts);
}

AnyFeatureState::~AnyFeatureState()
{
    featureStates().erase(this);
}

void endFeatureStates(Lasts ending)
{
    // ForTheCharacter is the smaller value, so the end of a run resets the states of the character
    // as well.
    for (const auto& [state, lasts] : featureStates())
        if (lasts <= ending)
            state->reset();
}
