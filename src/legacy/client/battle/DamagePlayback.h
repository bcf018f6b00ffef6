#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// What one hit did to one target.
class DamagePlayback : BattlePart {
public:
    using BattlePart::BattlePart;

    void processDamage(const Value& entry); // see `damageEntry`
};

} // namespace legacy
