/*
 * Splits an element's matrix into a scale for its raster and a rest for drawing it. Placer::place
 * measures the matrix, asks sight what has changed since the previous frame, and then takes either
 * a finely rounded scale or a power of two. beginFrame has to come before the placings of a frame,
 * because its counter tells a first sighting from a repeated one.
 */
#include "platform/draw/Placement.h"

#include <cmath>

namespace draw {
namespace {

constexpr double smallestScale = 1e-4, largestScale = 1e4, farthest = 1e7;
constexpr double mostEnlargement = 1.25; // of a stand-in: enough for a motion that overshoots
constexpr int uprightBits = 12;          // half a pixel in two thousand
constexpr int turnedBits = 6;
constexpr double viewStep = 256;
constexpr double phaseSteps = 8; // in a pixel
constexpr int framesBetweenSweeps = 64;

double roundedToBits(double scale, int bits)
{
    // frexp leaves a mantissa from 0.5 up to 1, so the error stays in proportion to the scale.
    // With 6 bits, 1.3 is 0.65 times 2; 41.6 steps become 42, which gives 1.3125.
    int exponent = 0;
    const double steps = 1 << bits;
    const double mantissa = std::frexp(scale, &exponent);
    return std::ldexp(std::round(mantissa * steps) / steps, exponent);
}

double standIn(double scale)
{
    // The power may fall short by up to a quarter: 1.2 gives 1, but 1.3 gives 2.
    return std::copysign(std::exp2(std::ceil(std::log2(std::abs(scale) / mostEnlargement))), scale);
}

QSizeF relative(QSizeF scale, QSizeF base)
{
    return {scale.width() / base.width(), scale.height() / base.height()};
}

bool isDrawable(double scale)
{
    return std::abs(scale) >= smallestScale && std::abs(scale) <= largestScale;
}

bool differ(double scale, double other)
{
    return std::abs(std::abs(scale / other) - 1) > 1e-4;
}

} // namespace

bool isUpright(const QTransform& matrix)
{
    return std::abs(matrix.m12()) + std::abs(matrix.m21()) < 1e-6;
}

QRectF Placement::seenIn(const QRect& view) const
{
    const QRectF seen = rest.inverted().mapRect(QRectF(view.adjusted(-2, -2, 2, 2)));
    const auto down = [](double value) { return std::floor(qBound(-farthest, value, farthest) / viewStep) * viewStep; };
    // The far edges are negated so that floor rounds them outwards: 300 to 700 becomes 256 to 768.
    return {QPointF(down(seen.left()), down(seen.top())), QPointF(-down(-seen.right()), -down(-seen.bottom()))};
}

void Placement::halveScale()
{
    scale /= 2;
    // The doubling is applied before the old rest, so the whole way from element to target stays
    // the same.
    rest = QTransform::fromScale(2, 2) * rest;
    snapped = false;
}

void Placer::beginFrame(QSizeF stageScale)
{
    unit = stageScale;
    if (++frame % framesBetweenSweeps == 0)
        std::erase_if(sightings, [this](const auto& entry) { return entry.second.frame + 1 < frame; });
}

const Placer::Sighting& Placer::sight(const Element& element, QSizeF scale, QPointF place)
{
    Sighting& last = sightings[&element];
    // Only the first sighting in a frame compares; a second one in the same frame gets the same
    // answer instead of looking like a motion.
    if (last.frame != frame) {
        const bool wasShown = last.frame + 1 == frame;
        last = {frame,
                scale,
                place,
                wasShown && differ(scale.width(), last.scale.width()),
                wasShown && differ(scale.height(), last.scale.height()),
                wasShown && place != last.place};
    }
    return last;
}

std::optional<Placement> Placer::place(const Element& element, const QTransform& matrix, QSizeF targetScale,
                                       double turnedDetail)
{
    const bool upright = isUpright(matrix);
    const auto length = [](double x, double y) { return std::sqrt(x * x + y * y); };
    const QSizeF exact = upright ? QSizeF(matrix.m11(), matrix.m22())
                                 : QSizeF(length(matrix.m11(), matrix.m12()), length(matrix.m21(), matrix.m22()));
    const QSizeF own = relative(exact, unit);
    // Comparisons with NaN fail, so neither that nor a scale of zero gets as far as the divisions
    // below.
    if (!isDrawable(own.width()) || !isDrawable(own.height()) || !(length(matrix.dx(), matrix.dy()) < farthest))
        return {};

    const Sighting& seen = sight(element, relative(exact, targetScale), {matrix.dx(), matrix.dy()});
    const auto chosen = [&](double scale, bool changes) {
        if (changes)
            return standIn(scale);
        return upright ? roundedToBits(scale, uprightBits) : roundedToBits(scale, turnedBits) * turnedDetail;
    };
    const QSizeF scale(chosen(own.width(), seen.widthChanges) * unit.width(),
                       chosen(own.height(), seen.heightChanges) * unit.height());
    if (upright && !seen.widthChanges && !seen.heightChanges) {
        const QPointF place(matrix.dx(), matrix.dy());
        // floor sends halves upwards on both sides of zero, unlike std::round. A place of 10.3
        // gives pixel 10 and a phase of 0.3, coarsened to 0.25; a moving element gets phase zero
        // at every place.
        const QPointF pixel(std::floor(place.x() + 0.5), std::floor(place.y() + 0.5));
        const auto coarse = [](QPointF phase) { return QPointF((phase * phaseSteps).toPoint()) / phaseSteps; };
        return Placement{scale, QTransform::fromTranslate(pixel.x(), pixel.y()), true,
                         seen.moves ? QPointF() : coarse(place - pixel)};
    }
    return Placement{scale, QTransform::fromScale(1 / scale.width(), 1 / scale.height()) * matrix};
}

} // namespace draw
