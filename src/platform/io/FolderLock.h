#pragma once

#include <QLockFile>

// Keeps a folder for one program, for as long as it lives. The lock of a program that has died doesn't count.
class FolderLock {
public:
    explicit FolderLock(const QString& folder); // makes the folder if need be

    QString error() const { return reason; } // for the player; empty if the folder is ours

private:
    QLockFile file;
    QString reason;
};
