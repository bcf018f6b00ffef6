/*
 * Finishes the level records of talents and sage skills once they are built, and hands out copies
 * that a caller may change.
 */
#include "Storage/SkillLevels.h"

#include "Storage/tables/EffectDefaults.h"

Value LevelTable::getCopy(const QString& skillId, const Value& level)
{
    const Value record = levelOf(skillId, level);
    return record.isRecord() ? record.copy() : Value::record();
}

// A faint lasts one turn less than the file says.
void LevelTable::complete(Value& record) const
{
    // The steps below go through the effects, so a record without a list gets an empty one.
    if (!record["effects"].isList())
        record.set("effects", Value::list());
    // A faint of 3 turns becomes 2; one without a duration is left alone here.
    for (Value effect : record["effects"])
        if (effect["effect"].toString().contains("_faint") && effect.has("duration"))
            effect.set("duration", effect["duration"].toNumber() - 1);
    completeLevelEffects(record["effects"]);
}
