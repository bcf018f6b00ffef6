/*
 * Sets up a character that the computer plays, checks its skills and works out its rewards. Gold
 * and experience follow from its own level alone. The skill check and the consumable also compare
 * it with the main character, and leave that comparison out if there is none.
 */
#include "legacy/client/objects/AICharacter.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

AICharacter::AICharacter(Context& context, const DBCharacter& record) : Character(context, record)
{
    type = TYPE_AICHARACTER;
}

void AICharacter::skillCheck()
{
    static const QString privileged = "skill91"; // not even an administrator's copy has it
    while (hasSkill(privileged))
        removeInventory(InventoryData::TYPE_SKILL, privileged);

    const auto player = the<Party>().getMainChar();
    const auto isBeyond = [&](const Value& id) {
        const Value skill = the<GameTables>().SKILL_DATA[id.toString()];
        // A skill that the table doesn't know counts as beyond the player, too.
        return id == privileged || skill.isNone() || (player && skill["level"].toInt() > int(player->getLevel()));
    };
    if (std::ranges::any_of(getSkillListArr(), isBeyond))
        updateData(DBCharacterData::SKILLS, Value::list());
}

// ---- Rewards

unsigned AICharacter::rewardGold() const
{
    // Level 2 gives 25, level 3 gives 30.
    return getLevel() < 3 ? 25 : getLevel() * 10;
}

unsigned AICharacter::rewardXP() const
{
    return getLevel() == 1 ? 10 : getLevel() * 5;
}

Value AICharacter::rewardConsumable() const
{
    constexpr int common = 1;
    const int level = int(getLevel());
    const auto player = the<Party>().getMainChar();
    // One level below the player still earns something: for a player of level 10, level 9 does and
    // level 8 doesn't.
    if (player && level < int(player->getLevel()) - 1)
        return nullptr;
    Value candidates = Value::list();
    for (const auto& [id, item] : the<GameTables>().ITEM_DATA.fields())
        if (const int itemLevel = item["level"].toInt();
            item["rarity"].toInt() == common && itemLevel <= level &&
            itemLevel >= level - Data::BATTLE_REWARDS_CONSUMABLE_LEVEL_RESTRICTION)
            candidates.push(item);
    return candidates.isEmpty() ? Value(nullptr) : candidates[int(NumberUtil::randomNumber(0, candidates.size()))];
}

} // namespace legacy
