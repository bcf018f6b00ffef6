/*
 * Builds a character on its database record and puts that record in order at once: the reserved
 * skill, the skills of a beginner and a promotion still due. Later calls connect it with its clips
 * for battle and walking.
 */
#include "legacy/client/objects/Character.h"

#include "legacy/client/data/CoreData.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/shell/Reports.h"

namespace legacy {

Character::Character(Context& context, const DBCharacter& record) : CharacterBattle(context)
{
    type = TYPE_CHARACTER;
    // The steps below read and change the record, so it has to be in place first.
    dbChar = record;
    reservePrivilegedSkill();
    if (xp() == 0)
        clearInventory(InventoryData::TYPE_SKILL);
    promoteGenin();
}

// Administrators have it, once, and nobody else.
void Character::reservePrivilegedSkill()
{
    static const QString privileged = "skill91";
    // removeInventory takes one copy at a time, so the loop clears them all before an
    // administrator gets a single new one.
    while (hasItem(InventoryData::TYPE_SKILL, privileged))
        removeInventory(InventoryData::TYPE_SKILL, privileged);
    if (the<CoreData>().ADMIN_CHARACTERS.contains(getCharacterId()))
        addInventory(InventoryData::TYPE_SKILL, privileged);
    else if (getData(DBCharacterData::SKILLS).contains(privileged))
        updateData(DBCharacterData::SKILLS, Value::list());
}

// The last part of the chunin exam is passed, but the rank was never given.
void Character::promoteGenin()
{
    // Other ranks are left alone, so the promotion isn't repeated once the rank is changed.
    if (getData(DBCharacterData::RANK).toInt() != RankData::GENIN || checkMissionRecord("msn59")["success"].toInt() < 1)
        return;
    the<Reports>().rankup();
    updateData(DBCharacterData::RANK, unsigned(RankData::CHUNIN));
}

void Character::setCharMc(const Clip& place)
{
    CharacterBattle::setCharMc(place);
    // Without a clip the class skills stay as they are.
    if (!place)
        return;
    for (int slot = 0; slot < classSkillList.size(); ++slot)
        if (classSkillList[slot] != "skill2003") // which has to be charged
            setIsClassSkillAvailable(slot, true);
}

void Character::setActionBase(const ActionBasePtr& base)
{
    actionBase = base;
    listenTo(*base);
    walk.shadow = base->clip.find("shadow");
}

} // namespace legacy
