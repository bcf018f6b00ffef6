#include "server/http/Shelf.h"

#include "platform/data/Bytes.h"
#include "platform/io/Files.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QThreadPool>
#include <QtConcurrentMap>

namespace server {
namespace {

QByteArray typeOf(const QString& path)
{
    static const QHash<QString, QByteArray> types = {
        {"png", "image/png"}, {"jpg", "image/jpeg"}, {"mp3", "audio/mpeg"}, {"json", "application/json"}};
    return types.value(QFileInfo(path).suffix(), "application/octet-stream");
}

// Another for each version of a file.
QByteArray tagOf(const QFileInfo& file)
{
    return QString("\"%1-%2\"").arg(file.lastModified().toMSecsSinceEpoch(), 0, 16).arg(file.size(), 0, 16).toLatin1();
}

// "bytes=10-19", "bytes=10-", or "bytes=-10" for the last ten. Any other range may be answered with the whole.
Answer cutToRange(Answer whole, const QByteArray& range)
{
    static const QRegularExpression form(R"(^bytes=(?=.*\d)(\d{0,18})-(\d{0,18})$)");
    const QRegularExpressionMatch asked = form.match(QString::fromLatin1(range));
    if (!asked.hasMatch())
        return whole;
    const qint64 size = whole.body.size();
    const bool fromTheEnd = asked.captured(1).isEmpty();
    const qint64 first =
        fromTheEnd ? std::max<qint64>(0, size - asked.captured(2).toLongLong()) : asked.captured(1).toLongLong();
    const qint64 last =
        fromTheEnd || asked.captured(2).isEmpty() ? size - 1 : std::min(size - 1, asked.captured(2).toLongLong());
    if (first > last)
        return {.status = 416, .moreHeaders = QString("Content-Range: bytes */%1\r\n").arg(size).toLatin1()};
    return {206, whole.type, whole.body.mid(first, last - first + 1),
            whole.moreHeaders + QString("Content-Range: bytes %1-%2/%3\r\n").arg(first).arg(last).arg(size).toLatin1()};
}

} // namespace

Answer Shelf::file(const Request& request) const
{
    const QStringList pieces = request.path.split(u'/', Qt::SkipEmptyParts);
    const QString path = pieces.join(u'/');
    require(!pieces.contains("..") && files::staysInside(path), "There is no such file.", 404);
    const QFileInfo stored(folder + u'/' + path);
    const QByteArray tag = tagOf(stored), headers = "ETag: " + tag + "\r\nAccept-Ranges: bytes\r\n";
    if (stored.isFile() && request.knownTags.contains(tag))
        return {.status = 304, .moreHeaders = headers};
    const Result<QByteArray> content = files::read(stored.filePath());
    require(bool(content), "There is no such file.", 404);
    return cutToRange({200, typeOf(path), *content, headers}, request.range);
}

Value Shelf::assetList(const QString& assetUrl, const QString& within)
{
    const QDir assets(folder + "/assets");
    QStringList paths;
    for (QDirIterator walk(assets.filePath(within), QDir::Files, QDirIterator::Subdirectories); walk.hasNext();)
        paths << assets.relativeFilePath(walk.next());
    paths.sort();
    QFileInfoList files;
    for (const QString& path : paths)
        files << QFileInfo(assets, path);
    refreshDigests(files);

    Value list = Value::list();
    for (qsizetype index = 0; index < files.size(); ++index)
        list.push(Value::record({{"path", paths[index]},
                                 {"size", files[index].size()},
                                 {"sha256", digests[files[index].filePath()].sha256},
                                 {"url", assetUrl + paths[index]}}));
    return list;
}

// Who opens the game waits for them, so they are read side by side. Qt's common threads draw the stage.
void Shelf::refreshDigests(const QFileInfoList& files)
{
    std::vector<std::pair<QFileInfo, QString>> changed;
    for (const QFileInfo& file : files)
        if (const Digest known = digests.value(file.filePath());
            known.size != file.size() || known.changed != file.lastModified())
            changed.emplace_back(file, QString());

    QThreadPool threads;
    QtConcurrent::blockingMap(&threads, changed, [](std::pair<QFileInfo, QString>& each) {
        if (const Result<QByteArray> content = files::read(each.first.filePath()))
            each.second = bytes::sha256(*content);
        bytes::releaseThread();
    });
    for (const auto& [file, sha256] : changed) {
        require(!sha256.isEmpty(), "The server cannot read its files.", 500);
        digests[file.filePath()] = {file.size(), file.lastModified(), sha256};
    }
}

} // namespace server
