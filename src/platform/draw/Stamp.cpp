/*
 * Draws rasters onto a target, row by row, and tells which pixels they touch or hide. Snapped
 * stamps are only shifted, so their rows are blended or copied directly. Other stamps are sampled:
 * axesOf turns the inverse transform into two fixed-point coordinates, and Axis works out which
 * columns can be read without leaving the raster. Both ways rely on the row covers in the raster,
 * so its survey must have run before a stamp is drawn or asked for its cover.
 */
#include "platform/draw/Stamp.h"

#include "platform/draw/Blend.h"
#include "platform/draw/Mix.h"

#include <cmath>

namespace draw {
namespace {

constexpr qint64 onePixel = 1 << Walk::fractionBits;

// One of the two coordinates in a raster, for each pixel of the target. It is counted in whole numbers from the corner
// of the stamp's bounds, so that a pixel has the same one wherever drawing begins.
class Axis {
public:
    // Taking off half a pixel puts whole numbers at the centres of raster pixels, so the whole
    // part names the first of two neighbours and the fraction is the way to the second.
    Axis(double atCorner, double perColumn, double perRow, QPoint corner)
        : atCorner(fixed(atCorner - 0.5)), perColumn(fixed(perColumn)), perRow(fixed(perRow)), corner(corner)
    {
    }

    qint64 at(int x, int y) const { return atCorner + (x - corner.x()) * perColumn + (y - corner.y()) * perRow; }
    int step() const { return int(std::clamp(perColumn, -longestStep, longestStep)); }

    // Those of the columns that fall between two of the raster's `pixels`, in the row `y`.
    Span within(Span pixels, Span columns, int y) const
    {
        // A position needs its own pixel and the next one, so with 4 pixels it must be at least 0
        // and less than 3.
        const qint64 last = (pixels.length() - 1) * onePixel - 1,
                     first = at(columns.begin, y) - pixels.begin * onePixel;
        if (perColumn == 0 || last < 0 || columns.isEmpty())
            return first >= 0 && first <= last ? columns : Span();
        // For a falling coordinate the distance is measured from the other end, so that the steps
        // below can count upwards in both cases.
        const qint64 pace = std::abs(perColumn), inside = perColumn > 0 ? first : last - first;
        // Counts the steps before the first one inside, rounded up. With pace 3, inside -4 and
        // last 10, the positions are -4, -1, 2, 5, 8, 11: skipped is 2 and taken is 5, one past
        // the last that fits.
        const qint64 skipped = inside >= 0 ? 0 : (pace - 1 - inside) / pace;
        const qint64 taken = inside > last ? 0 : (last - inside) / pace + 1;
        const auto column = [&](qint64 steps) {
            // The limit comes before the conversion, as a slow pace can give more steps than an
            // int holds. If a fast pace leaps over the raster, the span comes out empty.
            return columns.begin + int(std::min<qint64>(steps, columns.length()));
        };
        return {column(skipped), column(taken)};
    }

    // Those of the raster's `length` pixels that are read for a part of the target.
    Span readFor(const QRect& part, int length) const
    {
        // The coordinate is linear in x and y, so its extremes over a rectangle lie at the
        // corners.
        const auto [least, most] = std::minmax({at(part.left(), part.top()), at(part.right(), part.top()),
                                                at(part.left(), part.bottom()), at(part.right(), part.bottom())});
        const auto held = [=](qint64 pixel) { return int(std::clamp<qint64>(pixel, 0, length)); };
        // The end is exclusive and includes the neighbour: a most of 5.3 reads pixels 5 and 6, so
        // it ends at 7.
        return {held(least >> Walk::fractionBits), held((most >> Walk::fractionBits) + 2)};
    }

private:
    static constexpr qint64 longestStep = std::numeric_limits<int>::max(); // such a one leaves any raster
    static qint64 fixed(double pixels) { return qRound64(qBound(-1e8, pixels, 1e8) * onePixel); }

    const qint64 atCorner, perColumn, perRow;
    const QPoint corner;
};

std::pair<Axis, Axis> axesOf(const Stamp& stamp)
{
    const QTransform back = QTransform(stamp.place).inverted(); // a copy, as asking may write to it
    const QPoint corner = stamp.bounds.topLeft();
    // The coordinate is taken at the centre of the corner pixel, and Axis counts its columns and
    // rows from there.
    const QPointF inRaster = back.map(corner + QPointF(0.5, 0.5));
    return {{inRaster.x(), back.m11(), back.m21(), corner}, {inRaster.y(), back.m12(), back.m22(), corner}};
}

QPoint cornerOf(const Stamp& snapped)
{
    return {int(snapped.place.dx()), int(snapped.place.dy())};
}

// The pixels of an image, counted from somewhere else.
struct Rows {
    // constBits doesn't detach, so the pointer leads into the image's own memory even where that
    // is shared. The origin is the place of the first pixel in the coordinates that are passed to
    // `at`.
    Rows(const QImage& image, QPoint origin)
        : first(reinterpret_cast<QRgb*>(const_cast<uchar*>(image.constBits()))), stride(int(image.bytesPerLine() / 4)),
          origin(origin)
    {
    }

    QRgb* at(int x, int y) const { return first + qsizetype(y - origin.y()) * stride + (x - origin.x()); }

