// Downloaded content, the record of what in it was verified, and a log.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

#include <QElapsedTimer>
#include <QFileInfo>
#include <QMap>

// A file as a server lists it.
struct ContentFile {
    explicit ContentFile(const Value& entry);

    bool isSound() const;

    QString path, sha256, url;
    qint64 size;
};

// "1.1.10" is 1,001,010. More than three parts make 0, and so does a part that isn't a plain number.
qint64 versionCode(const QString& version);

struct ContentList {
    QString version;
    QMap<QString, QString> files; // SHA-256 by path

    static ContentList read(const QString& file); // empty if it is missing or damaged
};

class ContentFolder {
public:
    // The log and what is not yet whole lie beside the record.
    ContentFolder(QString folder, QString recordFile);

    // Whether a server may put a file there: inside the folder, and not in place of the launcher's own.
    static bool mayHold(const QString& path);
    QString fileAt(const QString& path) const { return folder + '/' + path; }
    QString staging() const { return own(".dl"); } // where downloads wait until they are whole

    const ContentList& record() const { return recorded; }
    // Moves a verified file into place in one step, and records it.
    std::optional<Failure> install(const QString& stagedFile, const QString& path, const QString& sha256);
    // These last once `writeState` has followed.
    void dropHot(const QString& path);
    void setVersion(const QString& version) { recorded.version = version; }
    void setFiles(QMap<QString, QString> files) { recorded.files = std::move(files); }
    void clearHot();
    void writeState();

    bool hasRoomFor(qint64 bytes) const; // as far as the disk tells

    void log(const QString& text) const;

private:
    QString own(const QString& name) const { return QFileInfo(recordFile).path() + '/' + name; }
    void readJournal();

    const QString folder, recordFile;
    ContentList recorded;
    QElapsedTimer sinceStart;
};
