// What the launcher and the update offer need of the device. Android's side of it is native code of the package.
#pragma once

#include <QString>

#include <functional>

struct DownloadStatus {
    // "running", "retry" or "reconnect", "verifying"; then "done", "error" or "cancelled". Callers must bear others.
    QString state;
    qint64 saved = 0;
    qint64 total = 0; // 0: not told yet
    int attempt = 0;
    QString message;       // why it gave up
    bool isCutOff = false; // it gave up because no answer came, or none to its end
};

// An answer that is empty or begins with "error" says that the device can't do or tell the thing.
class DeviceANE {
public:
    virtual ~DeviceANE() = default;

    virtual bool isAndroid() = 0;
    virtual QString getAndroidId() = 0;
    virtual QString abiInfo() = 0; // "arm64,arm32": the preferred one first
    virtual QString sha256File(const QString& path) = 0;

    // One download runs at a time. It goes on from what an earlier one has saved, and is "done" only when the file lies
    // under its name with that size and digest. Starting answers "ok" or "running", or else why it can't.
    virtual QString hotDownload(const QString& address, const QString& folder, const QString& name, qint64 size,
                                const QString& sha256) = 0;
    QString apkDownload(const QString& address, const QString& name, qint64 size, const QString& sha256)
    {
        return hotDownload(address, apkDir(), name, size, sha256.toLower());
    }
    virtual DownloadStatus apkDownloadStatus() = 0; // of the one started last
    virtual void apkDownloadCancel() = 0;           // and whatever is fetched ahead
    // A hotDownload of the same will follow soon. A device that can, fetches the file meanwhile.
    virtual void fetchAhead(const QString&, const QString&, const QString&, qint64, const QString&) {}
    // A device that can, calls this when a download is done or has failed, so that nobody waits for the next poll.
    std::function<void()> onDownloadEnded;

    virtual QString apkDir() = 0; // where packages are downloaded to
    virtual bool canInstallApk() = 0;
    virtual QString openInstallSettings() = 0;
    virtual QString installApk(const QString& path) = 0; // "ok", "permission", or why the installer can't open

    static bool isAnswer(const QString& text) { return !text.isEmpty() && !text.startsWith("error"); }
    static bool isStarted(const QString& answer) { return answer == "ok" || answer == "running"; }
};
