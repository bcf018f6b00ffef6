/*
 * Stands in for Qt's message handler, gathers critical messages in one list under a mutex and
 * hands the others to the handler that was there before.
 */
#include "platform/ErrorLog.h"

#include <mutex>

namespace {

std::mutex mutex;
QStringList errors;
QtMessageHandler printer = nullptr;

void collect(QtMsgType type, const QMessageLogContext& context, const QString& message)
{
    if (type != QtCriticalMsg)
        return printer(type, context, message);
    const std::scoped_lock lock(mutex);
    errors << message;
}

} // namespace

ErrorLog::ErrorLog()
{
    // Drops what came in after an earlier log was last emptied.
    take();
    printer = qInstallMessageHandler(collect);
}

ErrorLog::~ErrorLog()
{
    qInstallMessageHandler(printer);
}

QStringList ErrorLog::take()
{
    const std::scoped_lock lock(mutex);
    return std::exchange(errors, {});
}
