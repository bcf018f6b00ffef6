/*
 * Gives the rule classes of a battle their common rolls, roundings and look-ups. The static
 * helpers work on what they are handed, while `opponents` compares sides with the processor's
 * current attacker and so answers for the turn in progress. Gear and talents are read from the
 * game's tables by the ids that a fighter carries.
 */
#include "legacy/client/battle/rules/BattleRules.h"

#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// The sums start at zero, so that later steps can add to them and apply what has risen above it.
// There is no field for the damage yet, and a dodged blow leaves it that way.
Value damageEntry(const CharacterBase& target)
{
    return Value::record({{"characterType", target.type},
                          {"characterId", target.getCharacterId()},
                          {"defenderRestoreHp", 0},
                          {"defenderRestoreCp", 0},
                          {"defenderDamageHp", 0},
                          {"defenderDamageCp", 0}});
}

bool BattleRules::succeeds(double percent)
{
    return NumberUtil::getRandom() <= percent / 100;
}

// 30 percent of 45 is 13.5, which becomes 14 here, while `cutShareOf` drops the fraction and gives
// 13.
int BattleRules::shareOf(double whole, double percent)
{
    return wrapToInt32(double(roundHalfUp(whole * percent / 100)));
}

std::vector<Value::Field> BattleRules::activeIn(const Value& effects)
{
    std::vector<Value::Field> active = effects.fields();
    std::erase_if(active, [](const Value::Field& field) { return !CharacterBase::isActive(field.value); });
    return active;
}

int BattleRules::cutShareOf(double whole, double percent)
{
    return wrapToInt32(whole * percent / 100);
}

std::vector<FighterPtr> BattleRules::opponents() const
{
    std::vector<FighterPtr> fighters = processor.characterArr;
    std::erase_if(fighters, [this](const FighterPtr& fighter) { return fighter->side == attacker->side; });
    return fighters;
}

// ---- What a fighter brings into a battle.

Value BattleRules::weaponOf(const CharacterBase& fighter) const
{
    return the<GameTables>().WEAPON_DATA[fighter.getWeapon()];
}

Value BattleRules::backItemOf(const CharacterBase& fighter) const
{
    return the<GameTables>().BACK_ITEM_DATA[fighter.getBackItem()];
}

Value BattleRules::accessoryOf(const CharacterBase& fighter) const
{
    return the<GameTables>().ACCESSORY_DATA[fighter.getAccessory()];
}

// An empty slot is skipped without ending the search, and effects of the same type stay separate
// entries.
std::vector<Value> BattleRules::talentEffects(const CharacterBase& fighter) const
{
    std::vector<Value> effects;
    const Value& skills = the<GameTables>().BLOODLINE_SKILL_DATA;
    for (const Value& learned : fighter.getBloodline()) {
        const Value skill = skills["bloodline_skill" + learned["skill_id"].toString()];
        const Value level = SkillLevel::of(skill, learned["level"]);
        for (int slot = 1; slot <= SkillLevel::slots; ++slot)
            if (const Value effect = SkillLevel::effect(level, slot); !effect["type"].toString().isEmpty())
                effects.push_back(effect);
    }
    return effects;
}

} // namespace legacy
