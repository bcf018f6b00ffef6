#pragma once

#include <QStringList>

namespace legacy {

// The old client's log. It goes to the debug output; the last lines are kept for a report to the server.
class Out {
public:
    static constexpr int QUEUE_SIZE = 50;

    static void debug(const QString& source, const QString& message);
    static void error(const QString& source, const QString& message); // kept
    static void data(const QString& source, const QString& message);  // kept, and not written

    static QString getLoggerDump() { return logger.join('\n'); }
    static QString dataLogger() { return kept.join('\n'); }

    static void trace(const QString& line); // as it is, to the debug output

    static inline QStringList logger; // the errors

private:
    static void keep(QStringList& queue, const QString& line);

    static inline QStringList kept;
};

} // namespace legacy
