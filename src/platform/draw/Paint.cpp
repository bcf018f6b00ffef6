/*
 * Queues the work that paints shapes and pictures into rasters. paintedBounds tells how much room
 * a shape needs, and paintShape later paints it with the same rule for stroke widths, so both must
 * be given the same scale and grain. Each band gets its own painter, set up by `begin` so that
 * drawing uses the source's coordinates. Strokes whose width doesn't simply follow the scale are
 * drawn in raster pixels instead.
 */
#include "platform/draw/Paint.h"

#include <QPainter>

namespace draw {
namespace {

constexpr double miterReach = 2; // in stroke widths: QPen's limit

// Clears a band and sets a painter up for the source's own coordinates.
void begin(QPainter& painter, QImage& band, int top, const QRect& area, QSizeF scale, QPointF phase = {})
{
    band.fill(Qt::transparent);
    painter.begin(&band);
    // Leaves the outermost pixel on each side of the raster transparent. Set before the painter is
    // moved and scaled, as the rectangle is in the band's pixels.
    painter.setClipRect(QRect(1, 1 - top, area.width() - 2, area.height() - 2) & band.rect());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // Points are scaled first and shifted afterwards: 10 at scale 2, phase 0.25 and a left edge of
    // 5 lands on 15.25.
    painter.translate(phase.x() - area.left(), phase.y() - area.top() - top);
    painter.scale(scale.width(), scale.height());
}

double factorOf(QSizeF scale)
{
    // The geometric mean, as a pen has one width: 4 by 1 counts as 2.
    return std::sqrt(std::abs(scale.width() * scale.height()));
}

constexpr double thin = 1.5; // pixels

// In pixels of the raster; nothing if it follows the scale.
std::optional<double> ownWidth(const movie::Stroke& stroke, QSizeF scale, Grain grain)
{
    const double scaled = stroke.width * factorOf(scale), thinnest = stroke.thinnest * grain.screen;
    if (!stroke.scales && grain.stage > 0)
        return std::max(stroke.width * grain.stage, thinnest);
    // A width of 1 at scale 0.4 would be 0.4 pixels; with a thinnest of 1 it becomes 1. Thin
    // strokes meant for whole pixels get a width here too, even if it is unchanged, because only
    // then does paintStroke align them.
    if (scaled < thinnest || (thinnest > 0 && grain.onPixels && scaled < thin))
        return std::max(scaled, thinnest);
    return {};
}

// Lays the level and the upright lines of an outline along the middle of pixels, where a thin stroke is crisp.
QPainterPath onPixels(QPainterPath outline)
{
    const auto middle = [](double place) { return std::floor(place) + 0.5; };
    const int count = outline.elementCount();
    // Moved points are kept apart, so that the tests below still see the original outline.
    std::vector<QPointF> places;
    for (int index = 0; index < count; ++index)
        places.push_back(outline.elementAt(index));
    for (int index = 1, first = 0; index < count; ++index) {
        const QPointF from = outline.elementAt(index - 1), to = outline.elementAt(index);
        if (outline.elementAt(index).isMoveTo())
            first = index;
        // Curves aren't aligned themselves, but an end that they share with a straight line moves
        // along.
        if (!outline.elementAt(index).isLineTo())
            continue;
        // Where an outline closes, its first point is its last one too.
        const bool closes = to == QPointF(outline.elementAt(first));
        // Where nothing closes, the third entry just repeats the second.
        for (QPointF* place : {&places[index - 1], &places[index], &places[closes ? first : index]}) {
            if (std::abs(from.y() - to.y()) < 0.01)
                place->setY(middle(from.y()));
            if (std::abs(from.x() - to.x()) < 0.01)
                place->setX(middle(from.x()));
        }
        if (closes)
            places[index] = places[first];
    }
    for (int index = 0; index < count; ++index)
        outline.setElementPositionAt(index, places[index].x(), places[index].y());
    return outline;
}

void paintStroke(QPainter& painter, const QPainterPath& outline, const movie::Stroke& stroke, QSizeF scale, Grain grain,
                 bool solid)
{
    const bool hasFill = stroke.fill.style() != Qt::NoBrush;
    // Within a mask only the cover counts, so any opaque ink will do.
    QBrush ink = solid ? QBrush(Qt::black) : hasFill ? stroke.fill : QBrush(stroke.color);
    const std::optional<double> width = ownWidth(stroke, scale, grain);
    // The painter's transform scales this pen along with the outline.
    if (!width)
        return painter.strokePath(outline, QPen(ink, stroke.width, Qt::SolidLine, stroke.cap, stroke.join));
    const QTransform toRaster = painter.transform();
    // The outline is about to be mapped to pixels, and the fill has to go with it to stay in
    // place.
    if (hasFill)
        ink.setTransform(ink.transform() * toRaster);
    painter.resetTransform();
    const QPainterPath inRaster = toRaster.map(outline);
    painter.strokePath(grain.onPixels && *width < thin ? onPixels(inRaster) : inRaster,
                       QPen(ink, *width, Qt::SolidLine, stroke.cap, stroke.join));
    // The paths that follow are still in the source's coordinates.
    painter.setTransform(toRaster);
}

void paintPath(QPainter& painter, const movie::Path& path, QSizeF scale, Grain grain, bool solid)
{
    // Drawing writes into a path's shared data, so each thread needs a real copy.
    QPainterPath outline;
    outline.addPath(path.outline);
    // addPath brings only the elements, not the rule.
    outline.setFillRule(path.outline.fillRule());
    if (path.fill.style() != Qt::NoBrush)
        painter.fillPath(outline, solid ? QBrush(Qt::black) : path.fill);
    if (const auto& stroke = path.stroke)
        paintStroke(painter, outline, *stroke, scale, grain, solid);
}

// Sampling between four pixels is only good down to half the size; this averages all of them.
QImage shrunk(const QImage& image, QSizeF scale)
{
    // Never enlarges, ignores mirroring and rounds up: 101 at -0.25 gives 26.
    const auto side = [](int length, double factor) { return qCeil(length * std::min(1.0, std::abs(factor))); };
    return image.scaled(side(image.width(), scale.width()), side(image.height(), scale.height()), Qt::IgnoreAspectRatio,
                        Qt::SmoothTransformation);
}

} // namespace

QRectF paintedBounds(const movie::Shape& shape, QSizeF scale, Grain grain)
{
    // `reach` is in the shape's units and grows with the scale; `hairline` is in pixels and is
    // added after scaling. A mitered stroke of 4 at scale 2 thus gets 16 pixels, and at least 1
    // more.
    double reach = 0, hairline = 0;
    for (const movie::Path& path : shape.paths) {
        if (!path.stroke)
            continue;
        hairline = std::max({hairline, 1.0, ownWidth(*path.stroke, scale, grain).value_or(0) * miterReach});
        if (path.stroke->join != Qt::RoundJoin || path.stroke->cap == Qt::SquareCap)
            reach = std::max(reach, path.stroke->width * miterReach);
    }
    const QRectF bounds = shape.bounds.adjusted(-reach, -reach, reach, reach);
    return QTransform::fromScale(scale.width(), scale.height()).mapRect(bounds).translated(grain.phase) +
           (QMarginsF() + hairline);
}

void paintShape(Work& work, Raster& raster, movie::ShapePtr shape, QSizeF scale, Grain grain, bool solid)
{
    raster.then(work, [=, area = raster.area](QImage& band, int top) {
        QPainter painter;
        begin(painter, band, top, area, scale, grain.phase);
        painter.setRenderHint(QPainter::Antialiasing);
        // The band in the shape's coordinates, a pixel wider for the soft edges.
        const QRectF seen = painter.transform().inverted().mapRect(QRectF(band.rect().adjusted(-1, -1, 1, 1)));
        for (const movie::Path& path : shape->paths) {
            double width = 0;
            if (path.stroke) {
                const double own = ownWidth(*path.stroke, scale, grain).value_or(0);
                // Back from pixels to units by the smaller scale, so that the estimate errs on the
                // large side: 1 pixel at 0.5 by 2 counts as 2 units.
                width = std::max(path.stroke->width, own / std::min(std::abs(scale.width()), std::abs(scale.height())));
            }
            const QMarginsF reach = QMarginsF() + width * miterReach;
            const QRectF bounds = path.outline.boundingRect() + reach;
            // Paths that can't touch this band are skipped.
            if (bounds.bottom() >= seen.top() && bounds.top() <= seen.bottom() && bounds.right() >= seen.left() &&
                bounds.left() <= seen.right())
                paintPath(painter, path, scale, grain, solid);
        }
    });
}

void paintPicture(Work& work, Raster& raster, movie::PicturePtr picture, QSizeF scale)
{
    const auto source = std::make_shared<QImage>();
    // Shrinks the picture once for all bands. The increment puts their steps into a later wave, so
    // they find `source` filled.
    work.add(raster.readyWave++, [=] { *source = shrunk(picture->image, scale); });
    raster.then(work, [=, area = raster.area](QImage& band, int top) {
        QPainter painter;
        begin(painter, band, top, area, scale);
        // Drawn over the full picture's rectangle, so the shrunk copy takes up the same place.
        painter.drawImage(QRectF(picture->image.rect()), *source);
    });
}

} // namespace draw
