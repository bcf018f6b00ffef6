#pragma once

#include "app/figures/OutfitManager.h"

// The presets with which the player is met in the arena: the server's list, and a working copy of the one being
// edited. The selection owns it, and hands it to the wardrobe and its two pickers.
struct PresetData {
    int preset_id_used = 0;
    Value presetCallback; // the last list that came

    int preset_id_edit = 0;
    QString selected_preset_name;
    QString preset_hair, preset_set, preset_back, preset_wpn, preset_acc;
    QString preset_hair_color; // passed through unread
    QString preset_skill;      // ids joined by ","
    QString preset_pet;        // its kind; "" with an id of 0 is none
    int preset_pet_id = 0;

    void edit(const Value& preset); // fills the working copy from one of the list
    void setPet(const Value& pet);  // by its `pet_swf` and `pet_id`
    Outfit outfit() const;          // with the character's own face and colours
};
