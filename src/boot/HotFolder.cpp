/*
 * Keeps the downloaded content on disk together with a record of each file's digest. The
 * constructor reads the state file and lays the journal's newer lines over it. After that,
 * `install` moves a staged file into place and adds one journal line, while `writeState` writes
 * the whole record and then drops the journal. `dropHot` and `clearHot` take files away again.
 */
#include "boot/HotFolder.h"

#include "boot/LogFile.h"
#include "boot/Manifest.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"

#include <filesystem>

namespace {

const QString stateName = "state.json";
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

// Missing parts, and parts that `toUInt` can't read, count as 0 in their place: "1.1" gives
// 1,001,000.
qint64 versionCode(const QString& version)
{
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
    // Paths are checked again on reading, since the state file may list some that `mayHold`
    // refuses.
    ContentList list{(*saved)["version"].toString()};
    for (const auto& [path, digest] : (*saved)["files"].fields())
        if (HotFolder::mayHold(path))
            list.files.insert(path, digest.toString());
    return list;
}

// `folder` must stay declared before `recorded`, whose initialiser already calls `fileAt`.
HotFolder::HotFolder(QString path) : folder(std::move(path)), recorded(ContentList::read(fileAt(stateName)))
{
    sinceStart.start();
    QDir().mkpath(folder);
    if (QFileInfo(fileAt(logName)).size() > largestLog)
        QFile::remove(fileAt(logName));
    readJournal();
}

bool HotFolder::mayHold(const QString& path)
{
    // Case is ignored because on some file systems "State.json" and "state.json" are the same
    // file.
    return files::isContentPath(path) && !QStringList{stateName, logName}.contains(path, Qt::CaseInsensitive);
}

void HotFolder::readJournal()
{
    const Result<QByteArray> journal = files::read(fileAt(journalName));
    QStringList lines = QString::fromUtf8(journal ? *journal : QByteArray()).split('\n');
    // Even an empty journal splits into one empty part, so there is something to remove.
    lines.removeLast(); // empty, or cut off
    for (const QString& line : lines) {
        // Only the first space divides the line, so a path may hold spaces itself. A later line
        // for the same path wins.
        const QString digest = line.section(' ', 0, 0), path = line.section(' ', 1);
        if (isSha256(digest) && mayHold(path))
            recorded.files.insert(path, digest);
    }
}

std::optional<Failure> HotFolder::install(const QString& stagedFile, const QString& path, const QString& sha256)
{
    QDir().mkpath(QFileInfo(fileAt(path)).path());
    if (const auto failure = moveOver(stagedFile, fileAt(path)))
        return failure;
    // Recorded only after the move, so a failed one leaves record and journal as they were.
    recorded.files.insert(path, sha256);
    appendLine(fileAt(journalName), sha256 + ' ' + path);
    return {};
}

void HotFolder::dropHot(const QString& path)
{
    QFile::remove(fileAt(path));
    recorded.files.remove(path);
}

void HotFolder::clearHot()
{
    // `keys()` is a copy, which lets `dropHot` remove entries during the loop.
    for (const QString& path : recorded.files.keys())
        dropHot(path);
    setVersion({});
    writeState();
}

void HotFolder::writeState()
{
    std::vector<Value::Field> digests;
    for (const auto& [path, digest] : recorded.files.asKeyValueRange())
        digests.push_back({path, digest});
    const QByteArray text =
        json::write(Value::record({{"version", recorded.version}, {"files", Value::recordOf(std::move(digests))}}));

    // Unbuffered, so that a full disk shows in `write` itself and not later in `close`.
    QFile aside(fileAt(stateName + ".tmp"));
    if (!aside.open(QIODevice::WriteOnly | QIODevice::Unbuffered) || aside.write(text) != text.size())
        return log("writeState " + aside.errorString());
    aside.close();
    if (const auto failure = moveOver(aside.fileName(), fileAt(stateName)))
        return log("writeState " + failure->message);
    // Last, because until the new record is in place the journal alone remembers the files
    // installed since the old one.
    QFile::remove(fileAt(journalName));
}

void HotFolder::log(const QString& text) const
{
    appendLine(fileAt(logName), QString("[%1ms] ").arg(sinceStart.elapsed()) + text);
}
