#include "platform/display/HitTest.h"

#include "platform/display/Listeners.h"
#include "platform/text/TextField.h"

namespace display {

namespace {

// A point on its way down the tree.
struct Spot {
    QPointF onStage, local;
};

// Nothing lies within an element that is scaled to 0.
std::optional<Spot> through(const QTransform& m, const Spot& outside)
{
    const double determinant = m.m11() * m.m22() - m.m12() * m.m21();
    if (determinant == 0)
        return std::nullopt;
    const double x = outside.local.x() - m.dx(), y = outside.local.y() - m.dy();
    return Spot{outside.onStage, QPointF(x * m.m22() - y * m.m21(), y * m.m11() - x * m.m12()) / determinant};
}

bool strokeCovers(const QPainterPath& outline, const movie::Stroke& stroke, QPointF point)
{
    const QPointF reach(stroke.width, stroke.width);
    if (!outline.intersects(QRectF(point - reach, point + reach))) // far cheaper than tracing the stroke
        return false;
    const QPen pen(Qt::black, stroke.width, Qt::SolidLine, stroke.cap, stroke.join);
    return QPainterPathStroker(pen).createStroke(outline).contains(point);
}

bool ownArtCovers(const Element& element, QPointF point)
{
    if (!element.ownBounds().contains(point))
        return false;
    if (!element.shape || element.kind == Element::Kind::Text)
        return true;
    return std::ranges::any_of(element.shape->paths, [point](const movie::Path& path) {
        return (path.fill.style() != Qt::NoBrush && path.outline.contains(point)) ||
               (path.stroke && strokeCovers(path.outline, *path.stroke, point));
    });
}

// Masks within it aren't asked, so that masks which mask each other can't lead in circles.
bool artCovers(const Element& element, const Spot& spot)
{
    return ownArtCovers(element, spot.local) || std::ranges::any_of(element.children, [&](const auto& child) {
               const auto inner = child->visible && !child->isMask ? through(child->matrix, spot) : std::nullopt;
               return inner && artCovers(*child, *inner);
           });
}

// A mask or a hit area stands somewhere in the tree, or else as if in the parent of the element that it serves.
bool helperCovers(const Element& helper, const Spot& inParent)
{
    const auto spot = helper.parent ? through(helper.toStage(), {inParent.onStage, inParent.onStage})
                                    : through(helper.matrix, inParent);
    return spot && artCovers(helper, *spot);
}

bool maskLetsThrough(const Element& element, const Spot& inParent)
{
    const auto mask = element.mask.lock();
    return !mask || helperCovers(*mask, inParent);
}

bool showsArt(const Element& element, const Spot& inParent)
{
    const auto spot = through(element.matrix, inParent);
    if (!spot || !maskLetsThrough(element, inParent))
        return false;
    return ownArtCovers(element, spot->local) || std::ranges::any_of(element.children, [&](const auto& child) {
               return child->visible && !child->isMask && showsArt(*child, *spot);
           });
}

// Shapes, pictures and plain texts leave the pointer to the clip that holds them, unless someone listens to them.
bool answersItself(const Element& element, QPointF stagePoint)
{
    const bool scrolls = element.kind == Element::Kind::Text && static_cast<const TextField&>(element).canScroll();
    return element.kind == Element::Kind::Sprite || element.takesFocus() || scrolls || isLinkAt(element, stagePoint) ||
           std::ranges::any_of(element.listeners, [](const auto& listener) { return !listener.expired(); });
}

// The place of a text that isn't there stops nobody.
bool isBlank(const Element& element, QPointF stagePoint)
{
    return element.kind == Element::Kind::Text && static_cast<const TextField&>(element).plainText().isEmpty() &&
           !answersItself(element, stagePoint);
}

Element* find(Element& element, const Spot& inParent)
{
    if (!element.visible || element.isMask || !element.pointerEnabled)
        return nullptr;
    const auto spot = through(element.matrix, inParent);
    if (!spot || !maskLetsThrough(element, inParent) || (element.hitArea && !helperCovers(*element.hitArea, inParent)))
        return nullptr;

    for (auto child = element.children.rbegin(); child != element.children.rend(); ++child) {
        if (Element* found = find(**child, *spot))
            return element.childrenAnswer && answersItself(*found, spot->onStage) ? found : &element;
    }
    const bool stopsPointer = ownArtCovers(element, spot->local) && !isBlank(element, spot->onStage);
    return element.hitArea || stopsPointer ? &element : nullptr;
}

} // namespace

bool covers(const Element& element, QPointF stagePoint)
{
    const auto inParent = through(element.parent ? element.parent->toStage() : QTransform(), {stagePoint, stagePoint});
    return inParent && showsArt(element, *inParent);
}

Element* targetAt(Element& root, QPointF stagePoint)
{
    return find(root, {stagePoint, stagePoint});
}

bool isLinkAt(const Element& element, QPointF stagePoint)
{
    return element.kind == Element::Kind::Text && !static_cast<const TextField&>(element).linkAt(stagePoint).isEmpty();
}

} // namespace display
