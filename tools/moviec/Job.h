// The compiler's work comes in jobs. They run side by side, and only those whose sources have changed.
#pragma once

#include "moviec/Svg.h"
#include "platform/data/Value.h"

#include <functional>

namespace moviec {

struct Folders {
    QString art;     // the checkout's art/
    QString content; // app/ is what the game brings along, server/ what the local server hands out
};

// What a running job reads and writes. Whatever it reads through here makes it run again when it changes.
class Workbench {
public:
    virtual ~Workbench() = default;

    // Paths are below art/. Drawings and tables are parsed once a run and shared between threads.
    virtual const Svg& svg(const QString& path) = 0;
    virtual const Value& json(const QString& path) = 0;
    virtual QByteArray read(const QString& path) = 0;
    virtual QStringList list(const QString& folder, const QString& pattern) = 0; // the files' names, sorted

    // Paths are below the content folder: "app/game/DailyStamp.swf".
    virtual void write(const QString& path, const movie::Movie& movie) = 0;
    virtual void write(const QString& path, const QByteArray& bytes) = 0;
};

struct Job {
    QString name;
    QByteArray recipe;                   // what else decides its result, such as a record
    std::function<void(Workbench&)> run; // throws Error
};

std::vector<Job> screenJobs(const Folders& folders);
std::vector<Job> assetJobs(const Folders& folders);

} // namespace moviec
