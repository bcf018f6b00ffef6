/*
 * Turns the path of an asset into a place to load it from. The nearest copy wins: an installed
 * one, then one downloaded earlier, then the content server. In the last case the address is
 * returned at once while a copy is stored in the background, so a later call can find the file on
 * disk.
 */
#include "app/AssetPaths.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "platform/io/Files.h"
#include "platform/io/HttpClient.h"

#include <QFileInfo>

QString AssetPaths::url(QString path)
{
    if (path.startsWith("http://") || path.startsWith("https://"))
        return path;
    if (path.startsWith("app-storage:/"))
        path = path.section(":/", 1);
    // Checked once the prefix is gone, as the path is joined to folders from here on:
    // "app-storage:/images/a.png" has become "images/a.png".
    if (!files::staysInside(path))
        return {};
    if (const QStringList copies = installed(path); !copies.isEmpty())
        return copies.first();

    const QString downloaded = settings.storageFolder() + "/" + path;
    if (QFileInfo(downloaded).isFile())
        return downloaded;
    if (Character.cdn.isEmpty())
        return {};
    // The folder "hot" is the launcher's: it holds nothing that wasn't verified.
    if (files::isContentPath(path) && !path.startsWith("hot/", Qt::CaseInsensitive))
        store(Character.cdn + path, downloaded);
    return Character.cdn + path;
}

QStringList AssetPaths::installed(const QString& path) const
{
    // The order decides: a file under "hot" takes precedence over the one that came with the
    // application.
    QStringList copies{settings.storageFolder() + "/hot/" + path, settings.applicationFolder + "/" + path};
    copies.removeIf([](const QString& file) { return !QFileInfo(file).isFile(); });
    return copies;
}

void AssetPaths::store(const QString& address, const QString& file)
{
    if (downloading->contains(file))
        return;
    downloading->insert(file);
    sendHttp({.url = address}, [address, file, downloading = downloading](const HttpResponse& response) {
        // Removed whatever the outcome, so that a failed download is tried again at the next
        // request.
        downloading->remove(file);
        if (!response.ok())
            Log::warning("StoreAsset", "Download error: " + address + " " + response.error);
        else if (response.body.isEmpty())
            Log::warning("StoreAsset", "Unable to save: " + address);
        else if (!files::write(file, response.body))
            Log::warning("StoreAsset", "Unable to open/save to a file: " + address + " " + file);
    });
}
