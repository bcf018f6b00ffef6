// Within a layer all strokes lie above all fills, so each path is written as a layer of its own.
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Shapes.h"

#include <numbers>

namespace swf {
namespace {

constexpr double curveTolerance = 0.05; // pixels; rounding to twips adds up to 0.036
// An edge stores its width less 2 in four bits: 15 + 2. Longer edges are split.
constexpr int widestEdgeField = 17;

QPoint inTwips(QPointF point)
{
    return {toTwips(point.x()), toTwips(point.y())};
}

struct Cubic {
    QPointF from, first, second, to;

    QPointF at(double t) const
    {
        const double u = 1 - t;
        return u * u * u * from + 3 * u * u * t * first + 3 * u * t * t * second + t * t * t * to;
    }

    QPointF slopeAt(double t) const
    {
        const double u = 1 - t;
        return 3 * (u * u * (first - from) + 2 * u * t * (second - first) + t * t * (to - second));
    }

    // The distance of the nearest quadratic falls with the cube of the number of pieces.
    int quadraticsNeeded() const
    {
        // This is how far a single quadratic may stray from the cubic. A distance of 1 pixel is 20
        // times the tolerance, whose cube root is 2.7, so three pieces are needed.
        const double distance = std::numbers::sqrt3 / 36 * QLineF(from + 3 * second, to + 3 * first).length();
        return std::max(1, rounded(std::ceil(std::cbrt(distance / curveTolerance)), 1, 256));
    }
};

// Writes one path as a layer with at most one fill and one stroke. writeStyles must come before
// writeEdges, whose records rely on the one-bit numbers declared there.
class PathWriter {
public:
    PathWriter(Output& out, const movie::Path& path)
        : out(out), path(path), filled(path.fill.style() != Qt::NoBrush), stroked(path.stroke && path.stroke->width > 0)
    {
    }

    void writeStyles(const PictureIds& pictureId)
    {
        // This is the count of fills, 0 or 1; the count of strokes below works likewise.
        out.u8(filled);
        if (filled)
            writeFill(out, path, pictureId);
        out.u8(stroked);
        if (stroked)
            writeStroke(out, *path.stroke);
        out.u8(0x11); // one bit names a fill, one a stroke
    }

    void writeEdges()
    {
        const int count = path.outline.elementCount();
        // Each round covers one subpath, from its move up to the next. Move, line, line, move,
        // line gives the elements 0 to 2 and then 3 to 4. A move that nothing follows is dropped.
        for (int first = 0, end = 1; first < count; first = end++) {
            while (end < count && !element(end).isMoveTo())
                ++end;
            if (end > first + 1)
                writeSubpath(first, end);
        }
    }

private:
    QPainterPath::Element element(int index) const { return path.outline.elementAt(index); }

    void writeSubpath(int first, int end)
    {
        const QPoint start = inTwips(element(first));
        moveTo(start);
        for (int index = first + 1; index < end; ++index) {
            // A curve takes up three elements. The two after the first are neither line nor curve
            // by type, so the loop passes over them.
            if (element(index).isLineTo())
                lineTo(inTwips(element(index)));
            else if (element(index).isCurveTo())
                cubicTo({element(index - 1), element(index), element(index + 1), element(index + 2)});
        }
        if (stroked && !hasEdge) // a dot, which rounding mustn't swallow
            lineTo(start + QPoint(1, 0));
        // Qt closes an open subpath when filling it but not when stroking it. The closing edge is
        // therefore written with the stroke switched off; the next moveTo switches it on again.
        if (filled && position != start) {
            liftStroke();
            lineTo(start);
        }
    }

    void moveTo(QPoint point)
    {
        const int width = bitsFor({point.x(), point.y()});
        // Six bits: a clear one that marks a change, then the five flags. The fields must follow
        // in the order in which readChanges takes them: move, fill, stroke.
        out.bits(shape::Move | shape::RightFill | shape::Line, 6);
        out.bits(width, 5);
        writePoint(point, width);
        out.flag(filled);
        out.flag(stroked);
        position = point;
        hasEdge = false;
    }

    void liftStroke()
    {
        if (!stroked)
            return;
        out.bits(shape::Line, 6);
        out.flag(false);
    }

