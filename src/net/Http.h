// JSON over HTTP.
#pragma once

#include "platform/data/Value.h"

#include <functional>

namespace Http {

using Headers = QList<std::pair<QByteArray, QByteArray>>;

// Runs once. `response` is the JSON value, whatever the HTTP status, or the bare text of an answer that doesn't begin
// like JSON ("ok", or a gateway's page). JSON of status 400 to 499 is always a refusal, and of 500 or more if it says
// so; all else of those comes as its text, like any other page. A refusal without a code gets the status as one, but
// not from 500 on if it says why. If no answer came, or if it breaks off, there is no response, and `error` says why.
using OnAnswer = std::function<void(const Value& response, const QString& error)>;

void get(const QString& url, OnAnswer done, const Headers& headers = {});
void post(const QString& url, const Value& body, OnAnswer done, const Headers& headers = {},
          bool mayArriveTwice = false);

} // namespace Http
