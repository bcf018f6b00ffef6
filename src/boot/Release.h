// A newer application package, as the update manifest announces it.
#pragma once

#include "platform/data/Value.h"

#include <optional>

// "1.1.10" is 1,001,010. Each of the first three parts counts by its leading digits.
qint64 auCode(const QString& version);

struct Package {
    QString version, abi, sha256, url;
    double versionCode = 0;
    qint64 size = 0;

    static std::optional<Package> read(const Value& entry); // none if it isn't usable
    QString fileName() const;
};

// It has a package for this device, a download page, or both.
struct Release {
    QString version, installedVersion;
    std::optional<Package> package;
    QString page, notes;
    bool isForced = false;

    // None if there is nothing newer to be had. `log` hears the reasons.
    static std::optional<Release> read(const Value& manifest, const QString& installedVersion,
                                       const std::function<void(const QString&)>& log);
};
