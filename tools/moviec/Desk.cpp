/*
 * Gives jobs the art, parsed once a run, and writes their outputs, while keeping the notes that
 * decide when a job must run again. A Desk notes a source's stamp first and then passes the
 * request to the shared Sources. Sources guards its maps with one mutex and each parse with the
 * entry's own, so different drawings can be parsed at the same time.
 */
#include "moviec/Desk.h"

#include "moviec/screens/Palette.h"
#include "platform/data/Json.h"
#include "platform/movie/Swf.h"

#include <QDateTime>
#include <QDir>

namespace moviec {
namespace {

const QString paletteFile = "kit/palette.xml";

// What records of the world show keeps its own colours.
bool followsTheme(const QString& drawing)
{
    return drawing.startsWith("kit/") || drawing.startsWith("screens/");
}

} // namespace

template <class T>
const T& Sources::parseOnce(std::map<QString, Parsed<T>>& files, const QString& path, const std::function<T()>& parse)
{
    // This lock covers only the lookup, as parsing a drawing can call paints(), which takes the
    // same mutex. The reference stays valid because a std::map doesn't move its entries.
    std::unique_lock lock(mutex);
    Parsed<T>& file = files[path];
    lock.unlock();

    const std::lock_guard parsing(file.parsing);
    // A second caller waits for the first and finds the content here. If parsing throws, it stays
    // empty and the next caller tries again.
    if (!file.content)
        file.content = parse();
    return *file.content;
}

const Svg& Sources::svg(const QString& path)
{
    return parseOnce<Svg>(drawings, path,
                          [&] { return Svg::read(art + '/' + path, followsTheme(path) ? paints() : Paints()); });
}

const Paints& Sources::paints()
{
    return parseOnce<Paints>(palettes, paletteFile,
                             [&] { return screens::paintsOf(screens::parseXml(read(paletteFile), paletteFile)); });
}

const Value& Sources::json(const QString& path)
{
    return parseOnce<Value>(tables, path, [&] {
        const Result<Value> table = json::read(read(path), json::Keys::Differ);
        if (!table)
            throw Error(art + '/' + path, 0, table.error());
        return *table;
    });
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
        // Desk cleans its paths, which folds double slashes, so a plain file isn't taken for a
        // listing. A listing of a.svg and b.svg has the stamp "a.svg/b.svg"; a file of 1200 bytes
        // has "1200 " and its time in milliseconds.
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
    const QString file = QDir::cleanPath(path);
    note(file);
    // The colours of such a drawing come from the palette, so a change there must run the job
    // again too.
    if (followsTheme(file))
        note(paletteFile);
    return sources.svg(file);
}

const Value& Desk::json(const QString& path)
{
    note(QDir::cleanPath(path));
    return sources.json(QDir::cleanPath(path));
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
    write(path, swf::write(movie, swf::Mark::With));
}

void Desk::write(const QString& path, const QByteArray& bytes)
{
    // Noted before anything can fail, so that perform() also learns of an output that went wrong.
    entry.outputs << path;
    QFile file(content + '/' + path);
    // A file with the same bytes keeps its time. If it is missing, its size is 0 and may match
    // empty bytes, but opening it fails and it gets written below.
    if (file.size() == bytes.size() && file.open(QIODevice::ReadOnly) && file.readAll() == bytes)
        return;
    file.close();
    QDir().mkpath(QFileInfo(file).path());
    // flush() brings out errors that buffering would hide until the file is closed.
    if (file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size() && file.flush())
        return;
    const QString reason = file.errorString();
    file.remove(); // half a movie would count as made
    throw Error(file.fileName(), 0, reason);
}

} // namespace moviec
