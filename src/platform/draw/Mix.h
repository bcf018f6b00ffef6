// Blend modes: how one row of premultiplied pixels mixes with another that lies behind it.
#pragma once

#include "platform/movie/Look.h"

namespace draw {

// `opacity` goes up to 255.
void mixRow(Blend blend, QRgb* target, int count, const QRgb* source, int opacity);

} // namespace draw
