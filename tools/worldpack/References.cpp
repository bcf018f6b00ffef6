// Finds what leads nowhere, in whatever file and field it stands: ids without a record, and money that there isn't. And
// what leads to two places: a name that is given twice.
#include "Storage/Reward.h"
#include "worldpack/World.h"

namespace worldpack {
namespace {

const QStringList drawings{"looks", "throws"}; // fields that name parts of the art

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

bool isWhole(const QString& number)
{
    bool isWhole = false;
    number.toInt(&isWhole);
    return isWhole;
}

// "gold_500"; or an id, which may have "%s" for the gender, and ":" with a count or level after it.
bool leadsSomewhere(const QString& name, const QSet<QString>& known)
{
    if (Reward::parse(name, 0).isCurrency())
        return isWhole(name.section('_', 1));
    const QString id = name.section(':', 0, 0);
    return known.contains(withGender(id, 0)) && known.contains(withGender(id, 1)) &&
           (id == name || isWhole(name.section(':', 1)));
}

// Whatever looks like one of them, so that a misspelt one does, too. A season numbers its own battles and scenes.
const QRegularExpression reference(R"(^(?!battle_|scene_)[A-Za-z]+[_:-]\d[\w%]*(:.*)?$)");

// What a list calls its own records. Two of them may well name the same reward.
void checkNames(const Entry& entry, const Value& list)
{
    QSet<QString> taken;
    for (const Value& record : list) {
        const QString name = record["id"].orElse(record["code"]).orElse(record["key"]).toString();
        if (taken.contains(name))
            entry.fail(QString("two records of a list are called \"%1\"").arg(name));
        if (!name.isEmpty() && !name.contains(reference))
            taken << name;
    }
}

void check(const Entry& entry, const Value& value, const QSet<QString>& known)
{
    if (value.isText())
        for (const QString& name : Reward::entriesOf(value).filter(reference))
            if (!leadsSomewhere(name, known))
                entry.fail(QString("there is no \"%1\"").arg(name));

    checkNames(entry, value);
    for (const Value& item : value)
        check(entry, item, known);
    for (const auto& [key, field] : value.fields()) {
        check(entry, key, known);
        if (!drawings.contains(key))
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
