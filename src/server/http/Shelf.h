// The files that the server hands out, and the lists by which the game keeps its copies of the assets fresh.
#pragma once

#include "server/http/Exchange.h"

#include <QFileInfo>
#include <QHash>

namespace server {

class Shelf {
public:
    explicit Shelf(QString contentFolder) : folder(std::move(contentFolder)) {}

    // Whole, or the one range that it asks for; nothing but status 304 for who has that version already.
    Answer file(const Request& request) const;
    // [{path, size, sha256, url}] of all assets, or of one folder's.
    Value assetList(const QString& assetUrl, const QString& within = {});

private:
    void refreshDigests(const QFileInfoList& files);

    struct Digest {
        qint64 size = -1;
        QDateTime changed;
        QString sha256;
    };
    QString folder;
    QHash<QString, Digest> digests;
};

} // namespace server
