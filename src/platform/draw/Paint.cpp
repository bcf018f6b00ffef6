#include "platform/draw/Paint.h"

#include <QPainter>

namespace draw {
namespace {

constexpr double miterReach = 2; // in stroke widths: QPen's limit

// Clears a band and sets a painter up for the source's own coordinates.
void begin(QPainter& painter, QImage& band, int top, const QRect& area, QSizeF scale)
{
    band.fill(Qt::transparent);
    painter.begin(&band);
    painter.setClipRect(QRect(1, 1 - top, area.width() - 2, area.height() - 2) & band.rect());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(-area.left(), -area.top() - top);
    painter.scale(scale.width(), scale.height());
}

void paintPath(QPainter& painter, const movie::Path& path, bool solid)
{
    // Drawing writes into a path's shared data, so each thread needs a real copy.
    QPainterPath outline;
    outline.addPath(path.outline);
    outline.setFillRule(path.outline.fillRule());
    if (path.fill.style() != Qt::NoBrush)
        painter.fillPath(outline, solid ? QBrush(Qt::black) : path.fill);
    if (const auto& stroke = path.stroke)
        painter.strokePath(outline, QPen(solid ? QColor(Qt::black) : stroke->color, stroke->width, Qt::SolidLine,
                                         stroke->cap, stroke->join));
}

// Sampling between four pixels is only good down to half the size; this averages all of them.
QImage shrunk(const QImage& image, QSizeF scale)
{
    const auto side = [](int length, double factor) { return qCeil(length * std::min(1.0, std::abs(factor))); };
    return image.scaled(side(image.width(), scale.width()), side(image.height(), scale.height()), Qt::IgnoreAspectRatio,
                        Qt::SmoothTransformation);
}

} // namespace

QRectF paintedBounds(const movie::Shape& shape, QSizeF scale)
{
    double reach = 0, hairline = 0;
    for (const movie::Path& path : shape.paths) {
        if (!path.stroke)
            continue;
        hairline = 1;
        if (path.stroke->join != Qt::RoundJoin || path.stroke->cap == Qt::SquareCap)
            reach = std::max(reach, path.stroke->width * miterReach);
    }
    const QRectF bounds = shape.bounds.adjusted(-reach, -reach, reach, reach);
    return QTransform::fromScale(scale.width(), scale.height()).mapRect(bounds) + (QMarginsF() + hairline);
}

void paintShape(Work& work, Raster& raster, movie::ShapePtr shape, QSizeF scale, bool solid)
{
    raster.then(work, [=, area = raster.area](QImage& band, int top) {
        QPainter painter;
        begin(painter, band, top, area, scale);
        painter.setRenderHint(QPainter::Antialiasing);
        const QRectF seen = painter.transform().inverted().mapRect(QRectF(band.rect().adjusted(-1, -1, 1, 1)));
        for (const movie::Path& path : shape->paths) {
            const QMarginsF reach = QMarginsF() + (path.stroke ? path.stroke->width * miterReach : 0);
            const QRectF bounds = path.outline.boundingRect() + reach;
            if (bounds.bottom() >= seen.top() && bounds.top() <= seen.bottom() && bounds.right() >= seen.left() &&
                bounds.left() <= seen.right())
                paintPath(painter, path, solid);
        }
    });
}

void paintPicture(Work& work, Raster& raster, movie::PicturePtr picture, QSizeF scale)
{
    const auto source = std::make_shared<QImage>();
    work.add(raster.readyWave++, [=] { *source = shrunk(picture->image, scale); });
    raster.then(work, [=, area = raster.area](QImage& band, int top) {
        QPainter painter;
        begin(painter, band, top, area, scale);
        painter.drawImage(QRectF(picture->image.rect()), *source);
    });
}

} // namespace draw
