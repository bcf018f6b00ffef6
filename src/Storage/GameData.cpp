/*
 * Reduces a file record to `id` and `data`, with an empty record for missing data.
 */
#include "Storage/GameData.h"

Value KeyedTable::build(const Value& fileRecord) const
{
    static const std::vector<TableField> fields = {{"id", "id", ""}, {"data", "data", Value::record()}};
    return buildRecord(fields, fileRecord);
}
