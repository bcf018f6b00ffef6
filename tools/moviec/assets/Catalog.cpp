/*
 * Turns the packed tables of the content folder into a list of movies to make. Each asset pairs a
 * record with the path of its movie and the function that generates its members, so listing draws
 * nothing. Tables pass through reading, inflating and parsing, and a failure in any of these steps
 * ends in an Error with the table's path.
 */
#include "moviec/assets/Catalog.h"

#include "moviec/assets/Generators.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"

namespace moviec {
namespace {

// The part of the id before the first underscore decides: "material_07" goes to "materials", and
// an unknown prefix to "items".
QString folderOfItem(const QString& id)
{
    static const QHash<QString, QString> folders{
        {"material", "materials"}, {"essential", "essentials"}, {"item", "consumables"}};
    return folders.value(id.section('_', 0, 0), "items");
}

Members skillIconMembers(Workbench& bench, const Value& record)
{
    return {{"icon", skillIcon(bench, record["art"])}};
}

} // namespace

Value readTable(const QString& content, const QString& name)
{
    const QString path = content + "/server/game_data/" + name + ".bin";
    // Unwraps the result of one step. It is generic because the steps yield different types.
    const auto checked = [&](auto result) {
        if (!result)
            throw Error(path, 0, result.error());
        return *result;
    };
    return checked(json::read(checked(bytes::inflate(checked(files::read(path))))));
}

Value readScreenData(const QString& content, const QString& key)
{
    for (const Value& entry : readTable(content, "gamedata"))
        if (entry["id"] == key)
            return entry["data"];
    // An unknown key isn't an error here; the caller gets an empty value.
    return {};
}

std::vector<Asset> listAssets(const QString& content)
{
    std::vector<Asset> assets;
    const auto add = [&](const QString& folder, const Value& record, decltype(Asset::generate) generate) {
        assets.push_back({"server/assets/" + folder + '/' + record["id"].toString() + ".swf", record, generate});
    };
    const auto addAll = [&](const QString& folder, const Value& records, decltype(Asset::generate) generate) {
        for (const Value& record : records)
            add(folder, record, generate);
    };
    for (const Value& item : readTable(content, "library"))
        add(folderOfItem(item["id"].toString()), item, itemMembers);
    // Read once but listed twice, as each skill gets a movie and a separate icon under the same
    // id.
    const Value skills = readTable(content, "skills");
    addAll("skills", skills, skillMembers);
    addAll("skill_icons", skills, skillIconMembers);
    addAll("enemy", readTable(content, "enemy"), enemyMembers);
    addAll("npcs", readTable(content, "npc"), npcMembers);
    addAll("pets", readTable(content, "pet"), petMembers);
    addAll("mission", readScreenData(content, "backgrounds")["list"], backgroundMembers);
    return assets;
}

} // namespace moviec
