// Art that comes from SVG: <picture>, fitted into a size, and <piece>, stretched to one.
#pragma once

#include "moviec/screens/Assembly.h"

namespace moviec::screens {

class Pictures {
public:
    Pictures(Workbench& bench, Assembly& assembly) : bench(bench), assembly(assembly) {}

    Drawing picture(Attributes& element);
    Drawing piece(Attributes& element);

private:
    using Ancestry = std::vector<const SvgNode*>; // from the drawing's root down to a group

    struct Source {
        SvgNode art; // its own transform is left out
        QRectF box;  // if null, its bounds
    };

    Source source(Attributes& element);
    SvgNode ware(const QString& id, const Node& where);
    Ancestry inFile(const QString& file, const QString& id, const Node& where);
    Ancestry inKit(const QString& id, const Node& where);

    Workbench& bench;
    Assembly& assembly;
};

} // namespace moviec::screens
