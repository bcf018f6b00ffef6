/*
 * Checks the helpers for compressed, hashed and enciphered bytes against known results, limits and
 * damaged input. What can fail gives a result that is false on failure, so a test either unpacks
 * it with a star or expects it to be false.
 */
#include "platform/data/Bytes.h"
#include "support/Printers.h"

#include <gtest/gtest.h>

TEST(Bytes, InflatingIsBoundedAndNoticesDamage)
{
    const QByteArray plain(100'000, 'x');
    const QByteArray packed = bytes::deflate(plain);
    EXPECT_EQ(*bytes::inflate(packed, plain.size()), plain);
    // One byte too few in the limit refuses the whole, rather than giving back a part.
    EXPECT_FALSE(bytes::inflate(packed, plain.size() - 1));
    EXPECT_FALSE(bytes::inflate(packed.chopped(1)));
    // No bytes at all are damage, while packed emptiness comes back as emptiness.
    EXPECT_FALSE(bytes::inflate({}));
    EXPECT_EQ(*bytes::inflate(bytes::deflate({})), "");
}

TEST(Bytes, LzmaUnpacksToTheGivenSizeAtMost)
{
    const QByteArray packed = bytes::fromHex("5d0000000400289d4926f57663dc8ea51bfffffbc24000");
    const QByteArray plain = QByteArray("Quill ").repeated(20);
    EXPECT_EQ(*bytes::unpackLzma(packed, plain.size()), plain);
    // Unlike inflating, this stops at the given size and returns the beginning, here 5 of 120
    // bytes.
    EXPECT_EQ(*bytes::unpackLzma(packed, 5), "Quill");
    for (const QByteArray& damaged : {packed.left(12), packed.left(3), QByteArray(20, '\xff')})
        EXPECT_FALSE(bytes::unpackLzma(damaged, plain.size()));
}

TEST(Bytes, DigestsAndCipherMatchThePublishedVectors)
{
    EXPECT_EQ(bytes::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(bytes::sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(bytes::sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");

    const QByteArray key = bytes::fromHex("2b7e151628aed2a6abf7158809cf4f3c");
    const QByteArray vector = bytes::fromHex("000102030405060708090a0b0c0d0e0f");
    const QByteArray plain = bytes::fromHex("6bc1bee22e409f96e93d7e117393172a");
    const QByteArray cipher = *bytes::encrypt(plain, key, vector);
    // The plain text fills its block, so padding adds a second one that the published vector
    // doesn't have.
    EXPECT_EQ(bytes::toHex(cipher.left(16)), "7649abac8119b246cee98e9b12e9197d");
    EXPECT_EQ(*bytes::decrypt(cipher, key, vector), plain);
    // Cipher text must consist of whole blocks of 16 bytes.
    EXPECT_FALSE(bytes::decrypt(cipher.chopped(1), key, vector));
    EXPECT_FALSE(bytes::encrypt(plain, "short", vector));
}
