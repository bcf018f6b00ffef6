#include "boot/ContentUpdate.h"

#include "boot/Manifest.h"
#include "platform/data/Json.h"
#include "platform/data/Numbers.h"
#include "platform/io/Files.h"

#include <QDir>
#include <QSet>

#include <ranges>

namespace {

constexpr int pollInterval = 300;
constexpr int underWay = 6;               // files at a time
constexpr qint64 largestFile = 512 << 20; // the game reads no movie of more than 128 MB
constexpr double largestUpdate = 4e9;

QString stagingName(const ContentFile& file)
{
    return file.sha256.left(32) + file.path.mid(file.path.lastIndexOf('.'));
}

// A list as it is; of a record, its values.
Value itemsOf(const Value& entries)
{
    if (!entries.isRecord())
        return entries;
    Value items = Value::list();
    for (const auto& [key, item] : entries.fields())
        items.push(item);
    return items;
}

} // namespace

ContentUpdate::ContentUpdate(const Settings& settings, const QString& apkVersion, DeviceANE& device)
    : hot(settings.storageFolder() + "/hot", settings.storageFolder() + "/hot/state.json"), settings(settings),
      apkVersion(apkVersion), device(device), packaged(ContentList::read(settings.applicationFolder + "/hot_base.json"))
{
    // What was downloaded for an older package would hide the newer files that this one carries.
    const QString recorded = hot.record().version;
    if (!recorded.isEmpty() && versionCode(packaged.version) > versionCode(recorded)) {
        hot.log(QString("bawaan APK %1 > hot %2 -> hot dibersihkan").arg(packaged.version, recorded));
        hot.clearHot();
    }
    hot.log(QString("start apk=%1 base=%2 hot=%3 ane=true").arg(apkVersion, packaged.version, hot.record().version));
}

ContentUpdate::~ContentUpdate()
{
    manifestCall.cancel();
    if (busy)
        device.apkDownloadCancel();
}

