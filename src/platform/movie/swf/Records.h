// The small records of which tags are made: rectangles, matrices, colours, filters.
#pragma once

#include "platform/movie/Look.h"
#include "platform/movie/swf/Input.h"
#include "platform/movie/swf/Output.h"

#include <QTransform>

namespace swf {

enum class Alpha { Without, With };

QRectF readRect(Input& in);
void writeRect(Output& out, const QRectF& rect);

QTransform readMatrix(Input& in);
void writeMatrix(Output& out, const QTransform& matrix);

QColor readColor(Input& in, Alpha alpha = Alpha::With);
void writeColor(Output& out, const QColor& color);

ColorTransform readColorTransform(Input& in, Alpha alpha = Alpha::With);
void writeColorTransform(Output& out, const ColorTransform& color);

// Filters that we can't draw (bevels, convolutions, glows of several colours) are left out.
Filters readFilters(Input& in);
void writeFilters(Output& out, const Filters& filters);

} // namespace swf
