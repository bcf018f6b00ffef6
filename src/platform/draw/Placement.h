// At which scale an element is made into a raster, and what is left to do when that raster is drawn.
#pragma once

#include <QRectF>
#include <QTransform>

#include <optional>
#include <unordered_map>

class Element;

namespace draw {

struct Placement {
    QSizeF scale;         // from the element's space to the raster's; below 0 if it is mirrored
    QTransform rest;      // from there to the target
    bool snapped = false; // the rest is a shift by whole pixels
    QPointF phase;        // what it would still lack to the true place, if the element rests

    // The part of the raster's space that can be seen in `view`, in coarse steps, so that it rarely changes.
    QRectF seenIn(const QRect& view) const;
    void halveScale();
};

// An element at rest is made at the very scale in which it shows. While its scale changes from frame to frame, the
// nearest power of two stands in: a window that unfolds is made at its full size once, not at every size between.
class Placer {
public:
    // `unit`: the scale of the stage itself.
    void beginFrame(QSizeF unit);

    // Nothing if the element is too small or too large to be drawn. `targetScale`: that of the stage, or of the layer
    // into which it goes; a change of that is no motion. `turnedDetail`: raster pixels for each pixel of the target, if
    // the element is turned.
    std::optional<Placement> place(const Element& element, const QTransform& matrix, QSizeF targetScale,
                                   double turnedDetail = 1);

private:
    struct Sighting {
        quint64 frame = 0;
        QSizeF scale;
        QPointF place;
        bool widthChanges = false, heightChanges = false, moves = false;
    };

    const Sighting& sight(const Element& element, QSizeF scale, QPointF place);

    // An address that is used again costs one frame with a stand-in, no more.
    std::unordered_map<const Element*, Sighting> sightings;
    quint64 frame = 1;
    QSizeF unit{1, 1};
};

// Whether it neither turns nor shears.
bool isUpright(const QTransform& matrix);

} // namespace draw
