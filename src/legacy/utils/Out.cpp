/*
 * Gives log lines one form and sends them to the debug output, to a bounded queue in memory, or,
 * for errors, to both.
 */
#include "legacy/utils/Out.h"

#include <QLoggingCategory>

namespace legacy {

namespace {

// The category starts at warnings, so trace() shows nothing until a logging rule turns its debug
// level on.
Q_LOGGING_CATEGORY(debugOutput, "quillmoor.legacy", QtWarningMsg)

QString lineOf(const char* kind, const QString& source, const QString& message)
{
    return QString("Out :: %1 :: %2 :: %3").arg(kind, source, message);
}

} // namespace

void Out::trace(const QString& line)
{
    qCDebug(debugOutput).noquote() << line;
}

void Out::debug(const QString& source, const QString& message)
{
    trace(lineOf("Debug", source, message));
}

void Out::error(const QString& source, const QString& message)
{
    const QString line = lineOf("Error", source, message);
    keep(logger, line);
    trace(line);
}

void Out::data(const QString& source, const QString& message)
{
    keep(kept, lineOf("Data", source, message));
}

void Out::keep(QStringList& queue, const QString& line)
{
    // A queue that already holds 50 lines loses its oldest before the new one goes in.
    if (queue.size() >= QUEUE_SIZE)
        queue.removeFirst();
    queue << line;
}

} // namespace legacy
