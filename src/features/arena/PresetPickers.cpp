/*
 * Lets the player pick skills and a pet for the preset being edited. The skills go into the shared
 * data when their picker closes, a pet as soon as it is chosen. After a change of pet, petChanged
 * tells the opener to draw it anew.
 */
#include "features/arena/PresetPickers.h"

#include "Storage/ExpManager.h"

// The base is built before the members, so shared still holds its data when preset_skill is read,
// and is moved from afterwards.
SkillInventory::SkillInventory(Main& main, std::shared_ptr<PresetData> shared)
    : SkillPicker(main, "SkillInventory", shared->preset_skill,
                  {.waitsForIcons = false, .dropsSurplus = false, .namesEveryTab = false, .rewindsPreview = true}),
      data(std::move(shared))
{
    onClick(clip["btn_close"], &SkillInventory::closePanel);
}

void SkillInventory::closePanel()
{
    // With nothing equipped the panel stays open and the preset keeps its earlier skills.
    if (equippedSkill().isEmpty())
        return main.getNotice(emptySetNotice);
    data->preset_skill = equippedSkill();
    save.finish();
}

PetInventory::PetInventory(Main& main, std::shared_ptr<PresetData> data, Main::Action petChanged)
    : PetPicker(main, main.create("PetInventory"),
                {.selectionFollowsPage = true, .closesWithRenameBox = true, .renameBoxOutlastsRefusal = true}),
      data(std::move(data)), petChanged(std::move(petChanged))
{
}

void PetInventory::equip(const Value& pet)
{
    // Written first, because equippedId reads the id back from the data.
    data->setPet(pet);
    showEquipped();
    petChanged();
}

// A pet that has been released leaves the preset.
void PetInventory::onListed(const Value& owned)
{
    if (std::ranges::any_of(owned, [this](const Value& pet) { return pet["pet_id"].toInt() == equippedId(); }))
        return;
    data->setPet({});
    petChanged();
}

// The arena reckons a pet's figures in a way of its own.
void PetInventory::showDetails()
{
    // The base fills in the details first, and the lines below write over its figures. At level 10
    // a pet has 60 + 40 × 10 = 460 HP and as much MP, and an agility of 21.
    PetPicker::showDetails();
    const int level = selected["pet_level"].toInt();
    clip["hpTxt"].setText(60 + 40 * level);
    clip["mpTxt"].setText(60 + 40 * level);
    clip["mpBar"].setScaleX(1);
    clip["xpTxt"].setText(QString("%1/%2").arg(selected["pet_xp"].toInt64()).arg(ExpManager.calculate_pet_xp(level)));
    clip["agilityTxt"].setText(level + 11);
}
