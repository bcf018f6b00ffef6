/*
 * Works out a blurred, tinted copy of a raster's silhouette and mixes it into that raster band by
 * band. The constructor clamps what it is given and picks how far to shrink; addTo then queues two
 * steps that share one Plane. The first fills the plane's rows with shrunk alphas, blurred
 * sideways. The second blurs downwards, colors and composes, and reads rows that neighbouring
 * bands wrote, so the first step must be done for the whole raster before it starts.
 */
#include "platform/draw/Halo.h"

#include "platform/draw/Softening.h"

#include <QPainter>

namespace draw {
namespace {

constexpr double widest = 400;
constexpr int mostShrink = 16;
// Each band's top must be a multiple of the shrink factor, so that no two bands write to the same
// row of the plane.
static_assert(Raster::bandRows % mostShrink == 0);

// Two box blurs come close to a bell curve.
void blur(std::vector<uchar>& values, int width, int radius)
{
    std::vector<uchar> between(values.size());
    const int count = int(values.size() / width);
    // The second pass goes back the other way, so the result ends up in `values`. Lines of `width`
    // values are mixed with one another, not the values within a line.
    boxBlur(values.data(), between.data(), count, width, radius);
    boxBlur(between.data(), values.data(), count, width, radius);
}

} // namespace

// The shrunk silhouette, blurred along its rows.
struct Halo::Plane {
    int width, height;
    std::vector<uchar> alphas = std::vector<uchar>(size_t(width) * height);
};

Halo::Halo(QColor color, QSizeF blur, double strength, QPointF offset, int finest, bool inside, Source source)
    : color(color), inside(inside), source(source), strength(qBound(0.0, strength, 255.0)),
      offset(qRound(qBound(-widest, offset.x(), widest)), qRound(qBound(-widest, offset.y(), widest)))
{
    blur = {qBound(0.0, blur.width(), widest), qBound(0.0, blur.height(), widest)};
    // The narrower side decides, so a blur of 60 by 4 isn't shrunk out of existence. With `finest`
    // 16, 60 by 60 goes to a shrink of 4, and the radii become 60 / 4 / 3 = 5.
    while (shrink < mostShrink && std::min(blur.width(), blur.height()) / shrink > finest)
        shrink *= 2;
    radiusX = qRound(blur.width() / shrink / 3);
    radiusY = qRound(blur.height() / shrink / 3);
}

int Halo::reach() const
{
    // Each of the two passes spreads by one radius, and two shrunk pixels are spare for rounding
    // and smooth enlarging. Radius 5, shrink 4 and offset (3, -8) give (10 + 2) * 4 + 8 = 56.
    return (2 * std::max(radiusX, radiusY) + 2) * shrink + std::max(std::abs(offset.x()), std::abs(offset.y()));
}

Hash Halo::hash() const
{
    // `finest` needs no part of its own, as it only acts through the shrink and the radii.
    return Hash(color.rgba(), strength, offset, shrink, radiusX, radiusY, inside, int(source));
}

void Halo::addTo(Work& work, Raster& raster) const
{
    const auto shrunk = [this](int length) { return (length + shrink - 1) / shrink; };
    const auto plane = std::make_shared<Plane>(Plane{shrunk(raster.area.width()), shrunk(raster.area.height())});
    // The steps run later, so they hold a copy of the halo and share ownership of the plane.
    raster.then(work, [*this, plane](QImage& band, int top) { takeSilhouette(band, top, *plane); });
    raster.then(work, [*this, plane](QImage& band, int top) { drawInto(band, top, *plane); });
}

void Halo::takeSilhouette(const QImage& band, int top, Plane& plane) const
{
    const int shift = std::countr_zero(unsigned(shrink));
    const int rows = (band.height() + shrink - 1) / shrink, width = band.width();
    std::vector<uchar> columns(size_t(rows) * plane.width); // column after column, for the blur along the rows
    std::vector<unsigned> sums(plane.width);
    for (int row = 0; row < rows; ++row) {
        for (int y = row * shrink; y < std::min((row + 1) * shrink, band.height()); ++y) {
            const auto* pixels = reinterpret_cast<const QRgb*>(band.constScanLine(y));
            for (int x = 0; x < width; ++x)
                sums[x >> shift] += qAlpha(pixels[x]);
        }
        // Divides by the pixels in a cell: at shrink 4, 16 opaque pixels add up to 4080, and 4080
        // >> 4 is 255. Cells cut off by the edge count the rest as transparent. The exchange
        // clears the sum for the next row.
        for (int x = 0; x < plane.width; ++x)
            columns[size_t(x) * rows + row] = uchar(std::exchange(sums[x], 0) >> 2 * shift);
    }
    blur(columns, rows, radiusX);
    for (int row = 0; row < rows; ++row)
        for (int x = 0; x < plane.width; ++x)
            plane.alphas[size_t(top / shrink + row) * plane.width + x] = columns[size_t(x) * rows + row];
}

void Halo::drawInto(QImage& band, int top, const Plane& plane) const
{
    const int overlap = 2 * radiusY + 2;
    // With top 64, offset 8, shrink 4 and radius 5, this is 56 / 4 - 12 = 2.
    const int first = std::max(0, (top - offset.y()) / shrink - overlap);
    const int end = std::min(plane.height, (top + band.height() - offset.y()) / shrink + overlap + 1);
    if (first >= end && !inside && source == Source::Drawn)
        return;
    std::vector<uchar> alphas;
    if (first < end) {
        alphas.assign(plane.alphas.begin() + qsizetype(first) * plane.width,
                      plane.alphas.begin() + qsizetype(end) * plane.width);
        // Done on a copy, since other bands read the same plane.
        blur(alphas, plane.width, radiusY);
    }

    std::array<QRgb, 256> shades;
    for (int alpha = 0; alpha < 256; ++alpha) {
        // Within the edges the halo is densest where the silhouette is thinnest.
        const int density = inside ? 255 - alpha : alpha;
        const int opacity = qRound(std::min(255.0, density * strength) * color.alphaF());
        shades[alpha] = qPremultiply(qRgba(color.red(), color.green(), color.blue(), opacity));
    }
    QImage halo(plane.width, std::max(0, end - first), QImage::Format_ARGB32_Premultiplied);
    // Rows of 32-bit pixels have no padding, so the image can be filled as one run.
    std::ranges::transform(alphas, reinterpret_cast<QRgb*>(halo.bits()), [&](uchar alpha) { return shades[alpha]; });
    const QRect place(offset + QPoint(0, first * shrink - top), halo.size() * shrink);

    if (!inside && source == Source::Drawn) {
        QPainter painter(&band);
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(place, halo);
        return;
    }
    // The others also change what the halo doesn't reach.
    QImage whole(band.size(), band.format());
    whole.fill(Qt::transparent);
    QPainter ofHalo(&whole);
    ofHalo.setRenderHint(QPainter::SmoothPixmapTransform);
    // Replaces the fill instead of lying over it, which would count the color twice.
    ofHalo.setCompositionMode(QPainter::CompositionMode_Source);
    if (inside)
        ofHalo.fillRect(whole.rect(), QColor::fromRgba(qUnpremultiply(shades[0])));
    ofHalo.drawImage(place, halo);
    ofHalo.end();
    QPainter painter(&band);
    // In this order: over the drawing but within it, the halo alone within it, the halo alone
    // outside it, and the halo in place of everything.
    painter.setCompositionMode(inside && source == Source::Drawn ? QPainter::CompositionMode_SourceAtop
                               : inside                          ? QPainter::CompositionMode_SourceIn
                               : source == Source::CutOut        ? QPainter::CompositionMode_SourceOut
                                                                 : QPainter::CompositionMode_Source);
    painter.drawImage(0, 0, whole);
}

} // namespace draw
