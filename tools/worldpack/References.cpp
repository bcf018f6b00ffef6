// Finds ids that lead nowhere, in whatever file and field they stand.
#include "worldpack/World.h"

namespace worldpack {
namespace {

QSet<QString> knownIds(const World& world)
{
    QSet<QString> ids = {"back_00", "accessory_00"}; // wearing none
    for (const auto& [name, table] : world.tables.fields())
        for (const Value& record : table) {
            ids << record["id"].toString();
            if (record["id"] == Value("backgrounds"))
                for (const Value& background : record["data"]["list"])
                    ids << background["id"].toString();
        }
    return ids;
}

// An id may have "%s" for the gender, and ":" with a count or level after it.
void check(const Entry& entry, const Value& value, const QSet<QString>& known)
{
    static const QRegularExpression reference(
        R"(^((?:wpn|back|set|hair|face|accessory|material|essential|item|skill|sen|ene|npc|pet|ani|msn|mission)_\d[\w%]*)(:\d+)?$)");
    const QString id = value.isText() ? reference.match(value.toString()).captured(1) : QString();
    for (const char* gender : {"0", "1"})
        if (!id.isEmpty() && !known.contains(QString(id).replace("%s", gender)))
            entry.fail(QString("there is no \"%1\"").arg(id));

    for (const Value& item : value)
        check(entry, item, known);
    for (const auto& [key, field] : value.fields()) {
        check(entry, key, known);
        if (key != "looks") // those are drawings
            check(entry, field, known);
    }
}

} // namespace

void checkReferences(const World& world)
{
    const QSet<QString> known = knownIds(world);
    for (const Entry& mission : world.source.records("missions"))
        check(mission, mission.fields, known);
    for (const char* folder : {"talents", "screens", "rules"})
        for (const QString& path : world.source.filesIn(folder))
            for (const auto& [key, value] : world.source.file(path).fields.fields())
                check({path + ": " + key}, value, known);
}

} // namespace worldpack
