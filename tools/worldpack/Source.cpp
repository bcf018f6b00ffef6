/*
 * Reads the world's JSON files into entries, which remember their place so that a mistake can name
 * it. records is the main path: it takes one file or a whole folder, checks that no id is given
 * twice and then fills in the entries that are like another. The adding steps use the methods of
 * Entry to demand, limit and pick fields. Failures end the packing through a thrown Mistake.
 */
#include "worldpack/Source.h"

#include "platform/data/Json.h"

namespace worldpack {
namespace {

std::vector<Entry> entriesOf(const QString& place, const Value& list)
{
    std::vector<Entry> entries;
    for (const Value& fields : list) {
        // A record goes by its id, else its name, else its number from 1, as in "missions/c.json:
        // record 3".
        const Value name = fields["id"].orElse(fields["name"]).orElse(QString("record %1").arg(entries.size() + 1));
        entries.push_back({place + ": " + name.toString(), fields});
    }
    return entries;
}

void checkIds(const std::vector<Entry>& records)
{
    QHash<QString, QString> places;
    for (const Entry& record : records) {
        // A new id gets an empty place here, so a filled one means a repeat. Records without an id
        // share one slot and are let through.
        QString& place = places[record["id"].toString()];
        if (!place.isEmpty() && record.fields.has("id"))
            record.fail(QString("the id \"%1\" is taken by %2").arg(record.id(), place));
        place = record.place;
    }
}

void inherit(Entry& entry, const std::vector<Entry>& all)
{
    const Value like = entry["like"];
    const auto model = std::ranges::find(all, like, [](const Entry& other) { return other["id"]; });
    // Likeness goes one step only. This holds in whatever order the entries come, since an entry
    // keeps its "like" after it has inherited.
    if (model == all.end() || model->fields.has("like"))
        entry.fail(QString("is like \"%1\", which is no original of its kind").arg(like.toString()));
    // The model is copied because joined writes into what it is given. The entry's own fields win.
    entry.fields = joined(model->fields.copy(), entry.fields);
}

} // namespace

Value Entry::need(const QString& key) const
{
    if (fields[key].isNone())
        fail(QString("\"%1\" is missing").arg(key));
    return fields[key];
}

std::vector<Entry> Entry::parts(const QString& key) const
{
    return entriesOf(place, need(key));
}

void Entry::allow(const QString& keys) const
{
    const QStringList allowed = keys.split(' ');
    for (const QString& key : fields.keys())
        if (!allowed.contains(key))
            fail(QString("unknown key \"%1\"").arg(key));
}

Value Entry::pick(const QString& keys) const
{
    Value picked = Value::record();
    // A missing key is left out rather than set to none, so that joining the result doesn't blot
    // out a value.
    for (const QString& key : keys.split(' '))
        if (fields.has(key))
            picked.set(key, fields[key]);
    return picked;
}

Entry Source::file(const QString& path) const
{
    const auto content = json::readFile(folder + "/" + path, json::Keys::Differ);
    if (!content)
        throw Mistake(path + ": " + content.error());
    return {path, *content};
}

QStringList Source::filesIn(const QString& subfolder) const
{
    QStringList paths;
    // Sorted by name, so that records come in the same order at every packing.
    for (const QString& name : QDir(folder + "/" + subfolder).entryList({"*.json"}, QDir::Files, QDir::Name))
        paths << subfolder + "/" + name;
    return paths;
}

std::vector<Entry> Source::records(const QString& path) const
{
    std::vector<Entry> all;
    for (const QString& name : path.endsWith(".json") ? QStringList{path} : filesIn(path)) {
        const Entry list = file(name);
        if (!list.fields.isList())
            list.fail("a list of records is expected");
        std::ranges::copy(entriesOf(name, list.fields), std::back_inserter(all));
    }
    // Covers all files of a folder together, and comes before inherit, which finds a model by its
    // id.
    checkIds(all);
    for (Entry& entry : all)
        if (entry.fields.has("like"))
            inherit(entry, all);
    return all;
}

// Later fields win. The record passed in changes too, as copies of a Value share their fields;
// pass a copy() to keep the original.
Value joined(Value record, const Value& more)
{
    for (const auto& [key, value] : more.fields())
        record.set(key, value);
    return record;
}

} // namespace worldpack
