/*
 * Keeps the tree of elements consistent and makes elements from definitions. A parent holds its
 * children by shared pointers, while a child knows its parent by a bare one, so both sides have to
 * change together whenever a child comes or goes. The strong hold on an owner follows the same
 * moments: it is taken on insertion and handed to the Clock when the parent is lost. Questions
 * about the stage climb the parents, and bounds descend through the children.
 */
#include "platform/display/Element.h"

#include "platform/display/Listeners.h"
#include "platform/display/Sprite.h"
#include "platform/text/TextField.h"
#include "platform/time/Clock.h"

Element::~Element()
{
    for (const auto& listener : listeners)
        timing::stop(listener);
}

bool Element::contains(const Element& other) const
{
    const Element* step = &other;
    while (step && step != this)
        step = step->parent;
    return step != nullptr;
}

bool Element::isOnStage() const
{
    return parent ? parent->isOnStage() : isStageRoot;
}

QTransform Element::toStage() const
{
    // The element's own matrix acts first, then those of its ancestors, from the nearest up.
    return parent ? matrix * parent->toStage() : matrix;
}

QRectF Element::boundsThrough(const QTransform& transform) const
{
    const QRectF own = ownBounds();
    QRectF bounds = own.isNull() ? own : transform.mapRect(own);
    for (const auto& child : children) {
        // Passing the combined matrix down maps each element's own box just once. Boxing a child's
        // box again at every level would make the result grow with each turn.
        if (const QRectF part = child->boundsThrough(child->matrix * transform); !part.isNull())
            bounds |= part;
    }
    return bounds;
}

void Element::insert(std::shared_ptr<Element> child, size_t index)
{
    // Neither a former parent nor the index is checked: the caller detaches the child first and
    // picks an index from 0 to the number of children that keeps them sorted by depth. The child
    // is moved away in the last step, so its fields are set before.
    child->parent = this;
    child->heldOwner = child->owner.lock();
    children.insert(children.begin() + std::ptrdiff_t(index), std::move(child));
    display::treeChanged = true;
}

void Element::detach()
{
    if (!parent)
        return;
    // This may drop the last reference but the caller's, and the lines below still use the
    // element.
    std::erase_if(parent->children, [this](const auto& child) { return child.get() == this; });
    forgetParent();
    display::treeChanged = true;
}

void Element::dropChildren()
{
    // The list is emptied first, and the local copy keeps the children alive until each has
    // forgotten its parent.
    const auto dropped = std::exchange(children, {});
    for (const auto& child : dropped)
        child->forgetParent();
}

// The owner may be the very code that is running.
void Element::forgetParent()
{
    parent = nullptr;
    if (heldOwner)
        Clock::instance().releaseLater(std::move(heldOwner));
}

namespace {

// Has one overload for each kind of definition, from which std::visit picks by what the variant
// holds.
struct Maker {
    using Made = std::shared_ptr<Element>;

    Made operator()(const movie::ShapePtr& shape) const
    {
        auto element = std::make_shared<Element>(Element::Kind::Shape);
        element->shape = shape;
        return element;
    }
    Made operator()(const movie::PicturePtr& picture) const
    {
        auto element = std::make_shared<Element>(Element::Kind::Picture);
        element->picture = picture;
        return element;
    }
    Made operator()(const movie::TextPtr& text) const
    {
        auto element = std::make_shared<TextField>(text);
        // Kept on the element as well, because Clip::another() makes its copy from it.
        element->textDefinition = text;
        return element;
    }
    Made operator()(const movie::SpritePtr& sprite) const { return display::Sprite::make(sprite); }
};

} // namespace

std::shared_ptr<Element> display::makeElement(const movie::Definition& definition)
{
    return std::visit(Maker(), definition);
}
