// Turns definitions into rasters.
#pragma once

#include "platform/draw/Raster.h"
#include "platform/movie/Movie.h"

namespace draw {

// The pixels that a shape touches at a scale; corners and ends of strokes can reach beyond its bounds.
QRectF paintedBounds(const movie::Shape& shape, QSizeF scale);

// `solid`: every fill is opaque, as a mask needs it.
void paintShape(Work& work, Raster& raster, movie::ShapePtr shape, QSizeF scale, bool solid);
void paintPicture(Work& work, Raster& raster, movie::PicturePtr picture, QSizeF scale);

} // namespace draw
