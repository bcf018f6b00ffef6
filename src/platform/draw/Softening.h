#pragma once

#include "platform/draw/Raster.h"

namespace draw {

// Averages each value with `radius` neighbours on either side, along `count` lines of `width` values at once.
// Beyond the ends there is nothing.
void boxBlur(const uchar* from, uchar* to, int count, int width, int radius);

// A blur of a whole raster, in pixels.
class Softening {
public:
    explicit Softening(QSizeF blur);

    int reach() const; // beyond what is blurred
    Hash hash() const { return Hash(radiusX, radiusY); }
    void addTo(Work& work, Raster& raster) const;

private:
    int radiusX, radiusY; // of each of two box blurs
};

} // namespace draw
