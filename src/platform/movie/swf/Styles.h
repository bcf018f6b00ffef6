// The fills and strokes of shapes. `version` is that of the shape's tag, 1 to 4; we write 4.
#pragma once

#include "platform/movie/swf/Dictionary.h"
#include "platform/movie/swf/Output.h"

#include <functional>

namespace swf {

// Gives the id of a picture that a fill shows.
using PictureIds = std::function<int(const QImage&)>;

QBrush readFill(Input& in, int version, const Dictionary& dictionary);
void writeFill(Output& out, const movie::Path& path, const PictureIds& pictureId);

movie::Stroke readStroke(Input& in, int version, const Dictionary& dictionary);
// Those of a morphing shape, at its start and at its end.
std::array<QBrush, 2> readMorphingFill(Input& in, const Dictionary& dictionary);
std::array<movie::Stroke, 2> readMorphingStroke(Input& in, bool isExtended, const Dictionary& dictionary);
void writeStroke(Output& out, const movie::Stroke& stroke);

} // namespace swf
