#pragma once

#include "legacy/client/battle/PlaybackPart.h"

namespace legacy {

// What an action changes in the fighters' pools beside its damage: by talents, by sage skills, and by an illusion that
// was turned back on the attacker.
class PoolPlayback : PlaybackPart {
public:
    using PlaybackPart::PlaybackPart;

    void checkBloodlineHpCpChange(const Value& action);
    void checkSenjutsuHpCpChange(const Value& action); // and whatever waits on any of the fighters
    void checkReflectGenjutsu(const Value& effect);
};

} // namespace legacy
