/*
 * Blurs a raster with two box blurs in each direction. The constructor turns the blur's widths
 * into box radii, and addTo queues two steps on the raster: one along the rows into a shared
 * plane, one along the columns back into the image. Both rest on boxBlur, which sees either pixels
 * or whole rows as its lines.
 */
#include "platform/draw/Softening.h"

#include <cstring>
#include <numbers>

namespace draw {
namespace {

constexpr double widestBlur = 400;
constexpr int channels = 4;

// Two boxes of this radius spread as far as a single one of the blur's width.
int radiusOf(double blur)
{
    // A blur of 10 gives 7.07, less 1 and halved 3.04, so radius 3. Below about 2.8 the radius is
    // 0 and nothing is blurred.
    return std::max(0, qRound((qBound(0.0, blur, widestBlur) / std::numbers::sqrt2 - 1) / 2));
}

// Two box blurs come close to a bell curve.
void blurTwice(uchar* values, uchar* between, int count, int width, int radius)
{
    if (radius == 0)
        return;
    boxBlur(values, between, count, width, radius);
    boxBlur(between, values, count, width, radius);
}

} // namespace

void boxBlur(const uchar* from, uchar* to, int count, int width, int radius)
{
    // The share is a fraction of 65536, which saves a division for each value. The divisor stays
    // the full box even at the ends, so the missing lines count as zero.
    const unsigned share = (1u << 16) / (2 * radius + 1);
    std::vector<unsigned> storage(width);
    unsigned* sums = storage.data();
    // Starting at -radius fills the sums before the first line is written. Lines are subtracted
    // again as they leave, so `from` must still hold its old values and can't be the same memory
    // as `to`.
    for (int line = -radius; line < count; ++line) {
        if (const int entering = line + radius; entering < count)
            for (int at = 0; at < width; ++at)
                sums[at] += from[qsizetype(entering) * width + at];
        if (line < 0)
            continue;
        for (int at = 0; at < width; ++at)
            to[qsizetype(line) * width + at] = uchar((sums[at] * share + (1u << 15)) >> 16);
        if (const int leaving = line - radius; leaving >= 0)
            for (int at = 0; at < width; ++at)
                sums[at] -= from[qsizetype(leaving) * width + at];
    }
}

Softening::Softening(QSizeF blur) : radiusX(radiusOf(blur.width())), radiusY(radiusOf(blur.height())) {}

int Softening::reach() const
{
    // Each of the two passes spreads by one radius; two pixels are added as a margin.
    return 2 * std::max(radiusX, radiusY) + 2;
}

// First along the rows, band by band; then along the columns, for which a band needs the rows around it.
void Softening::addTo(Work& work, Raster& raster) const
{
    const auto plane =
        std::make_shared<std::vector<uchar>>(size_t(raster.area.height()) * raster.area.width() * channels);
    const int rowLength = raster.area.width() * channels, height = raster.area.height();
    raster.then(work, [plane, rowLength, radius = radiusX](QImage& band, int top) {
        std::vector<uchar> between(rowLength);
        for (int y = 0; y < band.height(); ++y) {
            uchar* row = plane->data() + size_t(top + y) * rowLength;
            std::memcpy(row, band.constScanLine(y), rowLength);
            blurTwice(row, between.data(), band.width(), channels, radius);
        }
    });
    raster.then(work, [plane, rowLength, height, radius = radiusY](QImage& band, int top) {
        // Each pass spoils one more radius of rows at a cut edge, so two radii extra keep the band
        // itself exact. With radius 3, a band at row 64 starts reading at 58.
        const int first = std::max(0, top - 2 * radius), end = std::min(height, top + band.height() + 2 * radius);
        std::vector<uchar> rows(plane->begin() + qsizetype(first) * rowLength,
                                plane->begin() + qsizetype(end) * rowLength);
        std::vector<uchar> between(rows.size());
        blurTwice(rows.data(), between.data(), end - first, rowLength, radius);
        for (int y = 0; y < band.height(); ++y)
            std::memcpy(band.scanLine(y), rows.data() + size_t(top + y - first) * rowLength, rowLength);
    });
}

} // namespace draw
