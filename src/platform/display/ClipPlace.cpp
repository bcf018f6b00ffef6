// Clip: place and size.
#include "platform/display/HitTest.h"
#include "platform/text/TextField.h"

#include <QtMath>

using Axes = Element::Axes;

namespace {

// Of a mirrored matrix, the axis that points backwards gets the negative scale.
Axes axesOf(const Element* element)
{
    // An empty clip reads as scale 0, while an untouched element reads as scale 1.
    if (!element)
        return {0, 0, 0, 0};
    if (element->axes)
        return *element->axes;
    const QTransform& m = element->matrix;
    const bool mirrored = m.determinant() < 0;
    // A negative determinant means that one axis is mirrored, and the sign of m11 decides which.
    // The matrix (-2, 0, 0, 1) has determinant -2 and a negative m11, so it reads as scaleX -2,
    // scaleY 1 and rotation 0, not as a half turn with a mirrored y.
    const double signX = mirrored && m.m11() < 0 ? -1 : 1;
    const double signY = mirrored ? -signX : 1;
    const double rotation = qRadiansToDegrees(std::atan2(signX * m.m12(), signX * m.m11()));
    const double rotationOfY = qRadiansToDegrees(std::atan2(-signY * m.m21(), signY * m.m22()));
    // Skew is how much further the y axis is turned than the x axis. A plain turn by 30 degrees
    // gives 30 for both, so the skew is 0.
    return {signX * std::hypot(m.m11(), m.m12()), signY * std::hypot(m.m21(), m.m22()), rotation,
            rotationOfY - rotation};
}

void place(Element& element, const QTransform& matrix)
{
    // Marked even if the matrix stays the same, as with the other setByCode flags.
    element.setByCode.matrix = true;
    if (std::exchange(element.matrix, matrix) != matrix)
        display::treeChanged = true;
}

void setAxis(Element* element, double Axes::*part, double value)
{
    if (!element || !std::isfinite(value))
        return;
    // Starts from the axes last set by code, or else from the matrix, and stores all four again.
    // So a clip scaled to 0 and back to 1 regains its rotation, which the matrix alone would have
    // lost.
    Axes axes = axesOf(element);
    axes.*part = value;
    element->axes = axes;
    const double x = qDegreesToRadians(axes.rotation), y = qDegreesToRadians(axes.rotation + axes.skew);
    // Each axis is rebuilt from its scale and angle, and the position is kept. With scaleX 2,
    // scaleY 1, rotation 90 and no skew, (1, 0) goes to (0, 2) and (0, 1) goes to (-1, 0), apart
    // from the position.
    place(*element, QTransform(axes.scaleX * std::cos(x), axes.scaleX * std::sin(x), -axes.scaleY * std::sin(y),
                               axes.scaleY * std::cos(y), element->matrix.dx(), element->matrix.dy()));
}

void resizeBox(TextField& text, Qt::Orientation direction, double extent)
{
    // A text gets another box, and its scale stays as it is. The extent is divided by the scale,
    // so a width of 200 at scaleX 2 makes a box 100 wide; at scale 0 the old size stays, as no box
    // could reach the extent.
    const Axes axes = axesOf(&text);
    QSizeF size = text.ownBounds().size();
    if (direction == Qt::Horizontal && axes.scaleX != 0)
        size.setWidth(extent / std::abs(axes.scaleX));
    if (direction == Qt::Vertical && axes.scaleY != 0)
        size.setHeight(extent / std::abs(axes.scaleY));
    text.setBoxSize(size);
    display::treeChanged = true;
}

// Stretches the axis that lies closer to the direction, until the two together measure `extent`.
void stretch(Element& element, Qt::Orientation direction, double extent)
{
    const Axes axes = axesOf(&element);
    const QRectF bounds = element.boundsThrough({});
    // The angle between the element's x axis and the wanted direction. The shares say how much
    // each axis adds to the extent: at rotation 90 the width comes from the y axis alone, so
    // setWidth() then changes scaleY.
    const double angle = qDegreesToRadians(axes.rotation - (direction == Qt::Vertical ? 90 : 0));
    const double shareX = std::abs(std::cos(angle)), shareY = std::abs(std::sin(angle));
    const double spanX = shareX * bounds.width(), spanY = shareY * bounds.height();

    // Takes off what the other axis adds and lets this one fill the rest. Bounds of 100 by 40,
    // turned by 30 degrees at scale 1, have spans of 86.6 and 20, so a width of 150 needs a scale
    // of (150 - 20) / 86.6, about 1.5. If the other axis alone exceeds the extent, the scale
    // becomes 0; copysign keeps a mirrored axis mirrored, and a span of 0 changes nothing.
    const auto solve = [&](double Axes::*scale, double span, double rest) {
        if (span > 0)
            setAxis(&element, scale, std::copysign(std::max(extent - rest, 0.0) / span, axes.*scale));
    };
    if (shareX >= shareY)
        solve(&Axes::scaleX, spanX, spanY * std::abs(axes.scaleY));
    else
        solve(&Axes::scaleY, spanY, spanX * std::abs(axes.scaleX));
}

void resize(Element* element, Qt::Orientation direction, double extent)
{
    if (!element || !std::isfinite(extent))
        return;
    if (element->kind == Element::Kind::Text)
        resizeBox(static_cast<TextField&>(*element), direction, std::max(extent, 0.0));
    else
        stretch(*element, direction, extent);
}

// Needs no inverse if the space is an ancestor, whose scale may be 0.
QTransform transformInto(const Element& element, const Element* space)
{
    QTransform transform;
    const Element* step = &element;
    // Qt multiplies from the left, so the element's own matrix acts first and each parent's after
    // it.
    for (; step && step != space; step = step->parent)
        transform *= step->matrix;
    // If the space is null, the loop runs off the top and the result is in the coordinates of the
    // outermost element. For a space elsewhere in the tree, the way leads up to the top and down
    // again through the inverse.
    return step == space ? transform : transform * space->toStage().inverted();
}

} // namespace

