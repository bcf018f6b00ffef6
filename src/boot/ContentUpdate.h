#pragma once

#include "app/Runtime.h"
#include "boot/ContentFolder.h"
#include "boot/DeviceANE.h"
#include "platform/io/HttpClient.h"
#include "platform/time/Scope.h"

#include <deque>

// Brings the hot folder in line with the server's manifest, one file after another; the next few travel meanwhile. Each
// file is the old one or the new one, whenever the run ends, and a later run fetches only what is still wanting.
class ContentUpdate {
public:
    static constexpr int PROTOCOL = 1;
    enum class Outcome { UpToDate, Unreachable, Untrusted, DiskFull, Failed };

    ContentUpdate(const Settings& settings, const QString& apkVersion, DeviceANE& device);
    ~ContentUpdate();

    void check(); // does nothing while a run is under way

    std::function<void(double fraction)> onProgress = [](double) {}; // only if there is something to download
    std::function<void(Outcome)> onEnd = [](Outcome) {};
    ContentFolder hot;

private:
    QString manifestAddress() const;
    void onManifest(const HttpResponse& response);
    void plan(const Value& entries);
    bool isInPlace(const ContentFile& entry) const;
    qint64 missingBytes(const ContentFile& entry) const;
    void next();
    void fetchAhead() const;
    void poll();
    void install();
    void finish();
    void failToFetch(const QString& reason);
    void fail(const QString& reason, Outcome outcome = Outcome::Failed);
    void end(Outcome outcome);

    const Settings& settings;
    const QString apkVersion;
    DeviceANE& device;
    const ContentList packaged;
    Value version; // the manifest's
    std::deque<ContentFile> queue;
    double totalBytes = 0, finishedBytes = 0;
    bool busy = false;
    HttpCall manifestCall;
    Scope scope;
};
