#pragma once

#include "Storage/GearBuffs.h"
#include "Storage/Library.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"

namespace combat {

// The game data that a battle reads. A table completes its records when first asked, so each thread needs its own.
struct Tables {
    ItemTable& Library;
    SkillTable& SkillLibrary;
    SkillEffectTable& SkillBuffs;
    TalentLevelTable& TalentSkillLevel;
    SageLevelTable& SenjutsuSkillLevel;
    GearTable& WeaponBuffs;
    GearTable& BackItemBuffs;
    GearTable& AccessoryBuffs;
    NpcTable& NpcInfo;
    PetTable& PetInfo;
    ArenaEffectTable& ArenaBuffs;
};

// Tables of one's own, empty at first, for whoever fights beside the client's.
class OwnTables {
    ItemTable items;
    SkillTable skills;
    SkillEffectTable skillEffects;
    TalentLevelTable talents;
    SageLevelTable sages;
    WeaponEffectTable weapons;
    BackItemEffectTable backs;
    AccessoryEffectTable accessories;
    NpcTable npcs;
    PetTable pets;
    ArenaEffectTable arena;

public:
    OwnTables() = default;
    OwnTables(const OwnTables&) = delete;

    // Builds each table from the records of its file: "skills", "weapon-effect" …
    void build(const std::function<Value(const QString& file)>& recordsOf);

    const Tables tables{items, skills, skillEffects, talents, sages, weapons, backs, accessories, npcs, pets, arena};
};

} // namespace combat
