/*
 * Puts a count before a name and adds an "s" unless it is 1, so 0 gets the plural too.
 */
#pragma once

#include <QString>

// "1 Turn", "2 Turns".
inline QString counted(qint64 count, const QString& thing)
{
    return QString::number(count) + ' ' + thing + (count == 1 ? "" : "s");
}
