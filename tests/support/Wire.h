// Speaks to a game server as the game does, and waits for the answer.
#pragma once

#include "platform/data/Value.h"
#include "platform/io/HttpClient.h"

HttpRequest remoteCall(const QString& serverUrl, const QString& method, const Value& arguments);
Value remoteReply(const HttpResponse& response); // missing unless a whole reply came

HttpResponse fetch(HttpRequest request);
