// Whether there is something to offer, and the player's choices.
#include "boot/UpdateOffer.h"

#include "Storage/Character.h"
#include "app/host/Options.h"
#include "boot/LogFile.h"
#include "boot/Manifest.h"
#include "platform/data/Json.h"
#include "platform/display/Stage.h"
#include "platform/io/Desktop.h"

#include <QSysInfo>

namespace {

const QString storeName = "kv_apk_update";
constexpr int mostOfferTries = 3;
constexpr qint64 snoozeTime = 6 * 60 * 60 * 1000;
constexpr qint64 largestOfferLog = 65'536;

} // namespace

UpdateOffer::~UpdateOffer()
{
    manifestCall.cancel();
    auClose();
}

void UpdateOffer::auCheck()
{
    if (!device.isAndroid() || tries > 0)
        return;
    scope.on(Stage::current().root, Event::Activate, [this](Event&) { onActivated(); });
    auFetch();
}

void UpdateOffer::auServerOutdated()
{
    auOutdated = true;
    if (!release || std::exchange(release->isForced, true))
        return;
    if (auAction.isEmpty() || auAction == "offer")
        auShowOffer();
}

void UpdateOffer::auFetch()
{
    const QString address = main.serverUrl(manifestPath) + "?v=" + QUrl::toPercentEncoding(Character.build_num) +
                            "&abis=" + QUrl::toPercentEncoding(auAbis()) +
                            "&t=" + QString::number(QDateTime::currentMSecsSinceEpoch());
    log("cek " + address + QString(" (percobaan %1)").arg(++tries));
    manifestCall = sendHttp({.url = address, .idleTimeout = 90'000, .deadline = 180'000},
                            [this](const HttpResponse& response) { onFetched(response); });
    overdue = scope.after(60'000, [this] { log("manifest belum datang setelah 60 dtk, tetap ditunggu"); });
}

QString UpdateOffer::auAbis() const
{
    if (const QString told = device.abiInfo(); DeviceANE::isAnswer(told))
        return told;
    if (QSysInfo::currentCpuArchitecture().contains("86"))
        return "x86_64,arm64,arm32";
    return isLowEnd(main.runtime.settings) ? "arm32,arm64" : "arm64,arm32";
}

void UpdateOffer::onFetched(const HttpResponse& response)
{
    overdue.stop();
    if (!response.ok()) {
        log("manifest gagal: " + response.error);
        if (tries < mostOfferTries)
            scope.after(5000, [this] { auFetch(); });
    } else if (const Result<Value> manifest = json::read(response.body)) {
        auOnManifest(*manifest);
    } else {
        const QString text = QString::fromUtf8(response.body);
        log(QString("manifest tidak terbaca (%1), %2 karakter: %3 | event HTTP %4")
                .arg(manifest.error(), QString::number(text.size()), text.left(120), QString::number(response.status)));
    }
}

void UpdateOffer::auOnManifest(const Value& manifest)
{
    release = Release::read(manifest, Character.build_num, [this](const QString& text) { log(text); });
    if (!release)
        return auCleanup();
    release->isForced |= auOutdated;

    Value store = main.runtime.stores.open(storeName);
    const bool isPutOff = store["snooze_ver"].toString() == release->version &&
                          store["snooze_until"].toInt64() > QDateTime::currentMSecsSinceEpoch();
    if (isPutOff && !release->isForced)
        return log("ditunda (Nanti)");
    store.set("last_offer_ver", release->version).set("last_offer_from", release->installedVersion);
    store.set("offers", store["offers"].toInt() + 1);
    main.runtime.stores.flush(storeName);
    auShowOffer();
}

// The package of an update that has since been installed is of no more use.
void UpdateOffer::auCleanup()
{
    const QString folder = device.apkDir();
    if (!DeviceANE::isAnswer(folder))
        return;
    for (const QFileInfo& leftover : QDir(folder).entryInfoList(QDir::Files | QDir::Hidden)) {
        QFile file(leftover.filePath());
        log(file.remove() ? "hapus sisa " + leftover.fileName() : "bersih: " + file.errorString());
    }
}

void UpdateOffer::auShowOffer()
{
    const bool isDownloaded = release->package && QFileInfo(packageFile()).size() == release->package->size;
    auShow(offerPages::offer(*release, isDownloaded));
}

void UpdateOffer::auShow(const OfferPage& page)
{
    if (!layer)
        layer = showScreen<OfferLayer>(Stage::current().root, main, std::bind_front(&UpdateOffer::choose, this));
    auAction = page.name;
    layer->show(page);
    log("layar " + page.name + ": " + page.title);
}

void UpdateOffer::auClose()
{
    auAction.clear();
    if (const auto closing = std::exchange(layer, nullptr))
        closing->destroy();
}

void UpdateOffer::choose(OfferPage::Choice choice)
{
    switch (choice) {
    case OfferPage::Update: return auOnUpdate();
    case OfferPage::Later: return auOnLater();
    case OfferPage::Website: desktop::openInBrowser(release->page); return;
    case OfferPage::Cancel: stopDownload(); return auShowOffer();
    case OfferPage::DiscardAndBrowser: discardPackage(); return auOnBrowser();
    case OfferPage::Browser: return auOnBrowser();
    case OfferPage::Settings: awaitsPermission = true; return log("buka pengaturan: " + device.openInstallSettings());
    case OfferPage::Install: return auInstall();
    }
}

void UpdateOffer::auOnLater()
{
    polling.stop();
    awaitsPermission = false;
    Value store = main.runtime.stores.open(storeName);
    store.set("snooze_ver", release->version).set("snooze_until", QDateTime::currentMSecsSinceEpoch() + snoozeTime);
    main.runtime.stores.flush(storeName);
    auClose();
}

void UpdateOffer::auOnBrowser()
{
    stopDownload();
    desktop::openInBrowser(release->package->url);
    auShow(offerPages::browser(*release));
}

void UpdateOffer::log(const QString& text) const
{
    const QString file = main.runtime.settings.storageFolder() + "/apk_update.log";
    if (QFileInfo(file).size() > largestOfferLog)
        QFile::remove(file);
    const QDateTime now = QDateTime::currentDateTime();
    const QDateTime withOffset = now.toOffsetFromUtc(now.offsetFromUtc());
    appendLine(file, withOffset.toString("ddd MMM d HH:mm:ss t yyyy ") + text);
}
