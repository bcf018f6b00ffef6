// The theme's colours: kit/palette.xml, and what a screen adds of its own.
#pragma once

#include "moviec/screens/Xml.h"

namespace moviec::screens {

// A <color> for each shade that one names: "jade", "jade-dark" and "jade-light".
std::vector<Node> shadesOf(const Node& color);

// What is shown for the colours that drawings are painted with.
Paints paintsOf(const Node& palette);

} // namespace moviec::screens
