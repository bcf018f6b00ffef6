// The typefaces that movies bring along, as fonts that Qt can set a text in.
#pragma once

#include "platform/movie/Movie.h"

// Of the text's own typefaces the one that suits the format, as a family of that one face; empty if there is none.
QString ownFamily(const movie::Text& text, const movie::TextFormat& format);
