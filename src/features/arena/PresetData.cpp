/*
 * Fills the working copy of a preset from one record of the server's list and dresses an outfit
 * from it; edit overwrites the whole copy, changes not yet saved included.
 */
#include "features/arena/PresetData.h"

void PresetData::edit(const Value& preset)
{
    preset_id_edit = preset["id"].toInt();
    selected_preset_name = preset["name"].toString();
    preset_hair = preset["hair"].toString();
    preset_set = preset["clothing"].toString();
    preset_back = preset["back_item"].toString();
    preset_wpn = preset["weapon"].toString();
    preset_acc = preset["accessory"].toString();
    preset_hair_color = preset["hair_color"].toString();
    preset_skill = preset["skills"].toString();
    setPet(preset["pet"]);
}

// Given an empty value, as when a pet is taken off, this leaves "" and 0.
void PresetData::setPet(const Value& pet)
{
    preset_pet = pet["pet_swf"].toString();
    preset_pet_id = pet["pet_id"].toInt();
}

Outfit PresetData::outfit() const
{
    Outfit worn = Outfit::ofCharacter();
    worn.weapon = preset_wpn;
    worn.back_item = preset_back;
    worn.set = preset_set;
    worn.hair = preset_hair;
    return worn;
}
