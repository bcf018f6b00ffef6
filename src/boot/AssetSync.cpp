/*
 * Compares the storage with the server's list of assets and downloads what is missing. `look` gets
 * the list, removes what doesn't belong and fills `wanting`; `fetch` works that off, several
 * downloads at a time, and needs a `look` before it. Both finish in `end`, which stops all work,
 * saves the record once a list was compared, and calls the handler. `run` joins the two for the
 * start-up. `wanting` survives an abort, so a later `fetch` goes on with what is left.
 */
#include "boot/AssetSync.h"

#include "app/host/AssetRecord.h"
#include "platform/data/Gaps.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"

#include <QDirIterator>
#include <QSet>

namespace {

constexpr int atOnce = 6;
constexpr int listTimeout = 5'000; // the start-up waits for it
constexpr qint64 largestAsset = 128 << 20;
constexpr qint64 mostUnasked = 4'000'000'000; // as in an update by the launcher; beyond that the player decides

// What lies in the storage itself is none, and two of its folders are the launcher's and our own.
bool isAsset(const QString& path)
{
    // "skills/1.swf" is an asset; "logo.swf" and "Hot/skills/1.swf" are not.
    return path.contains('/') && !path.startsWith("hot/", Qt::CaseInsensitive) &&
           !path.startsWith("_assets/", Qt::CaseInsensitive);
}

std::vector<ContentFile> readList(const Value& entries)
{
    std::vector<ContentFile> files;
    QSet<QString> known;
    for (const Value& entry : entries) {
        ContentFile file(entry);
        // Of two entries with the same path the first counts.
        if (!file.isSound() || file.size > largestAsset || !isAsset(file.path) || known.contains(file.path))
            continue;
        known << file.path;
        files.push_back(std::move(file));
    }
    return files;
}

struct Comparison {
    QMap<QString, QString> stored; // digests by path, of what is as the server has it
    std::map<QString, ContentFile> wanting;
};

// What is stored in another form goes at once: the village may already be storing it anew.
Comparison compare(const std::vector<ContentFile>& listed, const QMap<QString, QString>& recorded,
                   const QString& storage, const QString& package)
{
    Comparison found;
    for (const ContentFile& file : listed) {
        const QString path = storage + '/' + file.path;
        const QFileInfo copy(path);
        // The size is compared first because that is cheap. A matching recorded digest spares
        // reading the file; otherwise the file is hashed.
        if (copy.size() == file.size &&
            (recorded.value(file.path) == file.sha256 || sha256OfFile(path) == file.sha256)) {
            found.stored.insert(file.path, file.sha256);
            continue;
        }
        if (copy.exists())
            QFile::remove(path);
        // The launcher's copies and the game's own come before any that is stored here.
        if (!QFileInfo::exists(storage + "/hot/" + file.path) && !QFileInfo::exists(package + '/' + file.path))
            found.wanting.emplace(file.path, file);
    }
    return found;
}

void removeOthers(const QString& storage, const std::vector<ContentFile>& listed, bool wipes)
{
    QSet<QString> known;
    for (const ContentFile& file : listed)
        known << file.path;
    const QDir root(storage);
    for (QDirIterator walk(storage, QDir::Files, QDirIterator::Subdirectories); walk.hasNext();) {
        const QString path = root.relativeFilePath(walk.next());
        // Files directly in the storage go only in a wipe; those under "hot" and "_assets" stay
        // even then.
        if (!known.contains(path) && (isAsset(path) || (wipes && !path.contains('/'))))
            QFile::remove(root.filePath(path));
    }
}

} // namespace

AssetSync::AssetSync(const Settings& settings, QString url)
    : assetUrl(std::move(url)), storage(settings.storageFolder()), package(settings.applicationFolder),
      folder(storage, assetRecord(settings))
{
}

void AssetSync::look(OnEnd whenEnded, bool wipes)
{
    onEnd = std::move(whenEnded);
    if (!isWebAddress(assetUrl))
        return end(Outcome::NoList);
    sendHttp({.url = assetUrl + "list.json", .idleTimeout = listTimeout},
             scope.guard([=, this](const HttpResponse& response) { onList(response, wipes); }));
}

void AssetSync::onList(const HttpResponse& response, bool wipes)
{
    // No answer and server errors leave the stored files as they are. Any other reply without a
    // usable list, such as a 404, ends in `NoList` below.
    if (response.status == 0 || response.status >= 500)
        return end(Outcome::Unreachable);
    const Result<Value> answer = json::read(response.body);
    const Value list = response.ok() && answer ? withoutGaps(*answer) : Value();
    const std::vector<ContentFile> files = readList(list["files"]);
    if (files.empty()) // or it is another kind of list, by which all that is stored would go
        return end(Outcome::NoList);

    // For a wipe the record isn't believed, so each stored file of the right size is hashed anew.
    const auto recorded = wipes ? QMap<QString, QString>() : folder.record().files;
    // Works on copies alone and touches no member, as it runs in the background.
    const auto compareAll = [files, recorded, wipes, storage = storage, package = package] {
        removeOthers(storage, files, wipes);
        return compare(files, recorded, storage, package);
    };
    comparison = background::run(compareAll, [this, files](const Comparison& found) {
        listed = {int(files.size())};
        for (const ContentFile& file : files)
            listed.bytes += file.size;
        wanting = found.wanting;
        folder.setFiles(found.stored);
        end(Outcome::Done);
    });
}

