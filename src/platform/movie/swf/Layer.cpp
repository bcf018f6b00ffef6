/*
 * Gathers loose edges into runs that share a pen and turns these into painter paths. The style
 * lists must be filled first, then begin() sets a position and a pen, and addCurve() appends edges
 * from there. appendPaths() sorts the runs by fill and by stroke, and the helpers chain them into
 * outlines. Coordinates stay whole twips until an outline is built, so that end points can be
 * compared exactly.
 */
#include "platform/movie/swf/Layer.h"

#include "platform/movie/swf/Format.h"

namespace swf {
namespace {

QPointF inPixels(QPoint twips)
{
    return QPointF(twips) / twipsPerPixel;
}

std::pair<int, int> keyOf(QPoint point)
{
    return {point.x(), point.y()};
}

movie::Stroke underlap(const QBrush& fill)
{
    constexpr double width = 1.5; // covers every pixel that the edge crosses
    return {fill.color(), 0, Qt::RoundJoin, Qt::FlatCap, fill, true, width};
}

} // namespace

void Layer::begin(QPoint from, Pen pen)
{
    // A style beyond its list becomes 0, none. This is why appendPaths() can use the numbers as
    // indices without a check, and why the lists have to be complete before this call.
    const auto known = [](size_t style, const auto& styles) { return style <= styles.size() ? style : 0; };
    position = from;
    // The run is only made by the first edge. So no run is empty, which startOf() and endOf() rely
    // on.
    nextPen = {known(pen.leftFill, fills), known(pen.rightFill, fills), known(pen.stroke, strokes)};
}

void Layer::addCurve(QPoint control, QPoint to)
{
    // Without a begin() before the first edge there would be no run for the last line to extend.
    if (nextPen)
        runs.push_back({*std::exchange(nextPen, {}), edges.size()});
    edges.push_back({std::exchange(position, to), control, to});
    runs.back().end = edges.size();
}

// Runs, styles and surplus edges are taken over from this layer; only edges that both layers have
// are moved.
Layer Layer::towards(const Layer& other, double part) const
{
    const auto between = [part](QPoint from, QPoint to) {
        return QPoint(qRound(std::lerp(double(from.x()), double(to.x()), part)),
                      qRound(std::lerp(double(from.y()), double(to.y()), part)));
    };
    // A straight edge that turns into a curve needs a control point that keeps it straight at
    // first, and its middle does. From a line (0, 0) to (100, 0) towards a curve with control (50,
    // 40), the control is (50, 20) halfway.
    const auto bend = [](const Edge& edge) { return edge.isStraight() ? (edge.from + edge.to) / 2 : edge.control; };
    Layer layer = *this;
    for (size_t index = 0; index < std::min(edges.size(), other.edges.size()); ++index) {
        const Edge &from = edges[index], &to = other.edges[index];
        Edge& edge = layer.edges[index];
        edge.from = between(from.from, to.from);
        edge.to = between(from.to, to.to);
        // Two straight edges keep `control` equal to `to`, or isStraight() would no longer hold.
        edge.control = from.isStraight() && to.isStraight() ? edge.to : between(bend(from), bend(to));
    }
    return layer;
}

QPoint Layer::startOf(const Run& run) const
{
    return run.backwards ? edges[run.end - 1].to : edges[run.first].from;
}

QPoint Layer::endOf(const Run& run) const
{
    return run.backwards ? edges[run.first].from : edges[run.end - 1].to;
}

// Goes on from the outline's current point, so the caller must have moved to startOf() the run.
// Backwards, the edges come last to first and each ends at its `from`; the control point serves
// both directions.
void Layer::trace(QPainterPath& outline, const Run& run) const
{
    for (size_t step = 0; step < run.end - run.first; ++step) {
        const Edge& edge = edges[run.backwards ? run.end - 1 - step : run.first + step];
        const QPointF to = inPixels(run.backwards ? edge.from : edge.to);
        if (edge.isStraight())
            outline.lineTo(to);
        else
            outline.quadTo(inPixels(edge.control), to);
    }
}

QPainterPath Layer::separately(const Runs& some) const
{
    QPainterPath outline;
    for (const Run& run : some) {
        outline.moveTo(inPixels(startOf(run)));
        trace(outline, run);
    }
    return outline;
}

// A stroke goes on, with a join, where only the fills beside it change.
QPainterPath Layer::inSequence(const Runs& some) const
{
    QPainterPath outline;
    // Empty at first, which equals no point, so the first run always begins a subpath.
    std::optional<QPoint> reached;
    for (const Run& run : some) {
        if (reached != startOf(run))
            outline.moveTo(inPixels(startOf(run)));
        trace(outline, run);
        reached = endOf(run);
    }
    return outline;
}

// The runs around a fill come in any order: each goes on with one that starts where it ends.
QPainterPath Layer::inLoops(const Runs& some) const
{
    std::multimap<std::pair<int, int>, const Run*> unused;
    for (const Run& run : some)
        unused.emplace(keyOf(startOf(run)), &run);

    QPainterPath outline;
    while (!unused.empty()) {
        auto next = unused.begin();
        const QPoint start = startOf(*next->second);
        outline.moveTo(inPixels(start));
        while (next != unused.end()) {
            const Run& run = *next->second;
            // `run` stays valid after this, as it refers to an element of `some` and not to the
            // map.
            unused.erase(next);
            trace(outline, run);
            // A loop ends when it is back at its start, or when no unused run goes on from here.
            // An open one needs no closing edge, since filling closes it.
            next = endOf(run) == start ? unused.end() : unused.find(keyOf(endOf(run)));
        }
    }
    return outline;
}

// Whether the one stroke runs all around the one fill, but for the straight edges that close open subpaths.
bool Layer::isOnePath() const
{
    if (fills.size() != 1 || strokes.size() != 1)
        return false;
    if (!std::ranges::all_of(runs, [](const Run& run) { return run.pen.rightFill && !run.pen.leftFill; }))
        return false;
    for (auto run = runs.begin(); run != runs.end(); ++run) {
        const QPoint start = startOf(*run), end = endOf(*run);
        if (!run->pen.stroke)
            return false;
        if (start == end)
            continue;
        // A stroked run that stays open must be followed by a single straight edge without a
        // stroke, back to its start. For a stroke (0, 0), (100, 0), (100, 100), that is the edge
        // from (100, 100) to (0, 0). Filling the stroke's outline adds the same edge by itself.
        if (++run == runs.end() || run->pen.stroke || run->end != run->first + 1)
            return false;
        if (!edges[run->first].isStraight() || startOf(*run) != end || endOf(*run) != start)
            return false;
    }
    return true;
}

// Where two opaque fills meet, each covers a part of the pixels between them, and the background would shine through.
// So the lower one goes on a little under the upper one.
Layer::Runs Layer::coveredEdges(size_t lower) const
{
    Runs covered;
    if (!fills[lower].isOpaque())
        return covered;
    for (const Run& run : runs) {
        const auto [left, right] = std::minmax(run.pen.leftFill, run.pen.rightFill);
        // `lower` counts from 0 but pens count from 1. For `lower` 0, an edge between fills 1 and
        // 2 is taken, while for `lower` 1 it isn't, as that fill is the upper one there.
        if (left == lower + 1 && right > left && fills[right - 1].isOpaque())
            covered.push_back(run);
    }
    return covered;
}

void Layer::appendPaths(std::vector<movie::Path>& paths, Qt::FillRule rule) const
{
    const auto append = [&](QPainterPath outline, const QBrush& fill, std::optional<movie::Stroke> stroke) {
        if (outline.isEmpty())
            return;
        outline.setFillRule(rule);
        paths.push_back({std::move(outline), fill, stroke});
    };
    if (fills.empty() && strokes.empty())
        return append(separately(runs), {}, {}); // nothing is seen, but it has bounds

    std::vector<Runs> around(fills.size()), along(strokes.size());
    for (const Run& run : runs) {
        const auto [left, right, stroke] = run.pen;
        // An edge with the same fill on both sides lies within it and is no part of its outline.
        if (right && right != left)
            around[right - 1].push_back(run);
        // Turned around, the run has its fill on the right like the others. So the loops around a
        // fill agree in direction, which the winding rule depends on.
        if (left && left != right)
            around[left - 1].push_back({run.pen, run.first, run.end, true});
        if (stroke)
            along[stroke - 1].push_back(run);
    }
    if (isOnePath())
        return append(separately(along[0]), fills[0], strokes[0]);
    for (size_t index = 0; index < fills.size(); ++index) {
        // An empty brush is skipped here rather than left out of the list, because the pens refer
        // to fills by position.
        if (fills[index].style() == Qt::NoBrush)
            continue;
        append(inLoops(around[index]), fills[index], {});
        // Comes after its own fill and before the next ones, so that the upper fill hides the part
        // that reaches into it.
        append(inSequence(coveredEdges(index)), {}, underlap(fills[index]));
    }
    for (size_t index = 0; index < strokes.size(); ++index)
        append(inSequence(along[index]), {}, strokes[index]);
}

} // namespace swf
