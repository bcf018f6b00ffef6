// What lies at a point: shapes by their outlines, however transparent; pictures and texts by their boxes.
#pragma once

#include "platform/display/Element.h"

namespace display {

// Whether the element or a visible child has art at the point. The element itself may be hidden.
bool covers(const Element& element, QPointF stagePoint);

// The element that gets the pointer's events there, if any art under the root stops the pointer.
Element* targetAt(Element& root, QPointF stagePoint);

bool isLinkAt(const Element& element, QPointF stagePoint);

} // namespace display
