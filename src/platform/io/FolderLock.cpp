#include "platform/io/FolderLock.h"

#include "platform/io/Files.h"

#include <QDir>
#include <QSysInfo>
#include <QTemporaryFile>

namespace {

// Without room, the lock of a program that has died stays, too.
bool hasRoom(const QString& folder)
{
    QTemporaryFile note(folder + "/XXXXXX");
    return note.open() && note.write("x") == 1 && note.flush();
}

// Its id is what QLockFile writes in the fourth line. The name may change with the network, or be that of many.
bool isOfAnotherMachine(const QString& lock)
{
    const Result<QByteArray> note = files::read(lock);
    const QByteArray machine = note ? note->split('\n').value(3) : QByteArray();
    return !machine.isEmpty() && machine != QSysInfo::machineUniqueId();
}

} // namespace

FolderLock::FolderLock(const QString& folder) : file(folder + "/in-use.lock")
{
    QDir().mkpath(folder);
    file.setStaleLockTime(0);
    if (file.tryLock())
        return;
    if (file.error() != QLockFile::LockFailedError || !hasRoom(folder)) {
        reason = QString("Nothing can be written in the folder %1.").arg(folder);
    } else if (isOfAnotherMachine(file.fileName())) {
        // On a network drive, a machine may not see what another has locked. So only the player can tell.
        qint64 process = 0;
        QString machine, program;
        file.getLockInfo(&process, &machine, &program);
        reason = QString("The folder %1 is in use on the computer \"%2\". If the game no longer runs there, delete the "
                         "file in-use.lock in that folder, and start again.")
                     .arg(folder, machine);
    } else if (!file.removeStaleLockFile() || !file.tryLock()) { // which the system allows if its program has died
        reason = QString("The folder %1 is in use: another copy of this program is running on it.").arg(folder);
    }
}
