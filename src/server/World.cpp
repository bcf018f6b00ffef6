/*
 * Reads rules from JSON and tables from packed files at first use, then keeps them for the life of
 * the `World`. Tables go from `packed` through `recordsOf`, which inflates and parses them, to
 * `table`, which orders them by id, or to `battleTables`. The shelf of parsed records is shared by
 * all worlds in the process.
 */
#include "server/World.h"

#include "Combat/rules/Tables.h"
#include "platform/data/Bytes.h"
#include "platform/data/FileShelf.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "server/Refusal.h"

#include <QDebug>

namespace server {
namespace {

constexpr std::array tablesOfThings{"library", "skills", "animation", "pet"};
FileShelf<Value> readTables;

template <class T>
T needed(const Result<T>& content, const QString& name)
{
    if (!content) {
        qCritical().noquote() << "The server cannot read" << name << "-" << content.error();
        refuse("The server's game data is incomplete.", 500);
    }
    return *content;
}

} // namespace

World::World(QString contentFolder) : folder(std::move(contentFolder)) {}

// Stands here because the header only declares `combat::OwnTables`, and the pointer needs the
// whole type to delete it.
World::~World() = default;

Value World::rules(const QString& name)
{
    // If the reading throws, the entry stays missing, so the next call tries again.
    Value& rules = loadedRules[name];
    if (rules.isMissing())
        rules = needed(json::readFile(folder + "/rules/" + name + ".json"), name);
    return rules;
}

QByteArray World::packed(const QString& table) const
{
    return needed(files::read(folder + "/game_data/" + table + ".bin"), table);
}

Value World::recordsOf(const QString& table) const
{
    const QByteArray file = packed(table);
    // The shelf is asked by the file's bytes, so a changed file is parsed anew while an equal one
    // is not.
    Value records = readTables.find(file);
    if (records.isMissing())
        readTables.keep(file, records = needed(json::read(needed(bytes::inflate(file), table)), table));
    return records;
}

Value World::table(const QString& name)
{
    Value& table = loadedTables[name];
    if (table.isMissing()) {
        const Value records = recordsOf(name);
        table = Value::record();
        // Records without an "id" go by their "skill_id". Of two with the same key the later one
        // stays.
        for (const Value& record : records)
            table.set(record["id"].orElse(record["skill_id"]).toString(), record);
    }
    return table;
}

// A battle completes the records that it reads, so these are its own.
const combat::Tables& World::battleTables()
{
    if (!loadedBattleTables) {
        auto built = std::make_unique<combat::OwnTables>();
        built->build([this](const QString& file) { return recordsOf(file); });
        loadedBattleTables = std::move(built);
    }
    return loadedBattleTables->tables;
}

bool World::knows(const QString& id)
{
    return std::ranges::any_of(tablesOfThings, [&](const char* name) { return table(name).has(id); });
}

QString World::digestOfThings() const
{
    // Made of the packed bytes in the order of `tablesOfThings`, so reordering that list changes
    // the digest too. Other tables, such as "enemy", have no part in it.
    QByteArray all;
    for (const char* name : tablesOfThings)
        all += packed(name);
    return bytes::sha256(all);
}

} // namespace server
