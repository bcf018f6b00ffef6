// The downloaded content, the record of what in it was verified, and the launcher's log.
#pragma once

#include "platform/Result.h"

#include <QElapsedTimer>
#include <QMap>

// "1.1.10" is 1,001,010. More than three parts make 0, and so does a part that isn't a plain number.
qint64 versionCode(const QString& version);

struct ContentList {
    QString version;
    QMap<QString, QString> files; // SHA-256 by path

    static ContentList read(const QString& file); // empty if it is missing or damaged
};

class HotFolder {
public:
    explicit HotFolder(QString folder);

    // Whether a server may put a file there: inside the folder, and not in place of the launcher's own.
    static bool mayHold(const QString& path);
    QString fileAt(const QString& path) const { return folder + '/' + path; }
    QString staging() const { return fileAt(".dl"); }

    const ContentList& record() const { return recorded; }
    // Moves a verified file into place in one step, and records it.
    std::optional<Failure> install(const QString& stagedFile, const QString& path, const QString& sha256);
    // These two last once `writeState` has followed.
    void dropHot(const QString& path);
    void setVersion(const QString& version) { recorded.version = version; }
    void clearHot();
    void writeState();

    void log(const QString& text) const;

private:
    void readJournal();

    const QString folder;
    ContentList recorded;
    QElapsedTimer sinceStart;
};
