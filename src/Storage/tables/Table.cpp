/*
 * Builds a table from the records of a file, finishes each record when it is first looked up, and
 * picks out sorted ids. constructData is prepare for each record and then adopt, which swaps the
 * finished draft in. buildRecord and fillMissing are helpers for putting records together.
 */
#include "Storage/tables/Table.h"

#include "platform/data/Numbers.h"

void Table::constructData(const Value& records)
{
    Entries draft;
    for (const Value& fileRecord : records)
        prepare(draft, fileRecord);
    adopt(std::move(draft));
}

void Table::prepare(Entries& draft, const Value& fileRecord) const
{
    if (const Value key = fileRecord[keyField()]; !key.isNone())
        draft.insert(key.toString(), {build(fileRecord)});
}

void Table::adopt(Entries draft)
{
    clear();
    entries = std::move(draft);
    isConstructed = true;
}

void Table::clear()
{
    entries.clear();
    isConstructed = false;
}

Value Table::lookUp(const QString& id)
{
    const auto entry = entries.find(id);
    if (entry == entries.end())
        return build({});
    // The mark is set before complete runs, so a look-up of the same id from within it doesn't
    // start over.
    if (!std::exchange(entry->isComplete, true)) {
        entry->record = entry->record.copy(); // another table may be built from the same file's
        complete(entry->record);
    }
    return entry->record;
}

QStringList Table::idsWhere(const std::function<bool(const QString&, const Value&)>& passes) const
{
    std::vector<std::pair<qint64, QString>> numbered;
    // The test sees records as they were built: those not yet looked up lack what complete adds.
    for (const auto& [id, entry] : entries.asKeyValueRange())
        if (passes(id, entry.record))
            numbered.emplace_back(cutTowardZero(readNumber(id.section('_', 1, 1))), id);
    // Ids with the same number fall into the order of their text.
    std::sort(numbered.begin(), numbered.end());

    QStringList ids;
    for (const auto& [number, id] : numbered)
        ids << id;
    return ids;
}

QStringList Table::idsUnless(const char* flag) const
{
    return idsWhere([=](const QString&, const Value& record) { return !record[flag].toBool(); });
}

QStringList Table::idsWith(const char* field, const QString& text) const
{
    return idsWhere([&](const QString&, const Value& record) { return record[field].toString() == text; });
}

Value buildRecord(const std::vector<TableField>& fields, const Value& fileRecord)
{
    std::vector<Value::Field> built;
    built.reserve(fields.size());
    for (const TableField& field : fields) {
        Value value = fileRecord[field.source];
        if (value.isMissing())
            value = field.fallback.copy();
        if (!value.isMissing())
            built.push_back({field.name, std::move(value)});
    }
    return Value::recordOf(std::move(built));
}

void fillMissing(Value record, const std::vector<Value::Field>& defaults)
{
    for (const auto& [key, value] : defaults)
        if (!record.has(key))
            record.set(key, value);
}
