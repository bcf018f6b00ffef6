/*
 * Brings outputs up to date in three stages: choose jobs, run them, tidy up. build() carries each
 * job's old entry into a new ledger and makes a Task where isCurrent() says no. perform() then
 * works on one Task with a Desk of its own, while the Sources are shared between the threads. Back
 * on one thread, the entries return to the ledger, makersOf() looks for outputs made twice, and
 * old outputs without a maker are deleted before the ledger is written.
 */
#include "moviec/Build.h"

#include "moviec/Desk.h"

#include <QCryptographicHash>
#include <QFile>
#include <QtConcurrentMap>

namespace moviec {
namespace {

struct Task {
    const Job* job;
    LedgerEntry entry;
    QString error;
};

// A job that is new or has failed has an empty recipe, which equals no digest, so it runs. Outputs
// need only exist; their bytes aren't compared.
bool isCurrent(const LedgerEntry& entry, const QByteArray& recipe, Sources& sources, const QString& content)
{
    if (entry.recipe != recipe)
        return false;
    for (auto source = entry.sources.cbegin(); source != entry.sources.cend(); ++source)
        if (sources.stamp(source.key()) != source.value())
            return false;
    return std::ranges::all_of(entry.outputs, [&](const QString& path) { return QFile::exists(content + '/' + path); });
}

void perform(Task& task, Sources& sources, const QString& content)
{
    Desk desk(sources, content);
    try {
        task.job->run(desk);
        task.entry = {task.entry.recipe, desk.notes().sources, desk.notes().outputs};
    } catch (const Error& error) {
        // What it made before stays until it succeeds again.
        task.error = QString::fromUtf8(error.what());
        // Without this, the job would count as current in the next run if its old outputs still
        // exist.
        task.entry.recipe.clear();
        task.entry.outputs += desk.notes().outputs;
        task.entry.outputs.removeDuplicates();
    }
}

// Which job makes each output. Two jobs that make the same one both count as failed.
QHash<QString, QString> makersOf(Ledger& ledger, QStringList& errors)
{
    QHash<QString, QString> makers;
    for (auto entry = ledger.begin(); entry != ledger.end(); ++entry) {
        for (const QString& path : std::as_const(entry->outputs)) {
            // A path nobody has claimed yet yields the entry's own key, so only a second job gets
            // past this test.
            if (const QString other = makers.value(path, entry.key()); other != entry.key()) {
                errors << QString("%1 is made by both %2 and %3").arg(path, other, entry.key());
                entry->recipe.clear();
                ledger[other].recipe.clear();
            }
            makers.insert(path, entry.key());
        }
    }
    return makers;
}

} // namespace

BuildReport build(const Folders& folders, const std::vector<Job>& jobs, const QByteArray& compiler)
{
    const Ledger before = readLedger(folders.content);
    Sources sources(folders.art);
    BuildReport report;
    Ledger after;
    std::vector<Task> tasks;
    for (const Job& job : jobs) {
        if (after.contains(job.name)) {
            report.errors << QString("two jobs are called %1").arg(job.name);
            continue;
        }
        const QByteArray recipe = QCryptographicHash::hash(compiler + job.recipe, QCryptographicHash::Md5);
        const LedgerEntry& entry = after[job.name] = before.value(job.name);
        if (!isCurrent(entry, recipe, sources, folders.content))
            tasks.push_back({&job, {recipe, {}, entry.outputs}, {}});
    }
    // With no tasks, every job was in the old ledger, so a different size means that a job is gone
    // and its outputs have to be removed.
    if (tasks.empty() && after.size() == before.size())
        return report;

    QtConcurrent::blockingMap(tasks, [&](Task& task) { perform(task, sources, folders.content); });
    for (const Task& task : tasks) {
        after[task.job->name] = task.entry;
        report.ran << task.job->name;
        if (!task.error.isEmpty())
            report.errors << task.error;
    }
    const QHash<QString, QString> makers = makersOf(after, report.errors);
    // Only paths from the old ledger are deleted; a file that no job is known to have made stays.
    for (const LedgerEntry& entry : before)
        for (const QString& path : entry.outputs)
            if (!makers.contains(path))
                QFile::remove(folders.content + '/' + path);
    writeLedger(folders.content, after);
    report.errors.removeDuplicates();
    return report;
}

} // namespace moviec
