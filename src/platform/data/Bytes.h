// Compression, encodings, digests and the one cipher.
#pragma once

#include "platform/Result.h"

#include <QByteArray>

namespace bytes {

QByteArray deflate(const QByteArray& plain); // a zlib stream
Result<QByteArray> inflate(const QByteArray& packed, qsizetype atMost = 256 << 20);
// What a web server has packed for the way: by gzip, in one or several members, or by deflate, with or without a frame.
// Of what is larger, one byte too many comes.
Result<QByteArray> unpackAnswer(const QByteArray& packed, qsizetype atMost);

// An LZMA stream behind its five bytes of properties, which unpacks to `size` bytes. It takes little more memory than
// that.
Result<QByteArray> unpackLzma(const QByteArray& packed, qsizetype size);

QString toBase64(const QByteArray& data);
QByteArray fromBase64(const QString& text);
QString toHex(const QByteArray& data);
QByteArray fromHex(const QString& text);

// In lower-case hexadecimal.
QString md5(const QByteArray& data);
QString sha1(const QByteArray& data);
QString sha256(const QByteArray& data);

// AES-128-CBC with PKCS#5 padding; key and vector have 16 bytes.
Result<QByteArray> encrypt(const QByteArray& plain, const QByteArray& key, const QByteArray& vector);
Result<QByteArray> decrypt(const QByteArray& cipher, const QByteArray& key, const QByteArray& vector);

// Frees what digests and ciphers keep for this thread. It would go by itself at the thread's very end, but nobody waits
// for that, and the program may end first.
void releaseThread();

} // namespace bytes
