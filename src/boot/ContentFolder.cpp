/*
 * Keeps a folder of downloaded files together with a record of their SHA-256 digests. Construction
 * reads the record and then lays the journal over it, so that installs since the last `writeState`
 * count too. `install` moves a file in and adds one journal line; `writeState` folds everything
 * into a new record and drops the journal. Other changes stay in memory until then.
 */
#include "boot/ContentFolder.h"

#include "boot/LogFile.h"
#include "boot/Manifest.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "platform/io/HttpClient.h"

#include <filesystem>

namespace {

const QString logName = "boot.log";
constexpr qint64 largestLog = 262'144;

// Writing the whole record for each of a thousand files would take longer than fetching them. So an installed file is
// one line here, "digest path", until the record is next written.
const QString journalName = ".journal";

// Unlike Qt's renaming, this replaces the target, and at no moment is there none.
std::optional<Failure> moveOver(const QString& from, const QString& to)
{
    std::error_code error;
    std::filesystem::rename(from.toStdU16String(), to.toStdU16String(), error);
    return error ? std::optional(Failure{QString::fromStdString(error.message())}) : std::nullopt;
}

} // namespace

ContentFile::ContentFile(const Value& entry)
    : path(entry["path"].toString()), sha256(entry["sha256"].toString()), url(entry["url"].toString()),
      size(entry["size"].toInt64())
{
}

bool ContentFile::isSound() const
{
    return ContentFolder::mayHold(path) && isSha256(sha256) && size > 0 && isWebAddress(url);
}

qint64 versionCode(const QString& version)
{
    // "1.2" has the parts 1, 2 and an empty one, which counts as 0: the code grows from 1 to 1,002
    // to 1,002,000.
    const QStringList parts = version.split('.');
    qint64 code = 0;
    for (int index = 0; index < 3; ++index)
        code = code * 1000 + parts.value(index).toUInt();
    return parts.size() > 3 ? 0 : code;
}

ContentList ContentList::read(const QString& file)
{
    const Result<Value> saved = json::readFile(file);
    if (!saved)
        return {};
    ContentList list{(*saved)["version"].toString()};
    // `clearHot` deletes whatever is recorded, so a path that `mayHold` refuses mustn't get in
    // from a damaged record.
    for (const auto& [path, digest] : (*saved)["files"].fields())
        if (ContentFolder::mayHold(path))
            list.files.insert(path, digest.toString());
    return list;
}

ContentFolder::ContentFolder(QString path, QString record)
    : folder(std::move(path)), recordFile(std::move(record)), recorded(ContentList::read(recordFile))
{
    sinceStart.start();
    QDir().mkpath(own("."));
    // The size is looked at only here, so the log may grow past the limit during a run and goes at
    // the next start.
    if (QFileInfo(own(logName)).size() > largestLog)
        QFile::remove(own(logName));
    readJournal();
}

bool ContentFolder::mayHold(const QString& path)
{
    // Case is ignored because on some file systems "State.json" and "state.json" are one file.
    return files::isContentPath(path) && !QStringList{"state.json", logName}.contains(path, Qt::CaseInsensitive);
}

void ContentFolder::readJournal()
{
    const Result<QByteArray> journal = files::read(own(journalName));
    QStringList lines = QString::fromUtf8(journal ? *journal : QByteArray()).split('\n');
    // Splitting gives at least one piece, even for an empty text, so there is a last one to
    // remove. A line without its newline may hold half a path; its file merely counts as not
    // installed.
    lines.removeLast(); // empty, or cut off
    for (const QString& line : lines) {
        const QString digest = line.section(' ', 0, 0), path = line.section(' ', 1);
        if (isSha256(digest) && mayHold(path))
            recorded.files.insert(path, digest);
    }
}

std::optional<Failure> ContentFolder::install(const QString& stagedFile, const QString& path, const QString& sha256)
{
    QDir().mkpath(QFileInfo(fileAt(path)).path());
    // The move comes before the record. Were it the other way round, a run that ended in between
    // would leave a digest that vouches for the old file.
    if (const auto failure = moveOver(stagedFile, fileAt(path)))
        return failure;
    recorded.files.insert(path, sha256);
    appendLine(own(journalName), sha256 + ' ' + path);
    return {};
}

void ContentFolder::dropHot(const QString& path)
{
    QFile::remove(fileAt(path));
    recorded.files.remove(path);
}

void ContentFolder::clearHot()
{
    // `keys()` is a copy, so `dropHot` may take entries out of the map during the loop.
    for (const QString& path : recorded.files.keys())
        dropHot(path);
    setVersion({});
    writeState();
}

void ContentFolder::writeState()
{
    std::vector<Value::Field> digests;
    for (const auto& [path, digest] : recorded.files.asKeyValueRange())
        digests.push_back({path, digest});
    const QByteArray text =
        json::write(Value::record({{"version", recorded.version}, {"files", Value::recordOf(std::move(digests))}}));

    QFile aside(recordFile + ".tmp");
    // Unbuffered, so that a full disk shows here as a short write, while the old record is still
    // untouched.
    if (!aside.open(QIODevice::WriteOnly | QIODevice::Unbuffered) || aside.write(text) != text.size())
        return log("writeState " + aside.errorString());
    aside.close();
    if (const auto failure = moveOver(aside.fileName(), recordFile))
        return log("writeState " + failure->message);
    // Only now does the record hold what the journal held. After a failure above, the next start
    // still finds the journal.
    QFile::remove(own(journalName));
}

bool ContentFolder::hasRoomFor(qint64 bytes) const
{
    std::error_code error;
    const auto disk = std::filesystem::space(folder.toStdU16String(), error);
    // A disk that can't be asked counts as having room; the writing itself will then tell.
    return error || bytes <= 0 || quint64(bytes) <= disk.available;
}

void ContentFolder::log(const QString& text) const
{
    appendLine(own(logName), QString("[%1ms] ").arg(sinceStart.elapsed()) + text);
}
