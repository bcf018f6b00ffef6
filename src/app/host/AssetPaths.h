#pragma once

#include "app/Runtime.h"
#include "platform/io/Delivery.h"

#include <QHash>

// Where an asset is to be had: among the launcher's updates, in the application, among earlier downloads, or else from
// the asset server.
class AssetPaths {
public:
    explicit AssetPaths(const Settings& settings) : settings(settings) {}

    // A file or an address; empty for a path that would leave the game's folders. What has to come from the server is
    // also stored for the next time, if it is what its name says.
    QString url(QString path);

    // Has what was stored come from the server again, from where it is also shown meanwhile; false if the file is none
    // of that.
    bool renew(const QString& file);

    // The copies that the launcher and the application hold, the newest first. The code leans on the names and labels
    // of the movies that come with it, so an update to one of those counts only if it bears the mark of our own art.
    QStringList installed(const QString& path) const;

private:
    void store(const QString& address, const QString& file);

    const Settings& settings;
    QHash<QString, std::shared_ptr<void>> underWay; // by file: its delivery, and then its saving
};
