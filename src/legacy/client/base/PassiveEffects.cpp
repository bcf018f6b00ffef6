/*
 * Gives a fighter the lasting buffs of the passive talents and sage skills it has learned.
 * `setPassiveSkills` does the search for both: from a learned entry to the skill's record, to the
 * records of its level, to the filled slots. What it finds goes to the `store` method it was
 * given, which keeps only effects aimed at the fighter itself and passes them to `setBattleBuff`.
 */
#include "legacy/client/base/CharacterDisplay.h"
#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// What a passive skill does to the fighter itself becomes a buff that lasts. Its share of the pools and of agility is
// no buff: the formulas read it from the skill tables.

void CharacterDisplay::SetBloodlinePassiveSkill()
{
    setPassiveSkills(Get_Dbchar_Bloodline(), the<GameTables>().BLOODLINE_SKILL_DATA_ARR, "bloodline_type",
                     &CharacterDisplay::SetBloodlineBuffOrDebuffEffect);
}

void CharacterDisplay::SetSenjutsuPassiveSkill()
{
    setPassiveSkills(Get_Dbchar_Senjutsu(), the<GameTables>().SENJUTSU_SKILL_DATA_ARR, "senjutsu_type",
                     &CharacterDisplay::SetSenjutsuBuffOrDebuffEffect);
}

void CharacterDisplay::setPassiveSkills(const Value& learned, const Value& skills, const char* typeField, Store store)
{
    for (const Value& entry : learned) {
        // Learned entries hold a bare number, the tables a prefixed one: 1019 is looked up as
        // "skill1019".
        const QString id = "skill" + QString::number(entry["skill_id"].toInt());
        const Value* skill = std::find_if(skills.begin(), skills.end(), [&](const Value& record) {
            return record["skill_id"].toString() == id &&
                   record[typeField].toInt() == BloodlineData::SKILL_TYPE_PASSIVE;
        });
        // Active skills end here too, since the search asks for the passive type.
        if (skill == skills.end())
            continue;
        // Does not stop at the first match: if a level has several records, the effects of them
        // all are stored.
        for (const Value& level : (*skill)["effect"]) {
            if (level["skill_level"].toInt() != entry["level"].toInt())
                continue;
            // Slots count from 1, as the number is part of the field's name, "effect_type_1" to
            // "effect_type_3".
            for (int slot = 1; slot <= SkillLevel::slots; ++slot)
                if (const Value effect = SkillLevel::effect(level, slot); !effect["type"].toString().isEmpty())
                    (this->*store)(effect, id);
        }
    }
}

void CharacterDisplay::SetBloodlineBuffOrDebuffEffect(const Value& effect, const QString& skillId)
{
    static const QStringList fromTables{BloodlineData::EFFECT_MAX_HP, BloodlineData::EFFECT_MAX_CP,
                                        BloodlineData::EFFECT_SPEED};
    const QString name = effect["type"].toString();
    if (effect["target"].toInt() != BloodlineData::TARGET_MAIN_CHARACTER_BUFF || fromTables.contains(name))
        return;
    // Only the copy gets the new type, a key built from the effect's name, the skill and the
    // requirement.
    Value buff = effect.copy();
    buff.set("type", BloodlineData::keyOf(name, skillId, effect["requirement"].toString()));
    setBattleBuff(buff);
}

// Keeps the plain type as key, so of two sage skills with the same effect the later one stays. The
// skill's id is not needed, but the signature has to fit `Store`.
void CharacterDisplay::SetSenjutsuBuffOrDebuffEffect(const Value& effect, const QString& /*skillId*/)
{
    if (effect["target"].toInt() == SenjutsuData::TARGET_MAIN_CHARACTER_BUFF &&
        effect["type"].toString() != SenjutsuData::EFFECT_SS_MAX_HP)
        setBattleBuff(effect);
}

} // namespace legacy
