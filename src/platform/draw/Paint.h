// Turns definitions into rasters.
#pragma once

#include "platform/draw/Raster.h"
#include "platform/movie/Movie.h"

namespace draw {

// How a raster will lie on the screen, for what depends on that.
struct Grain {
    double screen = 1;     // so many of its pixels make one of the screen
    double stage = 1;      // and one of the stage; 0 if it is stretched unevenly
    bool onPixels = false; // its pixels are those of the screen
    QPointF phase;         // between them
};

// The pixels that a shape touches at a scale; corners and ends of strokes can reach beyond its bounds.
QRectF paintedBounds(const movie::Shape& shape, QSizeF scale, Grain grain);

// `solid`: every fill is opaque, as a mask needs it.
void paintShape(Work& work, Raster& raster, movie::ShapePtr shape, QSizeF scale, Grain grain, bool solid);
void paintPicture(Work& work, Raster& raster, movie::PicturePtr picture, QSizeF scale);

} // namespace draw