void AssetSync::fetch(OnEnd whenEnded)
{
    onEnd = std::move(whenEnded);
    if (!folder.hasRoomFor(missing().bytes))
        return end(Outcome::DiskFull);
    QDir().mkpath(folder.staging());
    hasFailed = false;
    for (const auto& [path, file] : wanting)
        queue.push_back(path);
    fetchNext();
}

void AssetSync::fetchNext()
{
    while (running.size() < atOnce && !queue.empty()) {
        const ContentFile& file = wanting.at(queue.front());
        queue.pop_front();
        // The staging folder is flat: "skills/1.swf" is staged as "skills+1.swf".
        const QString staged = folder.staging() + '/' + QString(file.path).replace('/', '+');
        running[file.path] = std::make_unique<Download>(Download::Order{file.url, staged, file.size, file.sha256},
                                                        [this, path = file.path] { onFetched(path); });
    }
    // Nothing running means that the queue is empty too, so the round is over.
    if (running.empty())
        end(hasFailed ? Outcome::SomeFailed : Outcome::Done);
}

// One bad file doesn't keep the others from coming.
void AssetSync::onFetched(const QString& path)
{
    // Taken out of `running` first, which frees its place and keeps `missing` from subtracting its
    // bytes. The local owner keeps `order` alive, which the names below refer to.
    const std::unique_ptr<Download> download = std::move(running.extract(path).mapped());
    const auto& [address, staged, size, sha256] = download->order;
    const std::optional<Failure> failure =
        download->status().state == "done" ? folder.install(staged, path, sha256) : Failure{download->status().message};

    if (!failure) {
        wanting.erase(path);
        return fetchNext();
    }
    folder.log(path + ": " + failure->message);
    // Without a connection the remaining files would fail alike, so the round ends here.
    if (download->status().isCutOff)
        return end(Outcome::Unreachable);
    if (!folder.hasRoomFor(size))
        return end(Outcome::DiskFull);
    // The file stays in `wanting` but not in the queue, so it is tried again only by the next
    // `fetch`.
    hasFailed = true;
    fetchNext();
}

// Calls no handler. `wanting` and `listed` stay, so the amounts can still be told.
void AssetSync::abort()
{
    scope.clear();
    comparison.reset();
    queue.clear();
    running.clear();
}

void AssetSync::end(Outcome outcome)
{
    // Comes before the handler, so that what the handler starts, such as the ticker in `run`,
    // isn't cleared.
    abort();
    if (listed.files > 0) {
        if (wanting.empty()) {
            folder.setVersion("whole");
            files::removeTree(folder.staging());
        }
        folder.writeState();
    }
    // Emptied before the call, since the handler may itself call `fetch`, which sets a new one.
    std::exchange(onEnd, {})(outcome);
}

AssetSync::Amount AssetSync::missing() const
{
    Amount amount{int(wanting.size())};
    for (const auto& [path, file] : wanting)
        amount.bytes += file.size;
    // Of 100 MB wanted, with 30 MB saved by running downloads, 70 MB are missing.
    for (const auto& [path, download] : running)
        amount.bytes -= download->status().saved;
    return amount;
}

void AssetSync::run(Splash& splash, bool reset, std::function<void(bool)> done)
{
    // Read before `look`, whose end may write the version. Only a storage that had one gets new
    // pictures here.
    const bool wasWhole = !folder.record().version.isEmpty();
    splash.status("Checking the pictures...");
    const auto onLooked = [=, this, &splash](Outcome outcome) {
        // After a wipe the next start fetches. If this one did and were cut off, all would be thrown away.
        if (outcome != Outcome::Done || reset || !wasWhole || wanting.empty() || missing().bytes > mostUnasked)
            return done(outcome == Outcome::Done);
        splash.startSubProgress();
        scope.every(100, [this, &splash, atFirst = missing().bytes] {
            // With 40 MB missing at first and 10 MB left this is 0.75, shown as 75%.
            const double part = 1 - double(missing().bytes) / double(atFirst);
            splash.status(QString("Fetching new pictures... (%1%)").arg(int(100 * part)));
            splash.increase(part);
        });
        fetch([done, &splash](Outcome outcome) {
            // By now `end` has stopped the ticker, so nothing moves the bar after it is put back.
            splash.reset();
            done(outcome == Outcome::Done);
        });
    };
    look(onLooked, reset);
}
