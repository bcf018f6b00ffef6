#include "platform/movie/swf/Sounds.h"

#include <array>

namespace swf {
namespace {

constexpr int mp3Encoding = 2;
constexpr int sixteenBits = 0x02;

// What the tag tells other players about its MP3 frames.
struct Measures {
    int rate = 44100;
    bool stereo = true;
    quint32 samples = 0;
};

// Takes in the frame that begins with this header, and answers its length; 0 if it is no header.
int measureFrame(quint32 header, Measures& measures)
{
    constexpr std::array rates{44100, 48000, 32000, 0};
    constexpr std::array rateDivisors{4, 0, 2, 1}; // by version: 2.5, none, 2, 1
    constexpr std::array kilobitsOfVersion1{0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 0};
    constexpr std::array kilobitsOfVersion2{0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0};
    constexpr quint32 syncAndLayer = 0xffe60000, layer3 = 0xffe20000;

    const int divisor = rateDivisors[header >> 19 & 3];
    const int rate = rates[header >> 10 & 3];
    const int kilobits = (divisor == 1 ? kilobitsOfVersion1 : kilobitsOfVersion2)[header >> 12 & 15];
    if ((header & syncAndLayer) != layer3 || divisor == 0 || rate == 0 || kilobits == 0)
        return 0;
    const int samples = divisor == 1 ? 1152 : 576;
    measures = {rate / divisor, (header >> 6 & 3) != 3, measures.samples + samples};
    return samples / 8 * kilobits * 1000 / measures.rate + int(header >> 9 & 1);
}

Measures measure(const QByteArray& mp3)
{
    Measures measures;
    for (qsizetype at = 0; at + 4 <= mp3.size();)
        at += std::max(1, measureFrame(qFromBigEndian<quint32>(mp3.constData() + at), measures));
    return measures;
}

} // namespace

QByteArray readSound(TagInput& tag)
{
    if (tag.body.u8() >> 4 != mp3Encoding)
        return {};
    tag.body.skip(6); // how many samples there are, and how many to skip
    return tag.body.rest().toByteArray();
}

void writeSound(Output& file, int id, const QByteArray& mp3)
{
    const Measures measures = measure(mp3);
    const int rateCode = measures.rate >= 32000 ? 3 : measures.rate >= 16000 ? 2 : 1;
    Output body;
    body.u16(id);
    body.u8(mp3Encoding << 4 | rateCode << 2 | sixteenBits | measures.stereo);
    body.u32(measures.samples);
    body.u16(0);
    body.bytes(mp3);
    file.tag(Tag::DefineSound, body);
}

} // namespace swf
