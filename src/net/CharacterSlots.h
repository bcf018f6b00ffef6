#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"

// The account's characters as the selection screen lists them: each list has one entry for each filled slot.
struct SlotLists {
    QList<Value> char_ids;
    QList<int> character_genders;
    QStringList character_names, character_xps, character_lvls, character_ranks;
    QStringList character_golds, character_tps, character_prestiges;
    QStringList character_element_1s, character_element_2s, character_element_3s;
    QStringList character_talent_1s, character_talent_2s, character_talent_3s;
    int selected_char = 0;
};

inline FeatureState<SlotLists> CharacterSlots;
