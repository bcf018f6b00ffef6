// Display routines that screens share.
#pragma once

#include "platform/display/Clip.h"

namespace GF {

// Stops and empties a clip; a child that is a screen is destroyed first. The clip itself stays where it is.
void removeAllChild(const Clip& clip);

// A still picture of the clip, scaled and moved, in a clip of its own. `size` is measured before scaling.
Clip cloneAsBitmap(const Clip& clip, double scale = 1, QPointF offset = {}, std::optional<QSizeF> size = {},
                   QColor background = Qt::transparent);

// A fresh element of the same art and look, at 0, 0.
Clip duplicateDisplayObject(const Clip& clip, bool addToParent = false);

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
