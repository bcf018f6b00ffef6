/*
 * Tells which learned talents and sage skills a fighter can use, and what its reviving buffs give
 * back. The lists hold the learned entries in the order they were learned in, not the records of
 * the tables. `checkBloodlineresurrection` uses up the buffs it finds but only reports the
 * amounts, so its caller has to apply them to the pools.
 */
#include "legacy/client/base/CharacterBase.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/State.h"
#include "platform/data/Numbers.h"

namespace legacy {

// A skill's place in this list matters: `playExtraAttack` passes it on as the `skillId` of a
// strike, so order and filter cannot change on their own.
Value CharacterBase::getBloodlineListArr() const
{
    const auto& tables = the<GameTables>();
    Value usable = Value::list();
    for (const Value& learned : getData(DBCharacterData::BLOODLINE_SKILL)) {
        const Value skill = tables.BLOODLINE_SKILL_DATA["bloodline_skill" + learned["skill_id"].toString()];
        const Value line = tables.BLOODLINE_DATA["bloodline" + learned["bloodline_id"].toString()];
        if (skill.isNone() || line.isNone())
            continue;
        // An active skill counts only if its line is of the type `SKILL_TYPE_BLOODLINE`.
        const bool isActiveSkill = skill["bloodline_type"].toInt() == BloodlineData::SKILL_TYPE_ACTIVE;
        const QString id = skill["skill_id"].toString();
        // Two passive skills can be used all the same.
        if (isActiveSkill ? line["type"].toInt() == BloodlineData::SKILL_TYPE_BLOODLINE
                          : id == "skill1022" || id == "skill1046")
            usable.push(learned);
    }
    return usable;
}

Value CharacterBase::getSenjutsuListArr() const
{
    const auto& tables = the<GameTables>();
    Value usable = Value::list();
    for (const Value& learned : getData(DBCharacterData::SENJUTSU_SKILL)) {
        const Value skill = tables.SENJUTSU_SKILL_DATA["senjutsu_skill" + learned["skill_id"].toString()];
        if (!tables.SENJUTSU_DATA["senjutsu" + learned["senjutsu_id"].toString()].isNone() &&
            skill["senjutsu_type"].toInt() == SenjutsuData::SKILL_TYPE_ACTIVE)
            usable.push(learned);
    }
    return usable;
}

bool CharacterBase::isClassSkillActive(const QString& skillId) const
{
    // The two lists run side by side: a skill's place in one is its place in the other.
    return isClassSkillAvailable.value(classSkillList.indexOf(skillId));
}

// Without such a buff both amounts are 0 and the result has no `type`.
Value CharacterBase::checkBloodlineresurrection()
{
    Value result = Value::record();
    qint64 hpBack = 0, cpBack = 0;
    for (const auto& [key, effect] : chanceEffects(battleBuff)) {
        const QString name = effectName(key);
        if (name == BloodlineData::EFFECT_REBORN) {
            // Used up at once, so it works a single time. The loop goes on, and a resurrection
            // found later adds its share and puts its own name in `type`.
            battleBuff.set(key, nullptr);
            hpBack += 1;
            result.set("type", name);
        } else if (name == BloodlineData::EFFECT_RESURRECTION) {
            // The amount is the level to reach, in percent: with 50, a maximum of 1000 and 300
            // left, 200 is given back.
            const double share = effect["amount"].toNumber() / 100;
            hpBack += cutTowardZero(share * maxHP() - hp());
            cpBack += cutTowardZero(share * maxCP() - cp());
            resetBuff();
            result.set("type", name);
            break; // all others are gone
        }
    }
    result.set("HPRec", hpBack);
    result.set("CPRec", cpBack);
    return result;
}

} // namespace legacy
