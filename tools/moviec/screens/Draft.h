// `moviec --draft`: a start for a screen, from a model whose groups carry `id` and `data-kit`.
#pragma once

#include "moviec/Svg.h"

namespace moviec::screens {

struct Draft {
    QString xml;
    QString pictures; // an SVG of all that is neither text nor component
};

// The XML looks for its pictures in `name` + ".svg", beside it.
Draft draftOf(const Svg& model, const QString& name);

} // namespace moviec::screens
