/*
 * Leaves the stored effects as the file gives them and completes them only in the copy that
 * `getCopy` makes. The first call for an id fills the cache; later calls get the same copy, with
 * the changes made to it since.
 */
#include "Storage/GearBuffs.h"

#include "Storage/tables/EffectDefaults.h"

namespace {

const std::vector<TableField> gearFields = {{"id", "id", nullptr}, {"effects", "effects", nullptr}};
const std::vector<TableField> arenaFields = {
    {"id", "id", nullptr}, {"buff", "buff", nullptr}, {"debuff", "debuff", nullptr}};

} // namespace

Value GearTable::build(const Value& fileRecord) const
{
    return buildRecord(gearFields, fileRecord);
}

Value GearTable::getCopy(const QString& id)
{
    Value& copy = cachedData[id];
    if (copy.isMissing()) {
        copy = lookUp(id).copy();
        if (!copy["effects"].isList())
            copy.set("effects", Value::list());
        completeEffects(copy["effects"]);
    }
    return copy;
}

void GearTable::clear()
{
    // Both have to go: a cached copy would otherwise outlive the record it was made from.
    Table::clear();
    clearCached();
}

Value ArenaEffectTable::build(const Value& fileRecord) const
{
    return buildRecord(arenaFields, fileRecord);
}
