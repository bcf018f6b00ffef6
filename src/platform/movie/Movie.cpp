/*
 * Hands out serials from one atomic counter, and derives a shape's bounds and keepsWidths from its
 * paths once, when it is made.
 */
#include "platform/movie/Movie.h"

#include <atomic>

namespace movie {

quint64 nextSerial()
{
    static std::atomic<quint64> last = 0;
    return ++last;
}

Shape::Shape(std::vector<Path> all) : paths(std::move(all))
{
    for (const Path& path : paths) {
        // Half of a stroke's width lies outside its outline.
        const double rim = path.stroke ? path.stroke->width / 2 : 0;
        keepsWidths |= path.stroke && (!path.stroke->scales || path.stroke->thinnest > 0);
        bounds |= path.outline.boundingRect().adjusted(-rim, -rim, rim, rim);
    }
}

} // namespace movie
