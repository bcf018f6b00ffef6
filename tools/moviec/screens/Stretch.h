// A piece of the kit at another size. Points move and nothing is scaled, so corners and outlines keep their shape.
#pragma once

#include "moviec/Svg.h"

namespace moviec::screens {

struct StretchRule {
    QSizeF size;
    std::optional<QPointF> lines; // what lies beyond them moves with the far edges; without them it doesn't stretch

    // "button: 280 x 88; lines x 140, y 40; …"
    static std::optional<StretchRule> inComment(const QString& comment);
};

// Its texts are left out: they are samples.
SvgNode stretched(SvgNode piece, const StretchRule& rule, QSizeF size);

} // namespace moviec::screens
