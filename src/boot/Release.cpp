/*
 * Decides from the update manifest whether there is a newer version to offer, and in what form.
 * `Release::read` first tries the manifest's package, which must be usable and newer than the
 * installed version. Failing that, it falls back on the manifest's own version code and download
 * page. Versions are compared as numbers made by `auCode`.
 */
#include "boot/Release.h"

#include "boot/Manifest.h"
#include "platform/data/Numbers.h"
#include "platform/io/HttpClient.h"

#include <QRegularExpression>

namespace {

// 314,572,800 bytes, kept as a double because it is compared with the manifest's number before
// that is cut to an integer.
constexpr double AU_MAX_SIZE = 300 << 20;
constexpr int longestNotes = 300;

// Leaves only characters that can stand in a file name, so no folder separator gets through:
// "1.2/0" becomes "1.20".
QString plain(QString text)
{
    static const QRegularExpression others("[^A-Za-z0-9._-]");
    return text.remove(others);
}

// Both a package that isn't newer and one that isn't usable are logged. A manifest without any
// entry is passed over in silence.
std::optional<Package> newerPackage(const Value& entry, const QString& installedVersion,
                                    const std::function<void(const QString&)>& log)
{
    const std::optional<Package> package = Package::read(entry);
    if (package && package->versionCode > double(auCode(installedVersion)))
        return package;
    if (package)
        log(QString("apk %1 v%2 tidak lebih baru dari v%3").arg(package->abi, package->version, installedVersion));
    else if (!entry.isNone())
        log("apk di manifest tidak valid (size/sha256/url), pakai halaman unduh");
    return {};
}

} // namespace

qint64 auCode(const QString& version)
{
    static const QRegularExpression leadingDigits(R"(^\s*\+?(\d+))");
    const QStringList parts = version.split('.');
    qint64 code = 0;
    for (int index = 0; index < 3; ++index)
        code = code * 1000 + leadingDigits.match(parts.value(index)).captured(1).toUInt();
    return code;
}

std::optional<Package> Package::read(const Value& entry)
{
    const double size = entry["size"].toNumber();
    const Package package{.version = entry["version"].toString(),
                          .abi = entry["abi"].toString(),
                          .sha256 = entry["sha256"].toString(),
                          .url = entry["url"].toString(),
                          .versionCode = entry["version_code"].toNumber(),
                          .size = cutTowardZero(size)};
    // Comparing the size with its cut value refuses fractions: 12.5 is cut to 12 and no longer
    // matches. The digest may come in capitals; it is lowered for this check alone and stored as
    // it came.
    const bool isUsable = size > 0 && size <= AU_MAX_SIZE && size == double(package.size) && package.versionCode > 0 &&
                          !package.version.isEmpty() && isSha256(package.sha256.toLower()) && isWebAddress(package.url);
    return isUsable ? std::optional(package) : std::nullopt;
}

QString Package::fileName() const
{
    // The start of the digest sets apart two builds of the same version, so one isn't taken for
    // the other's file.
    return QString("Quillmoor-%1-%2-%3.apk").arg(plain(version), plain(abi), sha256.left(8).toLower());
}

std::optional<Release> Release::read(const Value& manifest, const QString& installedVersion,
                                     const std::function<void(const QString&)>& log)
{
    const double installed = double(auCode(installedVersion));
    const std::optional<Package> package = newerPackage(manifest["apk"], installedVersion, log);
    const double newest = package ? package->versionCode : manifest["version_code"].toNumber();
    // Logged before the decision, so the log also shows why nothing was offered.
    log(QString("manifest: terbaru %1, terpasang %2, apk %3")
            .arg(numberText(newest), numberText(installed), package ? package->abi : "-"));
    const QString page = manifest["page"].toString();
    // The page has to be a web address only where there is no package to offer.
    if (newest <= installed || !(package || isWebAddress(page)))
        return {};
    // With 1.1.10 installed (1,001,010), a `min_version` of "1.2.0" (1,002,000) forces the update.
    // Without a `min_version` the code is 0 and nothing is forced.
    return Release{.version = package ? package->version : manifest["version"].toString(),
                   .installedVersion = installedVersion,
                   .package = package,
                   .page = page,
                   .notes = manifest["notes"].toString().left(longestNotes),
                   .isForced = installed < double(auCode(manifest["min_version"].toString()))};
}
