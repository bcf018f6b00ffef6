// JSON over HTTP.
#pragma once

#include "platform/data/Value.h"

#include <functional>

namespace Http {

using Headers = QList<std::pair<QByteArray, QByteArray>>;

// Runs once. `response` is the JSON value, whatever the HTTP status, or the bare text of an answer that doesn't begin
// like JSON ("ok", or a gateway's page). JSON of status 400 to 499 is always a refusal: without words of its own it has
// the status as its code.
// If no answer came, if it breaks off, or if it is JSON of status 500 or more that is no refusal, there is no response,
// and `error` says why.
using OnAnswer = std::function<void(const Value& response, const QString& error)>;

void get(const QString& url, OnAnswer done, const Headers& headers = {});
void post(const QString& url, const Value& body, OnAnswer done, const Headers& headers = {});

} // namespace Http
