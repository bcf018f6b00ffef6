#include "app/kit/GF.h"

void GF::removeAllChild(const Clip& clip)
{
    clip.stopAll();
    for (const Clip& child : clip.children()) {
        if (const auto owner = child.owner())
            owner->destroy();
        if (child.parent() == clip)
            child.removeFromParent();
    }
}
