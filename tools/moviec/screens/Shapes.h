// The simple shapes: <rect>, <ellipse>, <polygon> and <line>.
#pragma once

#include "moviec/screens/Layer.h"

namespace moviec::screens {

bool isShape(const QString& tag);
Drawing drawShape(Attributes& element);

} // namespace moviec::screens
