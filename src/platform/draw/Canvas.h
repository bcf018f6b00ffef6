#pragma once

#include "platform/draw/Strip.h"

namespace draw {

// A picture that shows one list of stamps after another.
class Canvas {
public:
    Canvas(QSize size, QRgb background);

    // Answers the part that has changed.
    QRegion show(const Stamps& stamps);
    const QImage& picture() const { return image; } // null if there is no memory for it

private:
    void planThenDraw();
    void planWhileDrawing();

    QImage image;
    const QRgb background;
    std::vector<Strip> strips;
};

} // namespace draw
