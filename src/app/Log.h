// The game's log. Errors and warnings go to the terminal; the rest only with QT_LOGGING_RULES="quillmoor=true".
// Nothing is stored, and no password or session key belongs in it.
#pragma once

#include <QString>

namespace Log {

void debug(const char* source, const QString& message);
void info(const char* source, const QString& message);
void warning(const char* source, const QString& message); // what may well happen: a lost connection
void error(const char* source, const QString& message);   // what must not: the tour and the tests fail on it

} // namespace Log
