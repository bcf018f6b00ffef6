// Where the names of one side's fighters stand, as plain geometry on the stage.
#pragma once

#include <QRectF>

#include <vector>

namespace plates {

struct Bearer {
    std::vector<QRectF> parts; // of the figure: head, limbs and what it carries
    QRectF head, face;
    QSizeF plate;
    int forward = 1; // the sign of the way to the other side
};

struct Spot {
    QRectF plate, arrow;
};

// Each plate lies by its own head and not by anybody else's, off the faces, and clear of the others and of what is
// `taken`. Each arrow stands on its own plate, or beside it. Empty if there is no room for all.
std::vector<Spot> layOut(const std::vector<Bearer>& side, const std::vector<QRectF>& taken);

} // namespace plates
