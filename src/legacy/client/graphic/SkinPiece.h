#pragma once

#include "platform/display/Clip.h"

namespace legacy {

// A piece of a figure that shows skin. It stands in its slot at once, and its graphic follows when the movie has come.
// The clip holds the piece while it stands somewhere.
class SkinPiece : public ClipOwner {
public:
    static constexpr int asDrawn = -1; // no colour, as is any that isn't above 0

    const Clip clip = Clip::container();

    virtual void setColor(int color) = 0; // 0xRRGGBB
    void destroy() override { clip.removeFromParent(); }

    // The piece that stands first in a slot; null if it is none of this kind.
    template <class Piece = SkinPiece>
    static std::shared_ptr<Piece> in(const Clip& slot)
    {
        return std::dynamic_pointer_cast<Piece>(slot.childAt(0).owner());
    }

protected:
    void paintSkin(int color) const; // what the graphic calls "skin_color", all in that colour

    Clip graphic;
};

} // namespace legacy
