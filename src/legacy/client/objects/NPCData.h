#pragma once

#include "platform/data/Value.h"

namespace legacy {

// The helpers whom the player can hire.
class NPCData {
public:
    // Records by their ids, from 1 to 7: {id, swfName, clsName, name, level, token …}. Their names stay in the language
    // of the first look.
    Value npcData();
    Value npcArr();      // the same as a list
    Value npcForceArr(); // in the language of now

private:
    Value table, list;
};

struct NpcDataLang {
    static void NpcDataLang_Process(const Value& table); // puts the names of the current language into it
};

} // namespace legacy
