/*
 * Turns rectangles, matrices, colours and colour transforms into packed fields and back. Each
 * reader has a writer that keeps the same order of fields, so the two must change together. Apart
 * from plain colours, these records begin at a byte boundary and state the width of their fields
 * before the fields themselves. Lengths are stored in twips, matrix factors in 65536ths and colour
 * multipliers in 256ths.
 */
#include "platform/movie/swf/Records.h"

namespace swf {
namespace {

constexpr double fixedOne = 65536;
constexpr float colorOne = 256;

// Signed fields of one width, which stands before them.
template <size_t count>
std::array<double, count> readFields(Input& in, double unit)
{
    const int width = int(in.bits(5));
    std::array<double, count> values;
    for (double& value : values)
        value = in.signedBits(width) / unit;
    return values;
}

void writeFields(Output& out, std::initializer_list<int> values)
{
    // One width serves all the values, so the one that needs the most bits decides it.
    const int width = bitsFor(values);
    out.bits(width, 5);
    for (const int value : values)
        out.bits(value, width);
}

int toFixed(double factor)
{
    // This needs 31 bits with its sign, the most that the five-bit width can state. Factors are
    // thereby held just below 16384.
    constexpr int largest = (1 << 30) - 1;
    return rounded(factor * fixedOne, -largest, largest);
}

} // namespace

QRectF readRect(Input& in)
{
    in.align();
    // The file gives both horizontal edges before the vertical ones, unlike the corners that
    // QRectF takes. normalized() swaps edges that come in the wrong order.
    const auto [left, right, top, bottom] = readFields<4>(in, twipsPerPixel);
    return QRectF(QPointF(left, top), QPointF(right, bottom)).normalized();
}

void writeRect(Output& out, const QRectF& rect)
{
    out.align();
    writeFields(out, {toTwips(rect.left()), toTwips(rect.right()), toTwips(rect.top()), toTwips(rect.bottom())});
}

QTransform readMatrix(Input& in)
{
    in.align();
    // An absent pair means no change: a scale of 1 and, below, a skew of 0. The shift has no flag
    // and is always there.
    const auto scale = in.flag() ? readFields<2>(in, fixedOne) : std::array{1.0, 1.0};
    const auto skew = in.flag() ? readFields<2>(in, fixedOne) : std::array{0.0, 0.0};
    const auto shift = readFields<2>(in, twipsPerPixel);
    return {scale[0], skew[0], skew[1], scale[1], shift[0], shift[1]};
}

void writeMatrix(Output& out, const QTransform& matrix)
{
    out.align();
    const bool scales = matrix.m11() != 1 || matrix.m22() != 1;
    out.flag(scales);
    if (scales)
        writeFields(out, {toFixed(matrix.m11()), toFixed(matrix.m22())});
    const bool skews = matrix.m12() != 0 || matrix.m21() != 0;
    out.flag(skews);
    if (skews)
        writeFields(out, {toFixed(matrix.m12()), toFixed(matrix.m21())});
    writeFields(out, {toTwips(matrix.dx()), toTwips(matrix.dy())});
}

QColor readColor(Input& in, Alpha alpha)
{
    const int red = in.u8(), green = in.u8(), blue = in.u8();
    return {red, green, blue, alpha == Alpha::With ? in.u8() : 255};
}

void writeColor(Output& out, const QColor& color)
{
    for (const int channel : {color.red(), color.green(), color.blue(), color.alpha()})
        out.u8(channel);
}

ColorTransform readColorTransform(Input& in, Alpha alpha)
{
    in.align();
    const bool adds = in.flag(), multiplies = in.flag();
    const int width = int(in.bits(4));
    const int channels = alpha == Alpha::With ? 4 : 3;
    ColorTransform color;
    for (int channel = 0; multiplies && channel < channels; ++channel)
        color.multiplier[channel] = float(in.signedBits(width)) / colorOne;
    for (int channel = 0; adds && channel < channels; ++channel)
        color.offset[channel] = float(in.signedBits(width));
    return color;
}

void writeColorTransform(Output& out, const ColorTransform& color)
{
    // This needs 15 bits with its sign, the most that the four-bit width can state. Multipliers
    // thus end just below 64.
    constexpr int largest = (1 << 14) - 1;
    const bool multiplies = color.multiplier != ColorTransform().multiplier;
    const bool adds = color.offset != ColorTransform().offset;
    std::vector<int> terms;
    // The multipliers come before the offsets, although the flags stand the other way round.
    // readColorTransform expects the same.
    for (int channel = 0; multiplies && channel < 4; ++channel)
        terms.push_back(rounded(color.multiplier[channel] * colorOne, -largest, largest));
    for (int channel = 0; adds && channel < 4; ++channel)
        terms.push_back(rounded(color.offset[channel], -largest, largest));
    int width = 1;
    for (const int term : terms)
        width = std::max(width, bitsFor({term}));

    out.align();
    out.flag(adds);
    out.flag(multiplies);
    out.bits(width, 4);
    for (const int term : terms)
        out.bits(term, width);
}

} // namespace swf
