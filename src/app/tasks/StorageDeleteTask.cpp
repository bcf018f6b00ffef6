#include "app/tasks/StorageDeleteTask.h"

#include "Storage/Character.h"
#include "platform/io/Files.h"

#include <QDir>

void StorageDeleteTask::start(Splash& splash)
{
    Value options = main.runtime.options();
    if (!Character.storage_delete || options["storage_deleted_version"].toString() == Character.build_num)
        return complete();

    splash.status("Deleting storage...");
    const QDir storage(main.runtime.settings.storageFolder());
    for (const QString& name : storage.entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot))
        if (name != "hot")
            files::removeTree(storage.filePath(name));
    options.set("storage_deleted_version", Character.build_num);
    main.runtime.saveOptions();
    complete();
}
