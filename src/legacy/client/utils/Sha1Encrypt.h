#pragma once

#include <QString>

namespace legacy {

// The SHA-1 digest of a text, in lower-case hexadecimal digits.
class Sha1Encrypt {
public:
    enum class Width { EightBit, SixteenBit }; // of a character; of the first only its low byte counts

    QString encrypt(const QString& text) const;

    Width width = Width::EightBit;
};

} // namespace legacy
