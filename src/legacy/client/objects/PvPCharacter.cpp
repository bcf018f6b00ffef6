/*
 * Sets up a fighter from another player's record and, while it is being built, sorts its skills:
 * those of its own special class leave the inventory for the class skill list, and ordinary ones
 * stay.
 */
#include "legacy/client/objects/PvPCharacter.h"

#include "legacy/client/data/InventoryData.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

PvPCharacter::PvPCharacter(Context& context, const DBCharacter& record) : Character(context, record)
{
    type = TYPE_PVPCHARACTER;
    initClassSkill();
}

// The skills of its class go from the inventory to a list of their own.
void PvPCharacter::initClassSkill()
{
    for (const QString& id : getInventory(InventoryData::TYPE_SKILL).toStringList()) {
        const Value skill = the<GameTables>().SKILL_DATA[id];
        const unsigned specialClass = unsigned(skill["special_class"].toInt());
        if (skill.isNone()) {
            Out::error(getName(), "skill not exist :: " + id);
            removeInventory(InventoryData::TYPE_SKILL, id);
            // A single unknown id empties the whole list of equipped skills, not just its own
            // place.
            updateData(DBCharacterData::SKILLS, Value::list());
        } else if (specialClass != 0 && specialClass == getSpecialClass()) {
            setClassSkillListArr(id);
            removeInventory(InventoryData::TYPE_SKILL, id);
        } else if (specialClass != 0) {
            // A skill of a foreign class is reported but stays in the inventory.
            Out::error(getName(), "Class Skill not match :: " + id);
        }
    }
}

} // namespace legacy
