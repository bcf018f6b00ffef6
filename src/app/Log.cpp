/*
 * Sends every message to one logging category, with its source in front.
 */
#include "app/Log.h"

#include <QLoggingCategory>

namespace {
// By default the category lets through warnings and worse; debug and info need a logging rule.
Q_LOGGING_CATEGORY(game, "quillmoor", QtWarningMsg)
}

void Log::debug(const char* source, const QString& message)
{
    qCDebug(game, "%s: %s", source, qUtf8Printable(message));
}

void Log::info(const char* source, const QString& message)
{
    qCInfo(game, "%s: %s", source, qUtf8Printable(message));
}

void Log::warning(const char* source, const QString& message)
{
    qCWarning(game, "%s: %s", source, qUtf8Printable(message));
}

void Log::error(const char* source, const QString& message)
{
    qCCritical(game, "%s: %s", source, qUtf8Printable(message));
}
