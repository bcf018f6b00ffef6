#pragma once

#include "platform/draw/Raster.h"
#include "platform/movie/Look.h"

namespace draw {

// One raster, put down at one place. It can be drawn in any parts, and comes out the same.
struct Stamp {
    // Of a strip that it reaches into. The raster must be ready.
    Cover coverOf(const QRect& strip) const;
    // `target`'s first pixel stands at `origin`; `part` is counted like the bounds, and lies on the target.
    void draw(QImage& target, QPoint origin, const QRect& part) const;

    const Raster* raster;
    QTransform place; // of the raster's image
    QRect bounds;     // it changes nothing outside
    int opacity;      // up to 255
    bool snapped;     // pixel on pixel
    bool smooth;
    Blend blend;
    Hash hash;
};

using Stamps = std::vector<Stamp>; // back to front

// Clears `target`, whose first pixel stands at `origin`, and draws what falls on it.
void compose(QImage& target, QPoint origin, const Stamps& stamps);

} // namespace draw
