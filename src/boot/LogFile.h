#pragma once

#include <QDir>
#include <QFile>

// Adds a line to a log, making the file and its folder as needed. A log that can't be written is no reason to stop.
inline void appendLine(const QString& path, const QString& line)
{
    QFile file(path);
    if (file.open(QIODevice::Append) || (QDir().mkpath(QFileInfo(path).path()) && file.open(QIODevice::Append)))
        file.write(line.toUtf8() + '\n');
}
