// Where a mask stands, and whether it is as simple as most are.
#pragma once

#include "platform/display/Element.h"

namespace draw {

// From the mask's space to that of the masked element's parent.
QTransform maskInParent(const Element& mask, const Element& masked);

// What a mask covers when drawn through `matrix`, if that is one upright rectangle.
std::optional<QRectF> plainRectangle(const Element& mask, const QTransform& matrix);

} // namespace draw
