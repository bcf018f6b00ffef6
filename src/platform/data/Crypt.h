// The password cipher, the same for the game and its server, which hands out key and vector with the version check.
#pragma once

#include <QString>

namespace Crypt {

// To and from Base64; the empty text if the key doesn't fit.
QString encrypt(const QString& text, const QString& key, const QString& vector);
QString decrypt(const QString& cipher, const QString& key, const QString& vector);

} // namespace Crypt
