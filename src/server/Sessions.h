// Who is calling. Keys and tokens are random, and only their digests are stored. An unknown one is refused.
#pragma once

#include "server/Store.h"

namespace server {

QString openSession(Store& store, int account); // its key; the account's oldest sessions end
int accountOfSession(Store& store, const QString& key);
int accountOfSession(Store& store, const QString& key, const Value& character); // which must be that account's
int accountOfHashedKey(Store& store, const QString& sha256OfKey);

// The clan and crew services know a character by a bearer token.
QString issueToken(Store& store, int account, int character);
int characterOfToken(Store& store, const QString& token);

[[noreturn]] void refuseSession();

QString randomHex(int digits);

} // namespace server
