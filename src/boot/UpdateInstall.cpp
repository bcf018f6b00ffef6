// The update offer from "Update" to the system's installer.
#include "boot/UpdateOffer.h"

#include <QFile>

namespace {

constexpr int installPollInterval = 400;
// Counted for each press of Update: the first start and two more.
constexpr int mostRestarts = 2;
// In a row; any status that shows the download under way sets the count back to 0.
constexpr int mostSilences = 5;

} // namespace

// Needs a release with a package. Empty if the device names no folder, which `auOnUpdate` takes as
// a reason to go to the browser.
QString UpdateOffer::packageFile() const
{
    const QString folder = device.apkDir();
    return DeviceANE::isAnswer(folder) ? folder + '/' + release->package->fileName() : QString();
}

void UpdateOffer::auOnUpdate()
{
    // Reset here and not in `auStartDownload`, which `onSilence` also calls; there it would undo
    // the limit on restarts.
    restarts = 0;
    if (packageFile().isEmpty())
        auOnBrowser();
    else
        auStartDownload();
}

void UpdateOffer::auStartDownload()
{
    // On a restart the old polling is still running, and it must not go on beside the new one.
    polling.stop();
    const Package& package = *release->package;
    const QString answer = device.apkDownload(package.url, package.fileName(), package.size, package.sha256);
    log("apkDownload " + package.fileName() + " -> " + answer);
    if (!DeviceANE::isStarted(answer))
        return auShow(offerPages::error(*release, "Unduhan di dalam game tidak bisa dimulai (" + answer + ")."));

    // Forgotten so that the new download's first state is logged even if the last one ended in the
    // same state.
    lastState.clear();
    silences = 0;
    auShow(offerPages::download(*release));
    polling = scope.every(installPollInterval, [this] { auPoll(); });
}

void UpdateOffer::auPoll()
{
    DownloadStatus status = device.apkDownloadStatus();
    // Until the device knows the total, the package's size stands in. `Package::read` lets only
    // sizes above 0 through, so the divisions by the total below hold.
    if (status.total <= 0)
        status.total = release->package->size;
    // Logs a state once when it changes, not on each poll.
    if (std::exchange(lastState, status.state) != status.state)
        log("unduh: " + status.state +
            QString(" %1/%2 percobaan %3 ").arg(status.saved).arg(status.total).arg(status.attempt) + status.message);
    // On any other page the state is still logged, but the page is left alone.
    if (auAction != "download")
        return;

    if (const QString text = offerPages::progress(status); !text.isEmpty()) {
        silences = 0;
        // While the file is being verified, all of it has arrived, so the bar stays full.
        layer->showProgress(text, status.state == "verifying" ? 1 : double(status.saved) / double(status.total));
    } else if (status.state == "done") {
        // Stopped first, or the next poll would find "done" again and open the installer a second
        // time.
        polling.stop();
        auInstall();
    } else if (status.state == "error") {
        polling.stop();
        const QString reason = "Unduhan gagal: " + status.message + " (" + offerPages::savedOfTotal(status) + ").";
        auShow(offerPages::error(*release, reason));
    } else {
        onSilence(status);
    }
}

// The system has stopped the download, or the device says nothing that makes sense.
void UpdateOffer::onSilence(const DownloadStatus& status)
{
    // A restart also sets `silences` back to 0. Once both restarts are used up, "cancelled" counts
    // as silence like any other unknown state, and the fifth in a row ends in the error page.
    if (status.state == "cancelled" && restarts < mostRestarts) {
        log(QString("unduhan berhenti (cancelled), mulai lagi %1").arg(++restarts));
        auStartDownload();
    } else if (++silences >= mostSilences) {
        stopDownload();
        auShow(offerPages::error(*release, "Unduhan berhenti tanpa kabar (status \"" + status.state + "\")."));
    }
}

void UpdateOffer::stopDownload()
{
    polling.stop();
    device.apkDownloadCancel();
}

// The installer may have failed for want of room, which the browser's copy will need too.
void UpdateOffer::discardPackage()
{
    QFile file(packageFile());
    if (file.exists())
        log(file.remove() ? "hapus " + release->package->fileName() + " sebelum unduh lewat browser"
                          : "hapus: " + file.errorString());
}

void UpdateOffer::auInstall()
{
    // The file may have gone since it was downloaded, for instance while the player was in the
    // settings; then the download begins anew.
    if (!QFile::exists(packageFile()))
        return auOnUpdate();
    if (!device.canInstallApk())
        return auAskPermission();

    awaitsPermission = false;
    const QString answer = device.installApk(packageFile());
    // The answer can still be "permission" although `canInstallApk` agreed, so both ways lead to
    // the same page.
    log("installApk -> " + answer);
    if (answer == "ok")
        auShow(offerPages::installer(*release));
    else if (answer == "permission")
        auAskPermission();
    else
        auShow(offerPages::error(*release, "Pemasang Android tidak bisa dibuka (" + answer + ")."));
}

void UpdateOffer::auAskPermission()
{
    // Lets `onActivated` carry on by itself when the player returns.
    awaitsPermission = true;
    auShow(offerPages::permission(*release));
}

// The player is back, perhaps from the system's settings.
void UpdateOffer::onActivated()
{
    // Coming back without having given the permission leaves the page as it is, and the flag stays
    // set for the next return.
    if (!awaitsPermission || !device.canInstallApk())
        return;
    // Cleared before the delay, so that a second activation in the meantime doesn't open the
    // installer twice.
    awaitsPermission = false;
    scope.after(400, [this] { auInstall(); });
}
