// JSON over HTTP.
#pragma once

#include "platform/data/Value.h"

#include <functional>

namespace Http {

using Headers = QList<std::pair<QByteArray, QByteArray>>;

// Runs once. `response` is the JSON value, whatever the HTTP status, or the bare text of an answer that doesn't begin
// like JSON ("ok", or a gateway's page). JSON of status 400 to 499 is always a refusal, and any refusal has a code: if
// it says none, the status. Of status 500 or more and without words of its own, it comes as its text, like any other
// page. If no answer came, or if it breaks off, there is no response, and `error` says why.
using OnAnswer = std::function<void(const Value& response, const QString& error)>;

void get(const QString& url, OnAnswer done, const Headers& headers = {});
void post(const QString& url, const Value& body, OnAnswer done, const Headers& headers = {},
          bool mayArriveTwice = false);

} // namespace Http
