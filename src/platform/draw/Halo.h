#pragma once

#include "platform/draw/Raster.h"
#include "platform/movie/Look.h"

namespace draw {

// A glow or a drop shadow, in pixels: the blurred silhouette of a raster, behind it or within its edges.
class Halo {
public:
    // `finest`: a wider blur than this many pixels is worked out at half the size, or less.
    Halo(QColor color, QSizeF blur, double strength, QPointF offset, int finest, bool inside = false,
         Source source = Source::Drawn);

    int reach() const; // beyond the silhouette
    Hash hash() const;
    void addTo(Work& work, Raster& raster) const;

private:
    struct Plane;

    void takeSilhouette(const QImage& band, int top, Plane& plane) const;
    void drawInto(QImage& band, int top, const Plane& plane) const;

    QColor color;
    bool inside;
    Source source;
    double strength;
    QPoint offset;
    int shrink = 1;
    int radiusX, radiusY; // of each of two box blurs, in shrunk pixels
};

} // namespace draw
