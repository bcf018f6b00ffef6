// Clip: the pointer and the focus.
#include "platform/display/Pointer.h"
#include "platform/display/Stage.h"

// Without a node or a Stage this does nothing, and no complaint is logged.
void Clip::focus() const
{
    if (node && Stage::exists())
        Stage::current().setFocus(*this);
}

void Clip::setPointerEnabled(bool enabled) const
{
    // The exchange yields the former value, so treeChanged is raised only when the flag flips;
    // code may repeat a setting on each frame without prompting a new search.
    if (node && std::exchange(node->pointerEnabled, enabled) != enabled)
        display::treeChanged = true;
}

void Clip::setChildrenAnswer(bool answer) const
{
    if (node && std::exchange(node->childrenAnswer, answer) != answer)
        display::treeChanged = true;
}

void Clip::setHitArea(const Clip& area) const
{
    if (!node)
        return;
    // An area that is this clip or holds it counts as none, since an ancestor held strongly from
    // below would form a ring of shared pointers that is never freed. An empty area clears the
    // former one.
    node->hitArea = area.contains(*this) ? nullptr : area.node;
    display::treeChanged = true;
}

void Clip::startDrag(std::optional<QRectF> limits) const
{
    if (node && Stage::exists())
        Stage::current().hand->startDrag(*this, limits);
}

void Clip::stopDrag() const
{
    if (node && Stage::exists())
        Stage::current().hand->stopDrag(*this);
}
