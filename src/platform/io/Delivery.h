#pragma once

#include "platform/io/HttpClient.h"

// A download that travels once for all who want it while it is on its way. Whoever lets go of their share is not
// called; if nobody else has one, the download is called off.
using Delivery = std::shared_ptr<void>;

struct Order {
    QString address;
    qint64 largest = 128 << 20;   // bytes
    int retries = 2;              // of a download that broke off or met an error of the server
    QByteArray knownVersion = {}; // as in an `HttpRequest`
};

// `done` runs once, never inside this call.
[[nodiscard]] Delivery deliver(const Order& order, std::function<void(const HttpResponse&)> done,
                               std::function<void(double part)> progress = {});
