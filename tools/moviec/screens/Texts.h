// <text>: a field in one of the kit's styles.
#pragma once

#include "moviec/screens/Attributes.h"
#include "moviec/screens/Expand.h"

namespace moviec::screens {

struct PlacedText {
    movie::Text text;
    double left = 0; // of its box: one without a width stands around x as its alignment says
};

// Refuses words that don't fit their box.
PlacedText readText(Attributes& element, Purpose purpose);

double lineWidth(const QString& line, const movie::TextFormat& format);

} // namespace moviec::screens
