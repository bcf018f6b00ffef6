#include "platform/io/FolderLock.h"

#include <QDir>
#include <QTemporaryFile>

namespace {

// Without room, the lock of a program that has died stays, too.
bool hasRoom(const QString& folder)
{
    QTemporaryFile note(folder + "/XXXXXX");
    return note.open() && note.write("x") == 1 && note.flush();
}

} // namespace

FolderLock::FolderLock(const QString& folder) : file(folder + "/in-use.lock")
{
    QDir().mkpath(folder);
    file.setStaleLockTime(0);
    if (file.tryLock())
        return;
    reason = file.error() == QLockFile::LockFailedError && hasRoom(folder)
                 ? QString("The folder %1 is in use: another copy of this program is running on it.").arg(folder)
                 : QString("Nothing can be written in the folder %1.").arg(folder);
}
