// Display routines that screens share.
#pragma once

#include "platform/display/Clip.h"

namespace GF {

// Stops and empties a clip; a child that is a screen is destroyed first. The clip itself stays where it is.
void removeAllChild(const Clip& clip);

} // namespace GF

namespace CreateFilter {

inline Filter getSaturationFilter(float saturation)
{
    return ColorMatrix::saturation(saturation);
}

inline Filter getBrightnessFilter(float brightness)
{
    return ColorMatrix::brightness(brightness);
}

// Marks what is chosen.
inline Filter getGlowFilter(QColor color = Qt::red, float blur = 6)
{
    return Glow{color, blur, blur, 3};
}

} // namespace CreateFilter