    void lineTo(QPoint to)
    {
        const QPoint step = to - position;
        // The extra 1 keeps the width at 2 or more, since a signed 1 takes two bits. Otherwise
        // beginEdge would store a negative number.
        const int width = bitsFor({step.x(), step.y(), 1});
        if (step.isNull())
            return;
        if (width > widestEdgeField) {
            // The first call moves `position`, so the second covers just the remainder. A step of
            // 100000 twips needs 18 bits and becomes two of 50000, which need 17.
            lineTo(position + step / 2);
            return lineTo(to);
        }
        beginEdge(true, width, to);
        const bool slanted = step.x() != 0 && step.y() != 0;
        out.flag(slanted);
        if (slanted)
            return writePoint(step, width);
        out.flag(step.x() == 0);
        // One of the two is zero, so the sum is the other with its sign: a step of (0, -40) writes
        // -40.
        out.bits(step.x() + step.y(), width);
    }

    void quadraticTo(QPoint control, QPoint to)
    {
        const QPoint toControl = control - position, fromControl = to - control;
        const int width = bitsFor({toControl.x(), toControl.y(), fromControl.x(), fromControl.y(), 1});
        // With the control point on either end, the curve is a straight line.
        if (toControl.isNull() || fromControl.isNull())
            return lineTo(to);
        if (width > widestEdgeField) {
            // Splits the curve at its middle. Both new control points must be worked out before
            // the first call, which changes `position`.
            const QPoint before = (position + control) / 2, after = (control + to) / 2;
            quadraticTo(before, (before + after) / 2);
            return quadraticTo(after, to);
        }
        beginEdge(false, width, to);
        writePoint(toControl, width);
        writePoint(fromControl, width);
    }

    void cubicTo(const Cubic& cubic)
    {
        const int pieces = cubic.quadraticsNeeded();
        for (int piece = 0; piece < pieces; ++piece) {
            const double begin = double(piece) / pieces, end = double(piece + 1) / pieces;
            // The control point is the mean of two guesses, one following the slope from each end
            // of the piece. Each reaches half the length of the piece in t, hence the 4 once they
            // are averaged.
            const QPointF bulge = (cubic.slopeAt(begin) - cubic.slopeAt(end)) / (4 * pieces);
            quadraticTo(inTwips((cubic.at(begin) + cubic.at(end)) / 2 + bulge), inTwips(cubic.at(end)));
        }
    }

    // Moves `position` to the end of the edge at once, so callers must have worked out their steps
    // beforehand.
    void beginEdge(bool straight, int width, QPoint to)
    {
        out.flag(true);
        out.flag(straight);
        out.bits(width - 2, 4);
        position = to;
        hasEdge = true;
    }

    void writePoint(QPoint point, int width)
    {
        out.bits(point.x(), width);
        out.bits(point.y(), width);
    }

    Output& out;
    const movie::Path& path;
    const bool filled, stroked;
    QPoint position;
    bool hasEdge = false;
};

bool isWinding(const movie::Path& path)
{
    return path.outline.fillRule() == Qt::WindingFill;
}

void writeLayers(Output& out, const std::vector<movie::Path>& paths, const PictureIds& pictureId)
{
    // A shape without paths still needs its empty style lists and index widths, because a reader
    // expects them before the edges.
    if (paths.empty())
        PathWriter(out, {}).writeStyles(pictureId);
    for (const movie::Path& path : paths) {
        // The first layer takes its styles from the head of the shape. Each later one announces
        // its own with this record, at which readChanges finishes the layer before.
        if (&path != &paths.front())
            out.bits(shape::NewStyles, 6);
        PathWriter writer(out, path);
        writer.writeStyles(pictureId);
        writer.writeEdges();
    }
    // Six clear bits end the records.
    out.bits(0, 6);
}

} // namespace

void writeShape(Output& file, int id, const movie::Shape& shape, const PictureIds& pictureId)
{
    const size_t winding = std::ranges::count_if(shape.paths, isWinding);
    Output body;
    body.u16(id);
    writeRect(body, shape.bounds);
    writeRect(body, shape.bounds);
    // The tag can state one rule only, so the majority decides and a tie falls to odd-even. With
    // two winding paths out of three, 4 > 3 sets the flag.
    body.u8(winding * 2 > shape.paths.size() ? shape::windingRule : 0);
    writeLayers(body, shape.paths, pictureId);

    // When the paths disagree, a note before the tag gives the rule of each, one byte per path.
    // This matches finishLayer only because each path is a layer of its own.
    if (winding != 0 && winding != shape.paths.size()) {
        Output rules;
        for (const movie::Path& path : shape.paths)
            rules.u8(isWinding(path));
        file.note(rules);
    }
    file.tag(Tag::DefineShape4, body);
}

} // namespace swf
