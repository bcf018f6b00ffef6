#include "moviec/Desk.h"

#include "platform/movie/Swf.h"

#include <QDateTime>
#include <QDir>

namespace moviec {

const Svg& Sources::svg(const QString& path)
{
    std::unique_lock lock(mutex);
    Drawing& drawing = drawings[path];
    lock.unlock();

    const std::lock_guard reading(drawing.reading);
    if (!drawing.svg)
        drawing.svg = Svg::read(art + '/' + path);
    return *drawing.svg;
}

QByteArray Sources::read(const QString& path) const
{
    QFile file(art + '/' + path);
    if (!file.open(QIODevice::ReadOnly))
        throw Error(file.fileName(), 0, "there is no such file");
    return file.readAll();
}

QStringList Sources::list(const QString& folder, const QString& pattern) const
{
    return QDir(art + '/' + folder).entryList({pattern}, QDir::Files, QDir::Name);
}

QString Sources::stamp(const QString& source)
{
    const std::lock_guard lock(mutex);
    if (!stamps.contains(source)) {
        const QFileInfo file(art + '/' + source);
        const QStringList listing = source.split("//");
        stamps[source] = listing.size() == 2
                             ? list(listing[0], listing[1]).join('/')
                             : QString("%1 %2").arg(file.size()).arg(file.lastModified().toMSecsSinceEpoch());
    }
    return stamps[source];
}

void Desk::note(const QString& source)
{
    if (!entry.sources.contains(source))
        entry.sources.insert(source, sources.stamp(source));
}

const Svg& Desk::svg(const QString& path)
{
    note(QDir::cleanPath(path));
    return sources.svg(QDir::cleanPath(path));
}

QByteArray Desk::read(const QString& path)
{
    note(QDir::cleanPath(path));
    return sources.read(path);
}

QStringList Desk::list(const QString& folder, const QString& pattern)
{
    note(QDir::cleanPath(folder) + "//" + pattern);
    return sources.list(folder, pattern);
}

void Desk::write(const QString& path, const movie::Movie& movie)
{
    write(path, swf::write(movie));
}

void Desk::write(const QString& path, const QByteArray& bytes)
{
    entry.outputs << path;
    QFile file(content + '/' + path);
    if (file.size() == bytes.size() && file.open(QIODevice::ReadOnly) && file.readAll() == bytes)
        return;
    file.close();
    QDir().mkpath(QFileInfo(file).path());
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.flush())
        throw Error(file.fileName(), 0, file.errorString());
}

} // namespace moviec
