/*
 * Builds the whole pack in memory before the server's folder is touched. expand runs the adding
 * steps over one shared World, checks the result and hands out its tables and rules; a Mistake
 * thrown on the way becomes the returned failure. write then goes through the pack file by file
 * and clears out leftovers at the end.
 */
#include "worldpack/Pack.h"

#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "worldpack/World.h"

#include <QDir>

namespace worldpack {
namespace {

bool update(const QString& path, const QByteArray& content)
{
    const auto present = files::read(path);
    return (present && *present == content) || files::write(path, content);
}

// What is no longer in the world must not live on in the folder.
bool removeAllBut(const Value& kept, const QString& folder, const QString& pattern)
{
    return std::ranges::all_of(QDir(folder).entryInfoList({pattern}, QDir::Files), [&](const QFileInfo& file) {
        return kept.has(file.completeBaseName()) || QFile::remove(file.filePath());
    });
}

} // namespace

Result<Pack> expand(const QString& worldFolder, const QString& artFolder)
{
    try {
        World world(worldFolder, artFolder);
        // completeKits must stay last, because it chooses from what the others have added.
        for (const auto add : {addItems, addSkills, addTalents, addSageSkills, addFighters, addMissions, addPoses,
                               addSquads, completeKits})
            add(world);
        checkReferences(world);
        checkUses(world);
        return Pack{world.tables, world.rules};
    } catch (const Mistake& mistake) {
        return Failure{mistake.what()};
    }
}

bool write(const Pack& pack, const QString& serverFolder)
{
    bool written = true;
    // The &= calls update even after a failure, so one bad file doesn't hold up the rest.
    for (const auto& [name, table] : pack.tables.fields())
        written &= update(serverFolder + "/game_data/" + name + ".bin", bytes::deflate(json::write(table)));
    for (const auto& [name, rules] : pack.rules.fields())
        written &= update(serverFolder + "/rules/" + name + ".json", json::write(rules, json::Layout::Indented));
    // Nothing is removed unless all the writing went well.
    return written && removeAllBut(pack.tables, serverFolder + "/game_data", "*.bin") &&
           removeAllBut(pack.rules, serverFolder + "/rules", "*.json");
}

} // namespace worldpack
