/*
 * Tints the part of a piece's graphic called "skin_color", if it has one.
 */
#include "legacy/client/graphic/SkinPiece.h"

#include "legacy/utils/GF.h"

namespace legacy {

void SkinPiece::paintSkin(int color) const
{
    if (const Clip skin = graphic.find("skin_color"))
        GF::changeColor(skin, QColor::fromRgb(QRgb(color)));
}

} // namespace legacy
