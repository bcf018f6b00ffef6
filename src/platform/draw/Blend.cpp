#include "platform/draw/Blend.h"

#include <algorithm>
#include <bit>
#include <cstring>

// A loop is compiled with all that it calls. On a PC it is compiled twice, and the processor gets the widest
// instructions that it knows.
#define PART_OF_LOOP [[gnu::always_inline]] inline
#if defined(Q_PROCESSOR_X86_64) && defined(__GLIBC__)
#define LOOP [[gnu::target_clones("avx2", "default")]]
#else
#define LOOP
#endif

namespace draw {
namespace {

// Eight pixels at a time, in the compiler's own vectors.
constexpr int lanes = 8;
using Pixels = quint32 __attribute__((vector_size(32)));
using Channels = quint16 __attribute__((vector_size(32))); // two of each pixel, with room to multiply
using Pairs = quint64 __attribute__((vector_size(32)));    // of pixels that lie side by side
static_assert(std::endian::native == std::endian::little);

template <class T>
PART_OF_LOOP T load(const QRgb* from)
{
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

PART_OF_LOOP bool isZero(Pixels pixels)
{
    const auto pairs = Pairs(pixels);
    return (pairs[0] | pairs[1] | pairs[2] | pairs[3]) == 0;
}

// The same factor for both channels of a pixel.
PART_OF_LOOP Channels doubled(Pixels factors)
{
    return Channels(factors | factors << 16);
}

// By factors of up to 255, rounded to the nearest.
PART_OF_LOOP Pixels faded(Pixels pixels, Channels factors)
{
    const Channels low = (Channels(pixels) & 0xff) * factors + 128, high = (Channels(pixels) >> 8) * factors + 128;
    return Pixels((low + (low >> 8)) >> 8 | ((high + (high >> 8)) & 0xff00));
}

// `share` 256ths of the way.
PART_OF_LOOP Channels between(Channels from, Channels to, Channels share)
{
    return ((from << 8) + (to - from) * share + 128) >> 8;
}

PART_OF_LOOP void blendLanes(QRgb* target, Pixels above, int opacity)
{
    if (opacity < 255)
        above = faded(above, Channels{} + quint16(opacity));
    const Pixels result = above + faded(load<Pixels>(target), doubled(~above >> 24));
    std::memcpy(target, &result, sizeof result);
}

// The pixels around eight points.
struct Corners {
    Pixels left, right;
};

PART_OF_LOOP Corners cornersAt(const QRgb* pixels, const quint32* offsets)
{
    const Pairs even{load<quint64>(pixels + offsets[0]), load<quint64>(pixels + offsets[2]),
                     load<quint64>(pixels + offsets[4]), load<quint64>(pixels + offsets[6])};
    const Pairs odd{load<quint64>(pixels + offsets[1]), load<quint64>(pixels + offsets[3]),
                    load<quint64>(pixels + offsets[5]), load<quint64>(pixels + offsets[7])};
    constexpr quint64 first = 0xffff'ffff;
    return {Pixels((even & first) | odd << 32), Pixels(even >> 32 | (odd & ~first))};
}

PART_OF_LOOP Pixels mixed(Corners top, Corners bottom, Channels across, Channels down)
{
    const auto a = Channels(top.left), b = Channels(top.right), c = Channels(bottom.left), d = Channels(bottom.right);
    const Channels low = between(between(a & 0xff, b & 0xff, across), between(c & 0xff, d & 0xff, across), down);
    const Channels high = between(between(a >> 8, b >> 8, across), between(c >> 8, d >> 8, across), down);
    return Pixels(low | high << 8);
}

PART_OF_LOOP Pixels stepsOf(int start, int step)
{
    return Pixels{0, 1, 2, 3, 4, 5, 6, 7} * quint32(step) + quint32(start);
}

} // namespace

LOOP void blendRow(QRgb* target, int count, const QRgb* source, int opacity)
{
    int at = 0;
    for (; at + lanes <= count; at += lanes)
        if (const auto above = load<Pixels>(source + at); !isZero(above))
            blendLanes(target + at, above, opacity);
    if (at == count)
        return;
    QRgb above[lanes]{}, below[lanes]{};
    std::copy(source + at, source + count, above);
    std::copy(target + at, target + count, below);
    blendLanes(below, load<Pixels>(above), opacity);
    std::copy_n(below, count - at, target + at);
}

// In two passes, so that no reading waits for the arithmetic that says where.
LOOP void sampleSmoothly(Samples& samples, int count, const QRgb* pixels, int stride, Walk walk)
{
    Pixels x = stepsOf(walk.x, walk.stepX), y = stepsOf(walk.y, walk.stepY);
    const quint32 strideX = lanes * quint32(walk.stepX), strideY = lanes * quint32(walk.stepY);
    quint32 offsets[mostSamples + lanes];
    for (int at = 0; at < count; at += lanes, x += strideX, y += strideY) {
        const Pixels some = (y >> Walk::fractionBits) * quint32(stride) + (x >> Walk::fractionBits);
        std::memcpy(offsets + at, &some, sizeof some);
    }
    std::fill_n(offsets + count, lanes, 0); // the walk would leave the image there

    x = stepsOf(walk.x, walk.stepX), y = stepsOf(walk.y, walk.stepY);
    for (int at = 0; at < count; at += lanes, x += strideX, y += strideY) {
        const Corners top = cornersAt(pixels, offsets + at), bottom = cornersAt(pixels + stride, offsets + at);
        const bool isFlat = isZero((top.left ^ top.right) | (top.left ^ bottom.left) | (top.left ^ bottom.right));
        const Pixels some = isFlat ? top.left : mixed(top, bottom, doubled(x >> 8 & 0xff), doubled(y >> 8 & 0xff));
        std::memcpy(&samples[at], &some, sizeof some);
    }
}

void sampleNearest(Samples& samples, int count, const QRgb* pixels, int stride, Walk walk)
{
    const auto nearest = [](int place) { return (place + (1 << (Walk::fractionBits - 1))) >> Walk::fractionBits; };
    for (int at = 0; at < count; ++at)
        samples[at] = pixels[nearest(walk.y + at * walk.stepY) * stride + nearest(walk.x + at * walk.stepX)];
}

} // namespace draw