double Clip::x() const
{
    return position().x();
}

double Clip::y() const
{
    return position().y();
}

QPointF Clip::position() const
{
    return node ? QPointF(node->matrix.dx(), node->matrix.dy()) : QPointF();
}

double Clip::scaleX() const
{
    return axesOf(element()).scaleX;
}

double Clip::scaleY() const
{
    return axesOf(element()).scaleY;
}

double Clip::rotation() const
{
    return axesOf(element()).rotation;
}

double Clip::width() const
{
    // Measured in the parent's space as an upright box, so a turned clip reports the width of the
    // box around it.
    return node ? node->boundsThrough(node->matrix).width() : 0;
}

double Clip::height() const
{
    return node ? node->boundsThrough(node->matrix).height() : 0;
}

QTransform Clip::matrix() const
{
    return node ? node->matrix : QTransform();
}

void Clip::setX(double x) const
{
    moveTo(x, y());
}

void Clip::setY(double y) const
{
    moveTo(x(), y);
}

void Clip::moveTo(double x, double y) const
{
    if (!node || !std::isfinite(x) || !std::isfinite(y))
        return;
    const QTransform& m = node->matrix;
    // Only the position is replaced. The stored axes hold no position, so they remain valid.
    place(*node, QTransform(m.m11(), m.m12(), m.m21(), m.m22(), x, y));
}

void Clip::setScaleX(double scale) const
{
    setAxis(element(), &Axes::scaleX, scale);
}

void Clip::setScaleY(double scale) const
{
    setAxis(element(), &Axes::scaleY, scale);
}

void Clip::setScale(double scale) const
{
    setScaleX(scale);
    setScaleY(scale);
}

void Clip::setRotation(double degrees) const
{
    // Brings the angle into -180 to 180, so 270 is stored as -90. An infinite angle becomes NaN
    // here, which setAxis() ignores.
    setAxis(element(), &Axes::rotation, std::remainder(degrees, 360));
}

void Clip::setWidth(double width) const
{
    resize(element(), Qt::Horizontal, width);
}

void Clip::setHeight(double height) const
{
    resize(element(), Qt::Vertical, height);
}

void Clip::setMatrix(const QTransform& matrix) const
{
    if (!node)
        return;
    // Axes set earlier would win over the new matrix in axesOf(), so they have to go.
    node->axes.reset();
    place(*node, matrix);
}

QRectF Clip::boundsIn(const Clip& space) const
{
    return node ? node->boundsThrough(transformInto(*node, space.element())) : QRectF();
}

QPointF Clip::toStage(QPointF local) const
{
    return node ? node->toStage().map(local) : QPointF();
}

QPointF Clip::fromStage(QPointF point) const
{
    // For a matrix without an inverse, as at scale 0, Qt yields the identity, and the point comes
    // back unchanged.
    return node ? node->toStage().inverted().map(point) : QPointF();
}

bool Clip::overlaps(const Clip& other) const
{
    // Compares upright boxes, not outlines, so two turned clips may overlap here without touching.
    // An empty clip has an empty box and overlaps nothing.
    return boundsIn({}).intersects(other.boundsIn({}));
}

bool Clip::covers(QPointF stagePoint) const
{
    return node && display::covers(*node, stagePoint);
}
