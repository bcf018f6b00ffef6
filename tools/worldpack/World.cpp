#include "worldpack/World.h"

#include <QFileInfo>

namespace worldpack {

World::World(const QString& worldFolder, const QString& artFolder)
    : source(worldFolder), curve(source.file("curve.json")), timing(artFolder),
      battleEffects(source.records("effects/battle")), gearEffects(source.records("effects/gear.json")),
      stats(source.records("effects/stats.json"))
{
    for (const char* table :
         {"skills", "library", "enemy", "npc", "pet", "mission", "gamedata", "talents", "senjutsu", "skill-effect",
          "weapon-effect", "back_item-effect", "accessory-effect", "arena-effect", "animation"})
        tables.set(table, Value::list());

    for (const QString& path : source.filesIn("screens"))
        joined(screen(QFileInfo(path).baseName()), source.file(path).fields);
    screen("encyclopedia")
        .set("effect", Value::record({{"buffs", battleEffects.explained("Buff")},
                                      {"debuffs", battleEffects.explained("Debuff")}}));

    for (const QString& path : source.filesIn("rules")) {
        Value settings = source.file(path).fields;
        settings.remove("about");
        rules.set(QFileInfo(path).baseName(), settings);
    }
    rules.set("levels", curve.levels());
}

void World::add(const QString& table, const Entry& from, const Value& record)
{
    const QString id = record["id"].orElse(record["skill_id"]).toString();
    QString& place = places[table + '/' + id];
    if (!place.isEmpty())
        from.fail(QString("the id \"%1\" is taken by %2").arg(id, place));
    place = from.place;
    tables[table].push(record);
}

void World::fail(const QString& table, const Value& record, const QString& message) const
{
    throw Mistake(places[table + '/' + record["id"].toString()] + ": " + message);
}

Value World::screen(const QString& key)
{
    for (const Value& record : tables["gamedata"])
        if (record["id"] == Value(key))
            return record["data"];
    Value data = Value::record();
    tables["gamedata"].push(Value::record({{"id", key}, {"data", data}}));
    return data;
}

void append(Value record, const QString& key, const Value& item)
{
    record.set(key, record[key].orElse(Value::list()).push(item));
}

} // namespace worldpack
