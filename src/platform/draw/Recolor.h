// Colour transforms and colour matrices, on pixels.
#pragma once

#include "platform/movie/Look.h"

#include <QImage>

namespace draw {

// `inner` first, then `outer`.
ColorTransform combined(const ColorTransform& inner, const ColorTransform& outer);
ColorMatrix matrixOf(const ColorTransform& color);

// From one image into another of the same size, or the same one. What is wholly transparent stays so.
void recolor(const QImage& source, QImage& target, const ColorMatrix& matrix);

} // namespace draw
