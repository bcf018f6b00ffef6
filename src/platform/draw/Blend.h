// The innermost loops of drawing: they read premultiplied pixels along a line, and lay one row over another.
#pragma once

#include <QRgb>

#include <array>

namespace draw {

// A straight walk through an image, in 65536ths of a pixel, counted from the middle of its first pixel.
struct Walk {
    static constexpr int fractionBits = 16;
    int x, y;
    int stepX, stepY;
};

// `opacity` goes up to 255.
void blendRow(QRgb* target, int count, const QRgb* source, int opacity);

constexpr int mostSamples = 256;
using Samples = std::array<QRgb, mostSamples>;

// Every point of the walk must have a pixel on each of its four sides. What comes out for a point doesn't depend on
// where the walk has begun.
void sampleSmoothly(Samples& samples, int count, const QRgb* pixels, int stride, Walk walk);
void sampleNearest(Samples& samples, int count, const QRgb* pixels, int stride, Walk walk);

} // namespace draw
