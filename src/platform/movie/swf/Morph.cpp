/*
 * Works out the states between two layers by interpolating their edges and styles. at() lets
 * Layer::towards() move the edges, mixes fills and strokes pair by pair with the between()
 * overloads, and has the layer build its paths. Finished shapes are kept by ratio, so asking again
 * for the same one returns the same shape.
 */
#include "platform/movie/swf/Morph.h"

#include "platform/movie/swf/Format.h"

namespace swf {
namespace {

QColor between(const QColor& from, const QColor& to, double part)
{
    const auto mixed = [part](int one, int other) { return qRound(std::lerp(double(one), double(other), part)); };
    return {mixed(from.red(), to.red()), mixed(from.green(), to.green()), mixed(from.blue(), to.blue()),
            mixed(from.alpha(), to.alpha())};
}

QTransform between(const QTransform& from, const QTransform& to, double part)
{
    return {std::lerp(from.m11(), to.m11(), part), std::lerp(from.m12(), to.m12(), part),
            std::lerp(from.m21(), to.m21(), part), std::lerp(from.m22(), to.m22(), part),
            std::lerp(from.dx(), to.dx(), part),   std::lerp(from.dy(), to.dy(), part)};
}

QBrush between(const QBrush& from, const QBrush& to, double part)
{
    // Brushes of different styles have nothing to mix, so the change happens at once, at the half.
    if (from.style() != to.style())
        return part < 0.5 ? from : to;
    if (from.style() == Qt::SolidPattern)
        return between(from.color(), to.color(), part);
    QBrush brush = from;
    // Stops are mixed in pairs, so their numbers must match; otherwise the start's stops stay and
    // only the transform changes. As the styles are equal here, the other brush has a gradient
    // whenever this one does.
    if (from.gradient() && from.gradient()->stops().size() == to.gradient()->stops().size()) {
        QGradient gradient = *from.gradient();
        const QGradientStops targets = to.gradient()->stops();
        QGradientStops stops = gradient.stops();
        for (qsizetype index = 0; index < stops.size(); ++index) {
            const QGradientStop& target = targets[index];
            stops[index] = {std::lerp(stops[index].first, target.first, part),
                            between(stops[index].second, target.second, part)};
        }
        gradient.setStops(stops);
        brush = QBrush(gradient);
    }
    brush.setTransform(between(from.transform(), to.transform(), part));
    return brush;
}

movie::Stroke between(const movie::Stroke& from, const movie::Stroke& to, double part)
{
    // What can't be interpolated, such as caps and joins, stays as at the start.
    movie::Stroke stroke = from;
    stroke.width = std::lerp(from.width, to.width, part);
    stroke.color = between(from.color, to.color, part);
    stroke.fill = between(from.fill, to.fill, part);
    return stroke;
}

} // namespace

Morph::Morph(Layer start, Layer end, Qt::FillRule rule) : start(std::move(start)), end(std::move(end)), rule(rule) {}

movie::ShapePtr Morph::at(int ratio)
{
    // A reference to the map's slot, which is null when the ratio is new. The last line fills it
    // through this same reference.
    movie::ShapePtr& state = states[ratio];
    if (state)
        return state;
    // The ratio 13107 gives 0.2, and 65535 gives exactly 1.
    const double part = double(ratio) / largestWord;
    Layer layer = start.towards(end, part);
    // If the lists differ in length, the surplus styles of the start stay as they are.
    for (size_t index = 0; index < std::min(start.fills.size(), end.fills.size()); ++index)
        layer.fills[index] = between(start.fills[index], end.fills[index], part);
    for (size_t index = 0; index < std::min(start.strokes.size(), end.strokes.size()); ++index)
        layer.strokes[index] = between(start.strokes[index], end.strokes[index], part);
    std::vector<movie::Path> paths;
    layer.appendPaths(paths, rule);
    const auto shape = std::make_shared<movie::Shape>(std::move(paths));
    shape->exact = true;
    return state = shape;
}

} // namespace swf
