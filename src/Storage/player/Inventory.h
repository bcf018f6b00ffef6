// What the character owns and wears, in the list texts of Storage/Lists.h. The server has already given or taken what
// is recorded here: these operations only keep the client's copy in step.
#pragma once

#include "platform/data/Value.h"

namespace player {

struct Inventory {
    // Count lists.
    QString character_weapons, character_back_items, character_accessories, character_sets;
    QString character_materials, character_essentials, character_consumables;
    // Plain lists.
    QString character_hairs, character_skills, character_animations;
    // Level lists.
    QString character_talent_skills, character_senjutsu_skills;
    int slot_weapons = 0, slot_back_items = 0, slot_accessories = 0, slot_sets = 0, slot_hairs = 0;

    // What is equipped. "back_00" and "accessory_00" are none.
    QString character_weapon, character_back_item, character_accessory, character_set, character_hair, character_face;
    QString character_color_hair, character_color_skin; // two colours joined by "|"
    QString character_skill_set, character_equipped_skills, character_equipped_senjutsu_skills;
    Value equipped_animations = Value::record(); // pose ids by kind
    QString character_pet;                       // its movie's name
    int character_pet_id = 0;
    int pet_count = 0;

    void addWeapon(const QString& id);
    void addBack(const QString& id);
    void addSet(const QString& id);
    void addHair(const QString& id);
    void updateSkills(const QString& id, bool add = true);
    // A count written behind the id ("material_01:3") takes the place of the argument.
    void addMaterials(const QString& id, int count = 1);
    void addEssentials(const QString& id, int count = 1);
    void addConsumables(const QString& id, int count = 1);
    void replaceMaterials(const QString& id, int count = 1);

    void removeWeapon(const QString& id, int count = 1);
    void removeBackItem(const QString& id, int count = 1);
    void removeHair(const QString& id);
    void removeMaterials(const QString& id, int count = 1);
    void removeEssentials(const QString& id, int count = 1);
    void removeConsumables(const QString& id, int count = 1);

    int getMaterialAmount(const QString& id) const;
    int getEssentialAmount(const QString& id) const;
    int getConsumableAmount(const QString& id) const;
    QStringList getMaterialsAsArray() const; // entries with their counts
    bool hasSkill(const QString& id) const;
    bool isItemOwned(const QString& id) const; // consumables and "material_01:3" never count as owned

    // How many of anything the character has, whatever its kind; 1 for a skill, a hair style or a pose.
    int ownedCount(const QString& id) const;
};

} // namespace player
