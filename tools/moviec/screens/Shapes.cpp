/*
 * Turns the element of a simple shape into a drawing of one path: the tag picks the outline, then
 * the attributes add a fill, a stroke or both. An element with neither is refused, since nothing
 * of it would show.
 */
#include "moviec/screens/Shapes.h"

namespace moviec::screens {
namespace {

QRectF boxOf(Attributes& element)
{
    if (element.has("size"))
        return {0, 0, element.number("size"), element.number("size")};
    return {0, 0, element.number("width"), element.number("height")};
}

QPolygonF pointsOf(Attributes& element)
{
    const std::vector<double> numbers = element.numbers("points");
    // Two points are the least that make a line, and an odd count would leave an x without its y.
    if (numbers.size() < 4 || numbers.size() % 2)
        element.node.fail("'points' needs at least two pairs of numbers");
    QPolygonF points;
    for (size_t index = 0; index < numbers.size(); index += 2)
        points << QPointF(numbers[index], numbers[index + 1]);
    return points;
}

QPainterPath outlineOf(Attributes& element)
{
    QPainterPath outline;
    const QString& tag = element.node.tag;
    if (tag == "rect")
        outline.addRoundedRect(boxOf(element), element.number("radius", 0), element.number("radius", 0));
    else if (tag == "ellipse")
        outline.addEllipse(boxOf(element));
    else
        outline.addPolygon(pointsOf(element));
    // addPolygon leaves the last point unjoined. A polygon needs the closing edge for its stroke;
    // a line has to stay open.
    if (tag == "polygon")
        outline.closeSubpath();
    return outline;
}

} // namespace

bool isShape(const QString& tag)
{
    return tag == "rect" || tag == "ellipse" || tag == "polygon" || tag == "line";
}

Drawing drawShape(Attributes& element)
{
    movie::Path path{outlineOf(element)};
    if (element.has("fill"))
        path.fill = element.color("fill");
    const double thickness = element.number("thickness", 4);
    if (element.has("stroke"))
        path.stroke = movie::Stroke{element.color("stroke"), thickness};
    else if (!element.has("fill"))
        element.node.fail(QString("<%1> needs 'fill' or 'stroke'").arg(element.node.tag));
    // The bounds are those of the outline alone, without the thickness of the stroke.
    return Drawing::of(element.node, {path}, path.outline.boundingRect());
}

} // namespace moviec::screens
