// The tags that define shapes. Like all readers of definitions, these begin after the id.
#pragma once

#include "platform/movie/swf/Styles.h"

namespace swf {

movie::ShapePtr readShape(TagInput& tag, int version, Dictionary& dictionary);
std::shared_ptr<Morph> readMorph(TagInput& tag, Dictionary& dictionary);
QPainterPath readGlyph(Input in, Dictionary& dictionary); // its units are taken as twips

void writeShape(Output& file, int id, const movie::Shape& shape, const PictureIds& pictureId);

} // namespace swf
