#include "platform/data/Crypt.h"

#include "support/Printers.h"

#include <gtest/gtest.h>

namespace {

const QString key = "0123456789abcdef";

// The cipher texts are those of `openssl enc -aes-128-cbc -base64`, a short vector padded by hand.
TEST(Crypt, EnciphersAsTheServerExpects)
{
    const struct {
        QString text, vector, cipher;
    } cases[]{
        {"", "1234567890", "iCBCeE94lUdGbQdrIBu3WQ=="},
        {"sixteen letters!", "1234567890", "/NMh1V5Yl+P6TbrF2iMFOMVI+er28Bm7YwVQlJS/r5o="},
        {"Grüße, 忍者", "1234567890", "ASFx4PoE2tH8FOwuuLu5tA=="},
        {"quillmoor", "1234567890123456", "hGxycfb75WQLGPHJ4qDj3w=="},
    };
    for (const auto& [text, vector, cipher] : cases) {
        EXPECT_EQ(Crypt::encrypt(text, key, vector), cipher);
        EXPECT_EQ(Crypt::decrypt(cipher, key, vector), text);
    }
}

TEST(Crypt, WithoutAKeyNothingOfThePasswordComesOut)
{
    EXPECT_EQ(Crypt::encrypt("quillmoor", "", ""), "");
}

} // namespace
