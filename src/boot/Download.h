// One file from the web: written to disk as it comes, taken up where it broke off, and verified before it gets its
// name.
#pragma once

#include "boot/DeviceANE.h"
#include "platform/io/Background.h"
#include "platform/io/HttpClient.h"
#include "platform/time/Scope.h"

#include <QFile>

QString sha256OfFile(const QString& path); // empty if it can't be read

class Download {
public:
    struct Order {
        QString address, file;
        qint64 size = 0;
        QString sha256;

        bool operator==(const Order&) const = default;
    };

    // `ended` follows "done" and "error". It never runs inside the constructor, and may destroy the download.
    Download(Order order, std::function<void()> ended);
    ~Download() { call.cancel(); }

    const DownloadStatus& status() const { return current; }
    bool isUnderWay() const;
    void cancel(); // what is saved stays

    const Order order;

private:
    void begin();
    void request();
    void onPiece(int httpStatus, const QByteArray& piece);
    void onResponse(const HttpResponse& response);
    void verify();
    void onDigest(const QString& digest);
    void discard(const QString& reason);
    void end(const QString& state, const QString& message = {});

    const std::function<void()> ended;
    DownloadStatus current;
    QFile part;
    qint64 askedFrom = 0;  // where the running request begins
    int failures = 0;      // in a row, since it last got any further
    bool isPieced = false; // whether the saved bytes come from more than one answer
    HttpCall call;
    background::Job hashing;
    Scope scope;
};
