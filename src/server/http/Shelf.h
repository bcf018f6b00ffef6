// The files that the server hands out, and the manifest by which the launcher keeps its copies of the assets fresh.
#pragma once

#include "server/http/Exchange.h"

#include <QFileInfo>
#include <QHash>

namespace server {

class Shelf {
public:
    explicit Shelf(QString contentFolder) : folder(std::move(contentFolder)) {}

    Answer file(const Request& request) const; // whole, or the one range that it asks for
    Value assetList(const QString& assetUrl);  // [{path, size, sha256, url}]

private:
    QString digestOf(const QFileInfo& file);

    struct Digest {
        qint64 size = -1;
        QDateTime changed;
        QString sha256;
    };
    QString folder;
    QHash<QString, Digest> digests;
};

} // namespace server
