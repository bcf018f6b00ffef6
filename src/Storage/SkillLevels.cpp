#include "Storage/SkillLevels.h"

#include "Storage/tables/EffectDefaults.h"

Value LevelTable::getCopy(const QString& skillId, const Value& level)
{
    const Value record = levelOf(skillId, level);
    return record.isRecord() ? record.copy() : Value::record();
}

// A faint lasts one turn less than the file says. That is written into a copy, so that building the table from the
// same records again doesn't shorten it twice.
void LevelTable::complete(Value& record) const
{
    record = record.copy();
    if (!record["effects"].isList())
        record.set("effects", Value::list());
    for (Value effect : record["effects"])
        if (effect["effect"].toString().contains("_faint") && effect.has("duration"))
            effect.set("duration", effect["duration"].toNumber() - 1);
    completeLevelEffects(record["effects"]);
}
