// The tags that define fonts and texts. Text fields are set in the font that the file brings along, or else in the
// typefaces of the device; static texts become shapes.
#pragma once

#include "platform/movie/swf/Dictionary.h"
#include "platform/movie/swf/Output.h"

namespace swf {

Font readFont(TagInput& tag, Budget& budget);
Font fontOf(const movie::TextFormat& format);
void writeFont(Output& file, int id, const Font& font);

movie::TextPtr readTextField(TagInput& tag, Dictionary& dictionary);
void writeTextField(Output& file, int id, const movie::Text& text, int fontId);

movie::ShapePtr readStaticText(TagInput& tag, Dictionary& dictionary);

} // namespace swf
