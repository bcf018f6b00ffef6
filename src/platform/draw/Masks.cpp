/*
 * Relates a mask to the element it masks, and spots masks that are just a rectangle. One half
 * walks up the parents to bring two elements into a common space; the other goes down through
 * plain wrappers to a single filled path and checks its outline. Both only read the tree.
 */
#include "platform/draw/Masks.h"

#include "platform/draw/Placement.h"

namespace draw {
namespace {

// Answers the top of the element's tree, and the way from the element's space to that top's parent.
std::pair<const Element*, QTransform> climb(const Element* element)
{
    QTransform matrix = element->matrix;
    while (element->parent) {
        element = element->parent;
        matrix *= element->matrix;
    }
    return {element, matrix};
}

bool isRectangle(const QPainterPath& outline)
{
    constexpr int corners = 4;
    const int count = outline.elementCount();
    // A fifth point is fine if it closes the outline on the first.
    if (count != corners && (count != corners + 1 || QPointF(outline.elementAt(corners)) != outline.elementAt(0)))
        return false;
    const bool startsLevel = outline.elementAt(0).y == outline.elementAt(1).y;
    for (int side = 0; side < corners; ++side) {
        const QPainterPath::Element from = outline.elementAt(side), to = outline.elementAt((side + 1) % corners);
        // Sides must take turns between level and upright, compared exactly, so a slightly slanted
        // one fails.
        const bool level = startsLevel == (side % 2 == 0);
        if ((side > 0 && !from.isLineTo()) || (level ? from.y != to.y : from.x != to.x))
            return false;
    }
    return true;
}

} // namespace

QTransform maskInParent(const Element& mask, const Element& masked)
{
    if (!mask.parent || !masked.parent || mask.parent == masked.parent)
        return mask.matrix;
    const auto [maskTop, fromMask] = climb(&mask);
    const auto [maskedTop, fromParent] = climb(masked.parent);
    // Up to the common top, then down again: a mask at 5 in a parent at 30 stands at 25 for a
    // masked parent at 10. Without a common top there is no such way, and the mask's own matrix
    // has to do.
    return maskTop == maskedTop ? fromMask * fromParent.inverted() : mask.matrix;
}

std::optional<QRectF> plainRectangle(const Element& mask, const QTransform& matrix)
{
    // A wrapper adds only its child's matrix.
    if (!mask.shape && mask.children.size() == 1 && mask.children.front()->visible)
        return plainRectangle(*mask.children.front(), mask.children.front()->matrix * matrix);
    if (!mask.shape || !mask.children.empty() || mask.shape->paths.size() != 1 || !isUpright(matrix))
        return {};
    const movie::Path& path = mask.shape->paths.front();
    if (path.stroke || path.fill.style() == Qt::NoBrush || !isRectangle(path.outline))
        return {};
    return matrix.mapRect(mask.shape->bounds);
}

} // namespace draw
