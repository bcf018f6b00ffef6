// What the wardrobe opens to choose a defender's skills and pet. Both write into the working copy and send nothing of
// it.
#pragma once

#include "app/kit/ClosingSave.h"
#include "features/arena/PresetData.h"
#include "features/pets/PetPicker.h"
#include "features/skills/SkillPicker.h"

class SkillInventory : public SkillPicker {
public:
    SkillInventory(Main& main, std::shared_ptr<PresetData> data);

private:
    void closePanel();

    const std::shared_ptr<PresetData> data;
    ClosingSave save{*this, "these skills", [this] { closePanel(); }, [this] { destroy(); }};
};

class PetInventory : public PetPicker {
public:
    PetInventory(Main& main, std::shared_ptr<PresetData> data, Main::Action petChanged);

private:
    int equippedId() const override { return data->preset_pet_id; }
    void onEquipPet() override { equip(selected); }
    void onUnequipPet() override { equip({}); }
    void onListed(const Value& owned) override;
    void showDetails() override;

    void equip(const Value& pet);

    const std::shared_ptr<PresetData> data;
    const Main::Action petChanged;
};
