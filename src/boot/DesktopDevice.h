/*
 * Declares the desktop's implementation of `DeviceANE`, which owns its downloads and answers
 * whatever concerns packages with a refusal.
 */
#pragma once

#include "app/Runtime.h"
#include "boot/Download.h"

// A desktop computer as the device: it downloads and verifies, and installs no packages.
class DesktopDevice : public DeviceANE {
public:
    explicit DesktopDevice(Runtime& runtime) : runtime(runtime) {}

    bool isAndroid() override { return false; }
    QString getAndroidId() override;
    QString abiInfo() override;
    QString sha256File(const QString& path) override;

    QString hotDownload(const QString& address, const QString& folder, const QString& name, qint64 size,
                        const QString& sha256) override;
    DownloadStatus apkDownloadStatus() override;
    void apkDownloadCancel() override;
    void fetchAhead(const QString& address, const QString& folder, const QString& name, qint64 size,
                    const QString& sha256) override;

    QString apkDir() override { return noPackages; }
    bool canInstallApk() override { return false; }
    QString openInstallSettings() override { return noPackages; }
    QString installApk(const QString&) override { return noPackages; }

private:
    // It begins with "error", so `isAnswer` and `isStarted` are both false for it.
    static constexpr char noPackages[] = "error: this device installs no packages";

    // The download's callback holds `this`, so the device must outlive what it begins.
    std::unique_ptr<Download> begin(const Download::Order& order);

    Runtime& runtime;
    // Null until the first `hotDownload`. One that has ended stays until the next, for
    // `apkDownloadStatus`.
    std::unique_ptr<Download> download;
    std::map<QString, std::unique_ptr<Download>> ahead; // by file, since two mustn't write to one
};
