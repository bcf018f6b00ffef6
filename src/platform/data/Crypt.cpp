/*
 * Enciphers text to Base64 and back, taking text and key as UTF-8 and bringing the vector to 16
 * bytes. A failure comes back as an empty text.
 */
#include "platform/data/Crypt.h"

#include "platform/data/Bytes.h"

namespace {

// A short vector is completed as PKCS#5 completes a block.
QByteArray vectorOf(const QString& text)
{
    const QByteArray start = text.toUtf8().left(16);
    // Each added byte holds the number of bytes added: 11 bytes get five of value 5, an empty
    // vector sixteen of value 16.
    return start.leftJustified(16, char(16 - start.size()));
}

} // namespace

QString Crypt::encrypt(const QString& text, const QString& key, const QString& vector)
{
    const Result<QByteArray> cipher = bytes::encrypt(text.toUtf8(), key.toUtf8(), vectorOf(vector));
    return cipher ? bytes::toBase64(*cipher) : QString();
}

QString Crypt::decrypt(const QString& cipher, const QString& key, const QString& vector)
{
    const Result<QByteArray> plain = bytes::decrypt(bytes::fromBase64(cipher), key.toUtf8(), vectorOf(vector));
    return plain ? QString::fromUtf8(*plain) : QString();
}