    QRgb* const first;
    const int stride;
    const QPoint origin;
};

void putRow(const Stamp& stamp, QRgb* target, int count, const QRgb* source)
{
    if (stamp.blend == Blend::Normal)
        blendRow(target, count, source, stamp.opacity);
    else
        mixRow(stamp.blend, target, count, source, stamp.opacity);
}

void drawSnapped(const Stamp& stamp, const Rows& target, const QRect& part)
{
    const QPoint corner = cornerOf(stamp);
    const Rows source(stamp.raster->image, corner);
    for (int y = part.top(); y <= part.bottom(); ++y) {
        const auto blend = [&](Span span) {
            if (!span.isEmpty())
                putRow(stamp, target.at(span.begin, y), span.length(), source.at(span.begin, y));
        };
        // Covers count from the raster's own corner, so they are shifted onto the target before
        // they are cut to the part.
        const Cover& cover = stamp.raster->rows[y - corner.y()];
        const Span ink = (cover.ink + corner.x()) & Span::across(part), solid = (cover.solid + corner.x()) & ink;
        if (stamp.opacity < 255 || solid.isEmpty() || stamp.blend != Blend::Normal) {
            blend(ink);
        } else {
            // With ink 2 to 10 and solid 4 to 8, only 2 to 4 and 8 to 10 are blended. The middle
            // is copied, which gives the same result only at full opacity in normal mode.
            blend({ink.begin, solid.begin});
            std::copy_n(source.at(solid.begin, y), solid.length(), target.at(solid.begin, y));
            blend({solid.end, ink.end});
        }
    }
}

// Nothing is read beyond the raster's first and last pixels, which are transparent anyway.
void drawTransformed(const Stamp& stamp, const Rows& target, const QRect& part)
{
    const Raster& raster = *stamp.raster;
    const auto [across, down] = axesOf(stamp);
    const Span rows = down.readFor(part, raster.area.height()), ink = raster.coverOf(rows).ink;
    // One pixel more on each side lets a smooth edge fade out, since a sample between ink and its
    // clear neighbour still has colour.
    const Span columns = Span{ink.begin - 1, ink.end + 1} & Span{0, raster.area.width()};
    const Rows source(raster.image, {});
    const auto sample = stamp.smooth ? sampleSmoothly : sampleNearest;
    Samples samples;
    for (int y = part.top(); y <= part.bottom(); ++y) {
        // The columns are narrowed by one axis and then by the other, so both coordinates of what
        // remains lie inside the raster, and they fit the int of a Walk.
        const Span span = down.within(rows, across.within(columns, Span::across(part), y), y);
        for (int x = span.begin; x < span.end; x += mostSamples) {
            const int count = std::min(mostSamples, span.end - x);
            // Each batch starts from the exact 64-bit coordinate, so nothing adds up from one
            // batch to the next.
            const Walk walk{int(across.at(x, y)), int(down.at(x, y)), across.step(), down.step()};
            sample(samples, count, source.at(0, 0), source.stride, walk);
            putRow(stamp, target.at(x, y), count, samples.data());
        }
    }
}

Cover snappedCover(const Stamp& stamp, const QRect& part)
{
    const QPoint corner = cornerOf(stamp);
    // The strip's rows are shifted back into the raster to find their covers, and the answer is
    // shifted forward again.
    const Cover cover = stamp.raster->coverOf(Span{part.top(), part.bottom() + 1} + -corner.y());
    return {cover.ink + corner.x(), cover.solid + corner.x()};
}

// What is solid in the first row and in the last is so between them.
Cover transformedCover(const Stamp& stamp, const QRect& part)
{
    const auto [across, down] = axesOf(stamp);
    const Span rows = down.readFor(part, stamp.raster->area.height());
    const Cover cover = stamp.raster->coverOf(rows);
    Span solid = Span::across(part);
    // Each turn narrows the span left by the one before, so what remains is solid in both rows.
    for (const int y : {part.top(), part.bottom()})
        solid = down.within(rows, across.within(cover.solid, solid, y), y);
    // The ink is only a rough answer, the whole width of the part, unless the rows that are read
    // hold none.
    return {cover.ink.isEmpty() ? Span() : Span::across(part), solid};
}

} // namespace

Cover Stamp::coverOf(const QRect& strip) const
{
    const QRect part = strip & bounds;
    const Cover cover = (snapped ? snappedCover : transformedCover)(*this, part);
    // A stamp that reaches only part of the strip's height leaves some rows open, so it may not
    // claim to hide any columns.
    const bool canHide = opacity == 255 && blend == Blend::Normal && part.height() == strip.height();
    return {cover.ink & Span::across(part), canHide ? cover.solid & Span::across(part) : Span()};
}

void Stamp::draw(QImage& target, QPoint origin, const QRect& part) const
{
    if (const QRect drawn = part & bounds; !drawn.isEmpty())
        (snapped ? drawSnapped : drawTransformed)(*this, Rows(target, origin), drawn);
}

void compose(QImage& target, QPoint origin, const Stamps& stamps)
{
    target.fill(Qt::transparent);
    // Later stamps are drawn over earlier ones, so the order of the list decides what lies on top.
    for (const Stamp& stamp : stamps)
        stamp.draw(target, origin, {origin, target.size()});
}

} // namespace draw
