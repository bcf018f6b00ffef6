// A shape that turns into another one. Both have the same edges and styles, so any state between them can be worked
// out.
#pragma once

#include "platform/movie/swf/Layer.h"

#include <map>

namespace swf {

class Morph {
public:
    // The end's edges correspond to the start's; of its styles, `fills` and `strokes` are used.
    Morph(Layer start, Layer end, Qt::FillRule rule);

    movie::ShapePtr at(int ratio); // from 0, the start, to 65,535
    size_t size() const { return start.size(); }

private:
    const Layer start, end;
    const Qt::FillRule rule;
    std::map<int, movie::ShapePtr> states;
};

} // namespace swf
