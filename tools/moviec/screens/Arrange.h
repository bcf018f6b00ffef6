// <row>, <column> and <grid>: children side by side, each taking the room of its box.
#pragma once

#include "moviec/screens/Layer.h"

namespace moviec::screens {

struct Cell {
    Drawing drawing;
    QPointF nudge; // its own x and y, which move it without moving its neighbours
};

bool isArrangement(const QString& tag);
Drawing arrange(std::vector<Cell> cells, Attributes& element);

} // namespace moviec::screens
