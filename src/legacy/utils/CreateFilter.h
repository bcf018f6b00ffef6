/*
 * Makes filters for clips: saturation and brightness by colour matrices, and a glow, which is red
 * with strength 2 unless told otherwise.
 */
#pragma once

#include "platform/movie/Look.h"

namespace legacy {

struct CreateFilter {
    static Filter getSaturationFilter(float saturation) { return ColorMatrix::saturation(saturation); }
    static Filter getBrightnessFilter(float factor) { return ColorMatrix::brightness(factor); }
    static Filter getGlowFilter(QColor color = Qt::red, float strength = 2)
    {
        return Glow{.color = color, .strength = strength};
    }
};

} // namespace legacy
