// Clip: looks, and drawing from code.
#include "platform/display/Complaints.h"
#include "platform/display/Element.h"

namespace {

constexpr size_t alphaChannel = 3;

} // namespace

bool Clip::isVisible() const
{
    return node && node->visible;
}

bool Clip::isShown() const
{
    // The walk ends at the first hidden element or at the top of the tree, whichever comes first.
    const Element* step = element();
    while (step && step->visible && step->parent)
        step = step->parent;
    // The loop may have stopped at a hidden element, so visibility is tested again; a visible top
    // that is not the stage root means the clip hangs in a detached tree.
    return step && step->visible && step->isStageRoot;
}

void Clip::setVisible(bool visible) const
{
    if (!node)
        return;
    // Marked even if the value stays the same: it records that code has set the visibility, not
    // that it changed.
    node->setByCode.visible = true;
    if (std::exchange(node->visible, visible) != visible)
        display::treeChanged = true;
}

double Clip::alpha() const
{
    return node ? node->color.multiplier[alphaChannel] : 0;
}

void Clip::setAlpha(double alpha) const
{
    // NaN passes through std::clamp unchanged, so it has to be turned away first.
    if (std::isnan(alpha))
        return;
    // Works on a copy of the whole transform, so that the other channels keep their values. An
    // alpha of 1.5 is stored as 1, and -0.2 as 0.
    ColorTransform color = colorTransform();
    color.multiplier[alphaChannel] = float(std::clamp(alpha, 0.0, 1.0));
    setColorTransform(color);
}

ColorTransform Clip::colorTransform() const
{
    return node ? node->color : ColorTransform();
}

void Clip::setColorTransform(const ColorTransform& color) const
{
    if (!node)
        return;
    node->color = color;
    node->setByCode.color = true;
}

void Clip::tint(QColor color) const
{
    // The tint replaces the whole transform, so the present alpha is put back into it: a clip at
    // 0.5 stays at 0.5.
    ColorTransform tinted = ColorTransform::tint(color);
    tinted.multiplier[alphaChannel] = float(alpha());
    setColorTransform(tinted);
}

Filters Clip::filters() const
{
    return node ? node->filters : Filters();
}

void Clip::setFilters(Filters filters) const
{
    if (!node)
        return;
    node->filters = std::move(filters);
    node->setByCode.filters = true;
}

void Clip::setMask(const Clip& mask) const
{
    if (!node)
        return;
    // contains() is also true of the clip itself, so a clip can't mask itself either. After a
    // refusal the former mask stays in force.
    if (mask.contains(*this))
        return display::complain(path() + " can't be masked by a clip that holds it");
    // The old flag is cleared before the new one is set; the other way round, setting the same
    // mask twice would leave it unmarked.
    if (node->heldMask)
        node->heldMask->isMask = false;
    // node->mask is only a weak pointer, so heldMask keeps alive a mask that has no parent. An
    // empty clip clears both.
    node->mask = node->heldMask = mask.node;
    if (mask)
        mask.node->isMask = true;
    display::treeChanged = true;
}

// A shape never changes, since pictures of it are cached: each stroke makes a new one.
void Clip::draw(movie::Path path) const
{
    if (!display::needSprite(*this, "be drawn on"))
        return;
    // The list of paths is copied, as the present shape is const and may be shared; each further
    // stroke therefore copies all the earlier ones.
    auto paths = node->shape ? node->shape->paths : std::vector<movie::Path>();
    paths.push_back(std::move(path));
    node->shape = std::make_shared<const movie::Shape>(std::move(paths));
    display::treeChanged = true;
}

void Clip::drawRect(const QRectF& rect, const QBrush& fill, double cornerRadius) const
{
    QPainterPath outline;
    outline.addRoundedRect(rect, cornerRadius, cornerRadius);
    draw({outline, fill});
}

void Clip::drawCircle(QPointF centre, double radius, const QBrush& fill) const
{
    QPainterPath outline;
    outline.addEllipse(centre, radius, radius);
    draw({outline, fill});
}

void Clip::drawPolygon(const QPolygonF& corners, const QBrush& fill) const
{
    QPainterPath outline;
    outline.addPolygon(corners);
    // addPolygon() leaves the outline open, so the last corner is joined to the first here.
    outline.closeSubpath();
    draw({outline, fill});
}

void Clip::drawLine(QPointF from, QPointF to, const movie::Stroke& stroke) const
{
    QPainterPath outline(from);
    outline.lineTo(to);
    draw({outline, QBrush(), stroke});
}

void Clip::clearDrawing() const
{
    if (!display::needSprite(*this, "be drawn on"))
        return;
    // Drops only this element's hold on the shape; whoever else shares it keeps it intact.
    // Children are untouched.
    node->shape.reset();
    display::treeChanged = true;
}
