/*
 * Applies colour matrices to premultiplied pixels, and turns colour transforms into such matrices.
 * Transforms can be merged with combined first and then passed through matrixOf, so that recolor
 * goes over the pixels once.
 */
#include "platform/draw/Recolor.h"

namespace draw {
namespace {

QRgb recolored(QRgb premultiplied, const ColorMatrix& matrix)
{
    if (qAlpha(premultiplied) == 0)
        return 0;
    // The factors apply to plain colour values, so the alpha is divided out here and multiplied in
    // again with its new value.
    const QRgb color = qUnpremultiply(premultiplied);
    const auto channel = [&](int row) {
        const float* factors = &matrix.values[row * 5];
        const float value = factors[0] * qRed(color) + factors[1] * qGreen(color) + factors[2] * qBlue(color) +
                            factors[3] * qAlpha(color) + factors[4];
        return int(qBound(0.f, value, 255.f) + 0.5f);
    };
    return qPremultiply(qRgba(channel(0), channel(1), channel(2), channel(3)));
}

} // namespace

ColorTransform combined(const ColorTransform& inner, const ColorTransform& outer)
{
    ColorTransform both;
    for (int channel = 0; channel < 4; ++channel) {
        both.multiplier[channel] = inner.multiplier[channel] * outer.multiplier[channel];
        // The outer multiplier also scales the inner offset. With 0.5 and 10 inside, 2 and 5
        // outside, 100 becomes 60 and then 125; combined, that is multiplier 1 and offset 25.
        both.offset[channel] = inner.offset[channel] * outer.multiplier[channel] + outer.offset[channel];
    }
    return both;
}

ColorMatrix matrixOf(const ColorTransform& color)
{
    ColorMatrix matrix;
    for (int channel = 0; channel < 4; ++channel) {
        matrix.values[channel * 5 + channel] = color.multiplier[channel];
        matrix.values[channel * 5 + 4] = color.offset[channel];
    }
    return matrix;
}

void recolor(const QImage& source, QImage& target, const ColorMatrix& matrix)
{
    // Drawn art is mostly runs of one colour.
    QRgb last = 0, result = 0;
    for (int y = 0, width = source.width(); y < source.height(); ++y) {
        const auto* from = reinterpret_cast<const QRgb*>(source.constScanLine(y));
        auto* to = reinterpret_cast<QRgb*>(target.scanLine(y));
        for (int x = 0; x < width; ++x) {
            // The starting pair of 0 and 0 is a true result, as recolored keeps clear pixels at 0.
            if (from[x] != last)
                result = recolored(last = from[x], matrix);
            to[x] = result;
        }
    }
}

} // namespace draw
