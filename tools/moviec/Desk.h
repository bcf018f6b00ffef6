// The workbench that works on real folders.
#pragma once

#include "moviec/Job.h"
#include "moviec/Ledger.h"

#include <mutex>

namespace moviec {

// The art folder as all jobs of one run see it. For any thread.
class Sources {
public:
    explicit Sources(QString art) : art(std::move(art)) {}

    const Svg& svg(const QString& path);
    const Value& json(const QString& path);
    QByteArray read(const QString& path) const;
    QStringList list(const QString& folder, const QString& pattern) const; // the files' names, sorted

    // Changes when the file does, or the answer to a listing that is written as "folder//pattern".
    QString stamp(const QString& source);

private:
    template <class T>
    struct Parsed {
        std::mutex parsing;
        std::optional<T> content;
    };

    template <class T>
    const T& parseOnce(std::map<QString, Parsed<T>>& files, const QString& path, const std::function<T()>& parse);

    const Paints& paints();

    QString art;
    std::mutex mutex;
    std::map<QString, Parsed<Svg>> drawings;
    std::map<QString, Parsed<Value>> tables;
    std::map<QString, Parsed<Paints>> palettes;
    QHash<QString, QString> stamps;
};

// One job's workbench. It notes what the job reads and writes.
class Desk : public Workbench {
public:
    Desk(Sources& sources, QString content) : sources(sources), content(std::move(content)) {}

    const Svg& svg(const QString& path) override;
    const Value& json(const QString& path) override;
    QByteArray read(const QString& path) override;
    QStringList list(const QString& folder, const QString& pattern) override;
    void write(const QString& path, const movie::Movie& movie) override;
    void write(const QString& path, const QByteArray& bytes) override;

    const LedgerEntry& notes() const { return entry; }

private:
    void note(const QString& source);

    Sources& sources;
    QString content;
    LedgerEntry entry;
};

} // namespace moviec
