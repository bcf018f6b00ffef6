// Where an element stands and how it looks, frame by frame: its place, its tints and filters, and its keys.
#pragma once

#include "moviec/screens/Layer.h"

namespace moviec::screens {

// Moves the drawing, box and all, into the space of the clip whose timeline this is.
void putInPlace(Drawing& drawing, Attributes& element, const Timeline& timeline);

} // namespace moviec::screens
