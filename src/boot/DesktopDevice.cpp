/*
 * Carries out the device's downloads with `Download` objects: one current, whose status is
 * reported, and others begun ahead of their turn. `hotDownload` takes over the one that
 * `fetchAhead` began for the same file, if the orders match, and otherwise begins anew. Each of
 * them, current or ahead, calls `onDownloadEnded` when it ends.
 */
#include "boot/DesktopDevice.h"

#include "boot/DeviceId.h"
#include "boot/Manifest.h"
#include "platform/io/Files.h"

#include <QSysInfo>

namespace {

// Why nothing can come from there to there, if so.
QString obstacle(const QString& address, const QString& folder, const QString& name)
{
    if (!isWebAddress(address))
        return "error: the address is not http or https";
    // This also refuses `apkDownload`, since the error text that `apkDir` gives here is no
    // absolute path.
    if (!QDir::isAbsolutePath(folder) || !files::staysInside(name) || name.contains('/'))
        return "error: there is no such place for a file";
    return {};
}

} // namespace

QString DesktopDevice::getAndroidId()
{
    return deviceId(runtime);
}

QString DesktopDevice::abiInfo()
{
    const QString processor = QSysInfo::currentCpuArchitecture();
    return processor == "arm" ? "arm32" : processor;
}

QString DesktopDevice::sha256File(const QString& path)
{
    return sha256OfFile(path);
}

QString DesktopDevice::hotDownload(const QString& address, const QString& folder, const QString& name, qint64 size,
                                   const QString& sha256)
{
    if (const QString refusal = obstacle(address, folder, name); !refusal.isEmpty())
        return refusal;
    const Download::Order order{address, folder + '/' + name, size, sha256};
    if (download && download->isUnderWay() && download->order == order)
        return "running";
    // The old download goes before another begins, as both might write to the same file.
    download.reset();
    // `extract` takes the entry out even if its order differs; that one is destroyed at the end of
    // this `if`, before `begin` opens the same file again.
    if (auto begun = ahead.extract(order.file); begun && begun.mapped()->order == order)
        download = std::move(begun.mapped());
    // What has failed ahead of time may only have come at a bad moment.
    if (!download || !(download->isUnderWay() || download->status().state == "done"))
        download = begin(order);
    return "ok";
}

std::unique_ptr<Download> DesktopDevice::begin(const Download::Order& order)
{
    return std::make_unique<Download>(order, [this] {
        // The listener is copied first, since it may replace `onDownloadEnded` while it runs.
        if (const auto listener = onDownloadEnded)
            listener();
    });
}

void DesktopDevice::fetchAhead(const QString& address, const QString& folder, const QString& name, qint64 size,
                               const QString& sha256)
{
    const Download::Order order{address, folder + '/' + name, size, sha256};
    // `ContentUpdate` offers its next few files anew after each install, the current one among
    // them, so most calls may find theirs already begun.
    const bool isTaken = ahead.contains(order.file) || (download && download->order.file == order.file);
    if (!isTaken && obstacle(address, folder, name).isEmpty())
        ahead[order.file] = begin(order);
}

DownloadStatus DesktopDevice::apkDownloadStatus()
{
    return download ? download->status() : DownloadStatus();
}

void DesktopDevice::apkDownloadCancel()
{
    // Those ahead are dropped altogether, while the current one stays, so that its status can
    // still be asked for.
    ahead.clear();
    if (download)
        download->cancel();
}
