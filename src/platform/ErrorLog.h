#pragma once

#include <QStringList>

// Collects the errors that are logged (qCritical, from any thread) while it lives, in place of printing them.
// The tour and the tests fail on what it holds. One at a time.
class ErrorLog {
public:
    ErrorLog();
    ~ErrorLog();
    ErrorLog(const ErrorLog&) = delete;

    // The errors since the last call.
    QStringList take();
};