void ContentUpdate::check()
{
    if (std::exchange(busy, true))
        return;
    const QString address = manifestAddress();
    hot.log("GET " + address);
    manifestCall = sendHttp({.url = address, .idleTimeout = 20'000},
                            [this](const HttpResponse& response) { onManifest(response); });
}

QString ContentUpdate::manifestAddress() const
{
    const Result<Value> boot = json::readFile(settings.applicationFolder + "/boot.json");
    const QString named = boot ? (*boot)["manifest"].toString() : QString();
    const QString address = named.isEmpty() ? settings.server + manifestPath : named;
    return address + (address.contains('?') ? "&v=" : "?v=") + apkVersion +
           "&abis=" + QUrl::toPercentEncoding(device.abiInfo()) + "&hot=" + QString::number(PROTOCOL) +
           "&_=" + QString::number(QDateTime::currentMSecsSinceEpoch());
}

void ContentUpdate::onManifest(const HttpResponse& response)
{
    if (response.isUntrusted)
        return fail("manifest security " + response.error, Outcome::Untrusted);
    if (!response.ok())
        return fail("manifest " + response.error, response.status == 0 ? Outcome::Unreachable : Outcome::Failed);
    const Result<Value> manifest = json::read(response.body);
    if (!manifest)
        return fail("manifest bukan JSON");

    const Value section = (*manifest)["hot"];
    const Value entries = itemsOf(section["files"]);
    if (!entries.isList() || section["protocol"].toInt() > PROTOCOL) {
        hot.log(QString("tanpa hot update (hot=%1) -> pakai isi lokal").arg(section.isRecord() ? "true" : "false"));
        return end(Outcome::UpToDate);
    }

    version = section["version"];
    plan(entries);
    hot.writeState();
    hot.log(QString("versi server %1: %2 file diunduh (%3 B)")
                .arg(version.toString(), QString::number(queue.size()), numberText(totalBytes)));
    if (!queue.empty())
        QDir().mkpath(hot.staging());
    scope.every(pollInterval, [this] { poll(); });
    device.onDownloadEnded = scope.guard([this] { poll(); });
    next();
}

// Queues what is wanting, and drops what the package carries itself or the server no longer lists.
void ContentUpdate::plan(const Value& entries)
{
    queue.clear();
    totalBytes = finishedBytes = 0;
    QSet<QString> listed;
    for (const Value& item : entries) {
        const ContentFile entry(item);
        if (!entry.isSound()) {
            hot.log("lewati entri tidak sah " + entry.path);
            continue;
        }
        listed << entry.path;
        if (isInPlace(entry))
            continue;
        if (packaged.files.value(entry.path) == entry.sha256) {
            hot.dropHot(entry.path);
        } else {
            queue.push_back(entry);
            totalBytes += double(entry.size);
        }
    }
    for (const QString& path : hot.record().files.keys())
        if (!listed.contains(path))
            hot.dropHot(path);
}

// A recorded file is trusted by its size, so that a start without changes hashes nothing.
bool ContentUpdate::isInPlace(const ContentFile& entry) const
{
    return hot.record().files.value(entry.path) == entry.sha256 &&
           QFileInfo(hot.fileAt(entry.path)).size() == entry.size;
}

// What has been saved of the file, in this run or an earlier one, has its room already.
qint64 ContentUpdate::missingBytes(const ContentFile& entry) const
{
    const QString staged = hot.staging() + '/' + stagingName(entry);
    return entry.size - QFileInfo(staged).size() - QFileInfo(staged + ".part").size();
}

void ContentUpdate::next()
{
    if (queue.empty())
        return finish();
    const ContentFile& entry = queue.front();
    if (!hot.hasRoomFor(missingBytes(entry)))
        return fail("disk penuh untuk " + entry.path, Outcome::DiskFull);
    if (entry.size > largestFile || totalBytes > largestUpdate)
        return fail("update terlalu besar: " + entry.path);
    hot.log(QString("unduh %1 %2 B").arg(entry.path).arg(entry.size));
    const QString answer = device.hotDownload(entry.url, hot.staging(), stagingName(entry), entry.size, entry.sha256);
    if (!DeviceANE::isStarted(answer))
        return failToFetch("hotDownload " + answer);
    fetchAhead();
    poll(); // it may have come ahead of its turn
}

// The next few, as long as the disk has room for all that is on its way.
void ContentUpdate::fetchAhead() const
{
    qint64 missing = 0;
    for (const ContentFile& entry : queue | std::views::take(underWay)) {
        missing += missingBytes(entry);
        if (entry.size > largestFile || !hot.hasRoomFor(missing))
            return;
        device.fetchAhead(entry.url, hot.staging(), stagingName(entry), entry.size, entry.sha256);
    }
}

void ContentUpdate::poll()
{
    const DownloadStatus status = device.apkDownloadStatus();
    double saved = finishedBytes + double(status.saved);
    for (const ContentFile& next : queue | std::views::take(underWay) | std::views::drop(1))
        saved += double(next.size - missingBytes(next));
    onProgress(saved / totalBytes);
    if (status.state == "done")
        install();
    else if (status.state == "error" || status.state == "cancelled")
        failToFetch("unduh " + queue.front().path + ": " + status.message);
}

void ContentUpdate::install()
{
    const ContentFile entry = queue.front();
    const QString staged = hot.staging() + '/' + stagingName(entry);
    if (QFileInfo(staged).size() != entry.size)
        return fail("file unduhan tidak ada");
    if (const auto failure = hot.install(staged, entry.path, entry.sha256))
        return failToFetch("pindah " + entry.path + ": " + failure->message);
    finishedBytes += double(entry.size);
    queue.pop_front();
    hot.log("selesai " + entry.path);
    next();
}

void ContentUpdate::finish()
{
    if (!version.isNone())
        hot.setVersion(version.toString());
    hot.writeState();
    files::removeTree(hot.staging()); // earlier runs may have begun what is no longer wanted
    end(Outcome::UpToDate);
}

// The device says why only in words, so the disk itself is asked whether it is to blame.
void ContentUpdate::failToFetch(const QString& reason)
{
    fail(reason, hot.hasRoomFor(missingBytes(queue.front())) ? Outcome::Failed : Outcome::DiskFull);
}

void ContentUpdate::fail(const QString& reason, Outcome outcome)
{
    hot.log("GAGAL " + reason);
    device.apkDownloadCancel(); // what is fetched ahead
    if (finishedBytes > 0)
        hot.writeState();
    end(outcome);
}

void ContentUpdate::end(Outcome outcome)
{
    busy = false;
    scope.clear();
    onEnd(outcome);
}
