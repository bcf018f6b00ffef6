#include "boot/DesktopDevice.h"

#include "boot/DeviceId.h"
#include "boot/Manifest.h"
#include "platform/io/Files.h"

#include <QSysInfo>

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
    if (!isWebAddress(address))
        return "error: the address is not http or https";
    if (!QDir::isAbsolutePath(folder) || !files::staysInside(name) || name.contains('/'))
        return "error: there is no such place for a file";

    const Download::Order order{address, folder + '/' + name, size, sha256};
    if (download && download->isUnderWay() && download->order == order)
        return "running";
    download.reset();
    download = std::make_unique<Download>(order, [this] {
        if (const auto listener = onDownloadEnded)
            listener();
    });
    return "ok";
}

DownloadStatus DesktopDevice::apkDownloadStatus()
{
    return download ? download->status() : DownloadStatus();
}

void DesktopDevice::apkDownloadCancel()
{
    if (download)
        download->cancel();
}
