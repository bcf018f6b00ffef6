#pragma once

#include "platform/data/Value.h"

namespace legacy {

// The helpers whom the player can hire.
struct NPCData {
    static Value npcData(); // records by their ids, from 1 to 7
};

} // namespace legacy
