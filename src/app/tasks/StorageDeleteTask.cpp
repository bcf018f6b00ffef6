/*
 * Has the stored assets synced and falls back to a wipe, where one is due, if that fails, takes
 * too long or has no asset record to go by. Each path leads through `onSynced`, which completes
 * the task.
 */
#include "app/tasks/StorageDeleteTask.h"

#include "Storage/Character.h"
#include "app/host/AssetRecord.h"
#include "platform/io/Files.h"

#include <QDir>

constexpr int longestSync = 120'000;

void StorageDeleteTask::start(Splash& splash)
{
    if (!QFileInfo::exists(assetRecord(main.runtime.settings)))
        return onSynced(splash, false);
    // After two minutes the sync is aborted and counts as unfinished.
    scope.after(longestSync, [this, &splash] {
        sync.abort();
        onSynced(splash, false);
    });
    sync.run(splash, isWipeDue(), scope.guard([this, &splash](bool hasFinished) { onSynced(splash, hasFinished); }));
}

bool StorageDeleteTask::isWipeDue() const
{
    return Character.storage_delete &&
           main.runtime.options()["storage_deleted_version"].toString() != Character.build_num;
}

void StorageDeleteTask::onSynced(Splash& splash, bool hasFinished)
{
    scope.clear();
    if (!hasFinished) {
        if (!isWipeDue())
            return complete();
        splash.status("Deleting storage...");
        wipe();
    }
    // Noted after the wipe: if the game ends midway, the build isn't written down and the wipe is
    // still due at the next start.
    main.runtime.options().set("storage_deleted_version", Character.build_num);
    main.runtime.saveOptions();
    complete();
}

void StorageDeleteTask::wipe()
{
    const QDir storage(main.runtime.settings.storageFolder());
    for (const QString& name : storage.entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot))
        if (name != "hot")
            files::removeTree(storage.filePath(name));
}
