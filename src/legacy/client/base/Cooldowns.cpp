/*
 * Keeps the turns each skill still has to wait, in `battleSkillCooldown`, keyed by skill id. Using
 * a skill starts its cooldown, effects lengthen or shorten it, and syncCoolDown() overwrites it
 * with the battle's own numbers. The methods that go through the equipped skills get them from
 * getSkillListArr(), which checks the list first and may empty it.
 */
#include "legacy/client/base/CharacterBase.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- The equipped skills. A pet has the slots of its skills, 0 to 5, everybody else their ids.

bool CharacterBase::isValidSkill(const Value& skill) const
{
    if (skill.isNone())
        return false;
    const double number = readNumber(skill.toString()); // an id is none
    if (type == TYPE_PET)
        return number >= 0 && number <= 5;
    const Value& known = the<GameTables>().SKILL_DATA;
    // An id isn't a number and so differs from 0; this test only turns away a plain zero. While
    // there is no skill table, any other id passes.
    return number != 0 && (known.isNone() || known.has(skill.toString()));
}

Value CharacterBase::getSkillListArr()
{
    const Value skills = getData(DBCharacterData::SKILLS);
    if (skills.isNone())
        return Value::list();
    // One invalid skill discards the whole list, and the empty one is written back to the record.
    // Calling this getter can therefore change the character.
    if (std::all_of(skills.begin(), skills.end(), [this](const Value& skill) { return isValidSkill(skill); }))
        return skills;
    const Value none = Value::list();
    updateData(DBCharacterData::SKILLS, none);
    return none;
}

// ---- Their cooldowns. What is 0 or less is none.

int CharacterBase::getBattleSkillCooldown(const QString& skillId) const
{
    return battleSkillCooldown[skillId].toInt();
}

bool CharacterBase::isBattleSkillCooldown(const QString& skillId) const
{
    return getBattleSkillCooldown(skillId) > 0;
}

void CharacterBase::setBattleSkillCooldown(const QString& skillId, double turns)
{
    // A bare "12" is stored as "skill12". The getters look up the id just as they get it, so they
    // need the full one.
    battleSkillCooldown.set(skillId.contains("skill") ? skillId : "skill" + skillId, roundHalfUp(turns));
}

// In a battle, each skill has its first cooldown shortened once.
int CharacterBase::firstUseReduction(const QString& skillId)
{
    constexpr auto reduction = SenjutsuData::EFFECT_SS_SKILL_FIRST_USE_CD_REDUCE;
    if (!isBattleBuffActive(reduction) || senjustuSkillFirstUseArr.contains(skillId))
        return 0;
    // A skill is marked only while the buff is active, so one used earlier without it can still
    // have its reduction.
    senjustuSkillFirstUseArr << skillId;
    return battleBuff[reduction]["amount"].toInt();
}

void CharacterBase::setSkillCooldown(const Value& skill)
{
    const int turns = skill["cooldown"].toInt() - firstUseReduction(skill["id"].toString());
    // A reduction can swallow the whole cooldown: 3 turns less 4 leaves -1, and nothing is set.
    // The skill's first use is spent all the same.
    if (turns <= 0)
        return;
    const int group = skill["skill_cooldown_group"].toInt();
    if (group == 0) {
        battleSkillCooldown.set(skill["id"].toString(), turns);
        return;
    }
    // Skills of one group wait together: each equipped one gets the turns of the skill that was
    // used, whatever its own cooldown is.
    for (const Value& id : getSkillListArr()) {
        const Value equipped = the<GameTables>().SKILL_DATA[id.toString()];
        if (equipped["skill_cooldown_group"].toInt() == group)
            battleSkillCooldown.set(equipped["id"].toString(), turns);
    }
}

void CharacterBase::reduceSkillCooldown(int turns, int reduceType, const QString& skillType)
{
    const auto& tables = the<GameTables>();
    const auto isReduced = [&](const QString& id) {
        switch (reduceType) {
        case BattleData::REDUCETYPE_ALL: return true;
        case BattleData::REDUCETYPE_SKILL: return isSkillOfType(id, skillType);
        case BattleData::REDUCETYPE_TALENT: return tables.BLOODLINE_SKILL_DATA.has("bloodline_" + id);
        default: return false;
        }
    };
    Value left = Value::record();
    for (const auto& [id, cooldown] : battleSkillCooldown.fields()) {
        // Entries that aren't reduced pass through here as well, so finished ones are dropped
        // whatever the type. With 2 turns off, a 3 becomes 1 and a 2 disappears.
        const int rest = wrapToInt32(cooldown.toNumber() - (isReduced(id) ? turns : 0));
        if (rest > 0)
            left.set(id, rest);
    }
    battleSkillCooldown = left;
}

bool CharacterBase::isSkillOfType(const QString& skillId, const QString& skillType) const
{
    const Value skill = the<GameTables>().SKILL_DATA[skillId];
    // A null type matches every skill in the table; an empty but non-null one matches only skills
    // whose type is empty.
    return !skill.isNone() && (skillType.isNull() || skill["type"].toString() == skillType);
}

void CharacterBase::addSkillCooldown(int turns, const QString& skillType)
{
    for (const Value& id : getSkillListArr())
        if (skillType.isNull() || isSkillOfType(id.toString(), skillType))
            addCooldown(id.toString(), turns);
}

void CharacterBase::addRandomSkillCooldown(int turns)
{
    // An empty list has no valid index to draw, as the range would be 0 to -1.
    if (const Value skills = getSkillListArr(); !skills.isEmpty())
        addCooldown(skills[NumberUtil::randomInt(0, skills.size() - 1)].toString(), turns);
}

void CharacterBase::addCooldown(const QString& skillId, int turns)
{
    // Added as doubles, so that the sum can't overflow an int.
    setBattleSkillCooldown(skillId, double(getBattleSkillCooldown(skillId)) + turns);
}

void CharacterBase::syncCoolDown()
{
    const Value& synced = the<Battle>().syncCoolDownObj;
    // A synced number replaces the skill's cooldown and isn't added to it. Where it is 0, the
    // skill keeps what it has.
    for (const Value& id : getSkillListArr())
        if (const int turns = synced[id.toString()].toInt(); turns != 0)
            setBattleSkillCooldown(id.toString(), turns);
}

} // namespace legacy
