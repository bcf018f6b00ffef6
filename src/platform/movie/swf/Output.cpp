/*
 * Appends numbers, bit fields and tags to a byte array. Bit fields fill a byte from its highest
 * bit down, and a write of whole bytes leaves the rest of a begun byte zero. A tag's body is built
 * in an Output of its own, because its length has to be written first.
 */
#include "platform/movie/swf/Output.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace swf {

int rounded(double value, int lowest, int highest)
{
    return std::isnan(value) ? 0 : int(std::lround(std::clamp<double>(value, lowest, highest)));
}

int toTwips(double pixels)
{
    // In twips, so a million pixels either way.
    constexpr int farthest = 20'000'000;
    return rounded(pixels * twipsPerPixel, -farthest, farthest);
}

int bitsFor(std::initializer_list<int> values)
{
    unsigned all = 0;
    // A negative number needs as many bits as its complement: -8 becomes 7, three bits, and the
    // sign makes four. Zeros alone give a width of 1.
    for (const int value : values)
        all |= value < 0 ? ~value : value;
    return int(std::bit_width(all)) + 1;
}

void Output::bytes(QByteArrayView bytes)
{
    align();
    written.append(bytes);
}

void Output::u8(int value)
{
    align();
    written.append(char(value));
}

void Output::u16(int value)
{
    u8(value);
    u8(value >> 8);
}

void Output::u32(quint32 value)
{
    u16(int(value & 0xffff));
    u16(int(value >> 16));
}

void Output::fixed(double value)
{
    u32(rounded(value * 65536, INT_MIN, INT_MAX));
}

void Output::real(float value)
{
    u32(std::bit_cast<quint32>(value));
}

void Output::string(const QString& text)
{
    // A zero within the text would end it early for a reader.
    bytes(text.toUtf8().replace('\0', QByteArrayView()));
    u8(0);
}

void Output::bits(int value, int count)
{
    while (count > 0) {
        if (freeBits == 0) {
            written.append('\0');
            freeBits = 8;
        }
        const int taken = std::min(count, freeBits);
        count -= taken;
        freeBits -= taken;
        // Puts the highest bits that are left into the highest free ones: 5 in three bits makes
        // 0xa0 of a new byte.
        written.back() |= char((value >> count & ((1 << taken) - 1)) << freeBits);
    }
}

void Output::tag(Tag code, const Output& body)
{
    // Players expect the long header on pictures, however small.
    const bool picture =
        code == Tag::DefineBitsLossless2 || code == Tag::DefineBitsJpeg2 || code == Tag::DefineBitsJpeg3;
    const qsizetype length = body.written.size();
    // A length of exactly 63 can't be short, as that value announces the long form.
    const bool isLong = picture || length >= longTagLength;
    u16(int(code) << 6 | (isLong ? longTagLength : int(length)));
    if (isLong)
        u32(quint32(length));
    bytes(body.written);
}

void Output::note(const Output& body)
{
    Output signedBody;
    signedBody.bytes(noteSignature);
    signedBody.bytes(body.written);
    tag(Tag::Note, signedBody);
}

} // namespace swf
