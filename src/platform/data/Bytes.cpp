/*
 * Packs and unpacks compressed data, converts bytes to text and back, and wraps OpenSSL's digests
 * and AES. Both directions of the cipher share one helper, and so do the three digests. `inflate`
 * and `unpackAnswer` share a loop that stops one byte past the limit: the first turns that byte
 * into a failure, the second hands it on so that its caller can notice. Bad input to the cipher
 * and the unpackers comes back as a `Failure`.
 */
#include "platform/data/Bytes.h"

#include <QScopeGuard>
#include <QtEndian>

#include <lzma.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>
#include <bit>
#include <memory>

namespace bytes {
namespace {

// The block of AES, and also the length of a 128-bit key and of the vector.
constexpr int blockSize = 16;

const uchar* raw(const QByteArray& data)
{
    return reinterpret_cast<const uchar*>(data.constData());
}

uchar* writable(QByteArray& data)
{
    return reinterpret_cast<uchar*>(data.data());
}

QString digest(const QByteArray& data, const EVP_MD* method)
{
    QByteArray sum(EVP_MD_get_size(method), 0);
    EVP_Digest(data.constData(), data.size(), writable(sum), nullptr, method, nullptr);
    return toHex(sum);
}

Result<QByteArray> runCipher(const QByteArray& input, const QByteArray& key, const QByteArray& vector, bool encrypting)
{
    // OpenSSL gets bare pointers and reads 16 bytes from each whatever their real length, so the
    // sizes have to be checked first.
    if (key.size() != blockSize || vector.size() != blockSize)
        return Failure{"The cipher's key and vector must have 16 bytes."};
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so one more block is enough: 16 bytes become 32.
    QByteArray output(input.size() + blockSize, 0);
    int body = 0;
    int tail = 0;
    // The last step writes behind what the update wrote. When deciphering it also checks the
    // padding, which is where a wrong key usually shows.
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, raw(key), raw(vector), encrypting) ||
        !EVP_CipherUpdate(cipher.get(), writable(output), &body, raw(input), int(input.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), writable(output) + body, &tail))
        return Failure{"The enciphered data is damaged, or the key is wrong."};
    return output.left(body + tail);
}

// `frame` is what zlib calls `windowBits`. Only gzip has several members. Of what is larger, one byte too many comes.
Result<QByteArray> unpack(const QByteArray& packed, qsizetype atMost, int frame)
{
    z_stream stream{.next_in = const_cast<uchar*>(raw(packed)), .avail_in = uInt(packed.size())};
    int state = inflateInit2(&stream, frame);
    const auto release = qScopeGuard([&] { inflateEnd(&stream); });
    const bool isGzip = packed.startsWith("\x1f\x8b");
    QByteArray plain;
    qsizetype size = 0;
    while (state == Z_OK && size <= atMost) {
        // Room starts at four times the packed size plus 64 and then doubles: 100 packed bytes get
        // 464, then 928. The cap lies one byte above the limit, so that content of just the
        // allowed size differs from larger content.
        plain.resize(std::min(std::max(size * 2, packed.size() * 4 + 64), atMost + 1));
        // Set anew in each round, as growing may have moved the buffer.
        stream.next_out = writable(plain) + size;
        stream.avail_out = uInt(plain.size() - size);
        state = ::inflate(&stream, Z_NO_FLUSH);
        size = plain.size() - stream.avail_out;
        // Another gzip member follows. The reset keeps the place in the input and gives Z_OK, so
        // the loop goes on and appends to the same output.
        if (state == Z_STREAM_END && isGzip && stream.avail_in > 0)
            state = inflateReset(&stream);
    }
    // Input that ends too early brings an error state from zlib and lands here. Having stopped
    // above the limit is no damage.
    if (state != Z_STREAM_END && size <= atMost)
        return Failure{"The compressed data is damaged."};
    plain.truncate(size);
    return plain;
}

} // namespace

QByteArray deflate(const QByteArray& plain)
{
    // The most that packing can need. `compress` then lowers it to what was used.
    uLongf size = compressBound(plain.size());
    QByteArray packed(qsizetype(size), Qt::Uninitialized);
    compress(writable(packed), &size, raw(plain), plain.size());
    return packed.left(qsizetype(size));
}

