#pragma once

#include "platform/draw/Raster.h"

namespace draw {

// One raster, put down at one place.
struct Stamp {
    const Raster* raster;
    QTransform place; // of the raster's image
    QRect bounds;     // it changes nothing outside
    int opacity;      // up to 255
    bool snapped;     // pixel on pixel
    bool cut;         // the bounds leave some of it out
    bool smooth;
    Hash hash;
};

using Stamps = std::vector<Stamp>; // back to front

// Draws what falls on `tile`, whose first pixel stands at `origin`.
void drawStamps(QImage& tile, QPoint origin, const Stamps& stamps);

} // namespace draw