Result<QByteArray> inflate(const QByteArray& packed, qsizetype atMost)
{
    const Result<QByteArray> plain = unpack(packed, atMost, MAX_WBITS);
    if (plain && plain->size() > atMost)
        return Failure{"The compressed data is larger than allowed."};
    return plain;
}

Result<QByteArray> unpackAnswer(const QByteArray& packed, qsizetype atMost)
{
    // Adding 32 lets zlib tell a gzip header from a zlib header by itself.
    constexpr int eitherFrame = MAX_WBITS + 32;
    const Result<QByteArray> framed = unpack(packed, atMost, eitherFrame);
    // Bare deflate data has no header to know it by, so it is tried last, from the start.
    const Result<QByteArray> bare = framed ? framed : unpack(packed, atMost, -MAX_WBITS);
    return bare ? bare : framed;
}

Result<QByteArray> unpackLzma(const QByteArray& packed, qsizetype size)
{
    // The decoder's own format has the size behind the properties: one of all ones is unknown. A dictionary larger than
    // the content is of no use.
    constexpr int propertiesLength = 5;
    constexpr quint32 smallestDictionary = 4096;
    if (packed.size() < propertiesLength)
        return Failure{"The compressed data is damaged."};
    QByteArray header = packed.left(propertiesLength) + QByteArray(8, '\xff');
    // The first byte of the properties holds the coder's settings, the four behind it the
    // dictionary's size in little-endian order.
    const quint32 dictionary = std::min(qFromLittleEndian<quint32>(header.constData() + 1), quint32(size));
    // For content of 5000 bytes a stated dictionary of 1 MiB is cut to 5000 and rounded up to
    // 8192.
    qToLittleEndian(std::bit_ceil(std::max(dictionary, smallestDictionary)), header.data() + 1);

    lzma_stream stream = LZMA_STREAM_INIT;
    const auto release = qScopeGuard([&] { lzma_end(&stream); });
    lzma_ret state = lzma_alone_decoder(&stream, UINT64_MAX);
    QByteArray plain;
    // Called for the made-up header and then for the content. Both calls go on with the same
    // stream, state and output.
    const auto feed = [&](const uchar* from, qsizetype count) {
        stream.next_in = from;
        stream.avail_in = size_t(count);
        while (state == LZMA_OK && qsizetype(stream.total_out) < size) {
            if (const auto written = qsizetype(stream.total_out); written == plain.size())
                plain.resize(std::min(std::max(written * 2, packed.size() * 4 + 64), size));
            stream.next_out = writable(plain) + stream.total_out;
            stream.avail_out = size_t(plain.size()) - stream.total_out;
            state = lzma_code(&stream, LZMA_RUN);
            // Without input the decoder can do no more. Further calls would end in an error state,
            // and after the header that would keep the content from being read.
            if (stream.avail_in == 0 && stream.avail_out > 0)
                break;
        }
    };
    feed(raw(header), header.size());
    feed(raw(packed) + propertiesLength, packed.size() - propertiesLength);
    // The number of bytes decides, not the state, so a stream without an end mark is fine too.
    if (qsizetype(stream.total_out) < size)
        return Failure{"The compressed data is damaged."};
    return plain;
}

QString toBase64(const QByteArray& data)
{
    return QString::fromLatin1(data.toBase64());
}

QByteArray fromBase64(const QString& text)
{
    // Qt skips characters that aren't Base64, so damaged text gives other bytes and no error.
    return QByteArray::fromBase64(text.toLatin1());
}

QString toHex(const QByteArray& data)
{
    return QString::fromLatin1(data.toHex());
}

QByteArray fromHex(const QString& text)
{
    return QByteArray::fromHex(text.toLatin1());
}

QString md5(const QByteArray& data)
{
    return digest(data, EVP_md5());
}

QString sha1(const QByteArray& data)
{
    return digest(data, EVP_sha1());
}

QString sha256(const QByteArray& data)
{
    return digest(data, EVP_sha256());
}

Result<QByteArray> encrypt(const QByteArray& plain, const QByteArray& key, const QByteArray& vector)
{
    return runCipher(plain, key, vector, true);
}

Result<QByteArray> decrypt(const QByteArray& cipher, const QByteArray& key, const QByteArray& vector)
{
    return runCipher(cipher, key, vector, false);
}

void releaseThread()
{
    // Acts on the calling thread alone, so each thread has to call it for itself.
    OPENSSL_thread_stop();
}

} // namespace bytes
