/*
 * Decodes the edge records of shapes, morphs and glyphs. Styles come first, then the bit widths of
 * the numbers that select them, then a run of records that either draw an edge or change the pen.
 * Edges collect in a layer under the current pen; new styles or the end of a shape turn that layer
 * into paths and start an empty one. A morph skips that last step and hands over its two layers as
 * they are. Position, pen and widths carry over from record to record, so everything must be read
 * strictly in order.
 */
#include "platform/movie/swf/Layer.h"
#include "platform/movie/swf/Morph.h"
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Shapes.h"

namespace swf {
namespace {

class ShapeReader {
public:
    ShapeReader(Input& in, int version, Dictionary& dictionary) : in(in), version(version), dictionary(dictionary) {}

    std::vector<movie::Path> readShape(Input note)
    {
        rules = note;
        readRect(in); // bounds follow from the paths
        if (version == 4) {
            readRect(in);
            // Only version 4 states a fill rule. It serves as the fallback for layers that the
            // note doesn't cover.
            usualRule = in.u8() & shape::windingRule ? Qt::WindingFill : Qt::OddEvenFill;
        }
        readStyles();
        return readRecords();
    }

    std::shared_ptr<Morph> readMorph()
    {
        const bool isExtended = version == 4;
        for (int rects = isExtended ? 4 : 2; rects > 0; --rects)
            readRect(in);
        if (isExtended)
            in.skip(1);
        const quint32 length = in.u32();
        // A second cursor, which jumps over the styles and the start edges. The length counts from
        // just after its own field: 40 means that the end edges begin 40 bytes on.
        Input endEdges = in;
        endEdges.skip(length);

        ShapeReader end(endEdges, version, dictionary);
        // Each entry holds the start and the end state together. Filling both layers side by side
        // keeps a style number meaning the same in both.
        for (int left = readStyleCount(); left > 0; --left) {
            const auto [atStart, atEnd] = readMorphingFill(in, dictionary);
            layer.fills.push_back(atStart);
            end.layer.fills.push_back(atEnd);
        }
        for (int left = readStyleCount(); left > 0; --left) {
            const auto [atStart, atEnd] = readMorphingStroke(in, isExtended, dictionary);
            layer.strokes.push_back(atStart);
            end.layer.strokes.push_back(atEnd);
        }
        readIndexWidths();
        readEdges();
        end.readIndexWidths();
        end.readEdges();
        return std::make_shared<Morph>(std::move(layer), std::move(end.layer), usualRule);
    }

    std::vector<movie::Path> readGlyph()
    {
        // Glyphs bring no styles, so a single black fill stands in, for their edges to select as
        // number 1.
        layer.fills = {Qt::black};
        readIndexWidths();
        return readRecords();
    }

private:
    int readStyleCount()
    {
        int count = in.u8();
        // From version 2 on, 255 announces a 16-bit count. In version 1 it is the count itself.
        if (count == 0xff && version > 1)
            count = in.u16();
        // Spent before any style is read, so an excessive count is charged up front.
        dictionary.budget.edges.spend(count);
        return count;
    }

    void readStyles()
    {
        for (int left = readStyleCount(); left > 0; --left)
            layer.fills.push_back(readFill(in, version, dictionary));
        for (int left = readStyleCount(); left > 0; --left)
            layer.strokes.push_back(readStroke(in, version, dictionary));
        readIndexWidths();
    }

    void readIndexWidths()
    {
        // The high half is the width for fills, the low half that for strokes: 0x32 gives 3 bits
        // and 2 bits.
        const int widths = in.u8();
        fillWidth = widths >> 4;
        strokeWidth = widths & 0x0f;
    }

    std::vector<movie::Path> readRecords()
    {
        readEdges();
        finishLayer();
        return std::move(paths);
    }

    void readEdges()
    {
        layer.begin(position, pen);
        // A set bit starts an edge. A clear bit is followed by five flags for changes, and if
        // these are all zero the run ends.
        for (;;) {
            dictionary.budget.edges.spend();
            if (in.flag())
                readEdge();
            else if (const quint32 changes = in.bits(5))
                readChanges(changes);
            else
                break;
        }
    }

    void readChanges(quint32 changes)
    {
        if (changes & shape::Move) {
            const int width = int(in.bits(5));
            // A move is absolute, so the position returns to the origin before the step is added.
            position = {};
            advance(width);
        }
        // The old numbers mean nothing in the new lists. Those read below already refer to the new
        // styles, yet are still stored in the old widths.
        if (changes & shape::NewStyles)
            pen = {};
        if (changes & shape::LeftFill)
            pen.leftFill = in.bits(fillWidth);
        if (changes & shape::RightFill)
            pen.rightFill = in.bits(fillWidth);
        if (changes & shape::Line)
            pen.stroke = in.bits(strokeWidth);
        if (changes & shape::NewStyles) {
            // The old layer must be finished first, because readStyles appends to the lists of the
            // current one.
            finishLayer();
            readStyles();
        }
        layer.begin(position, pen);
    }

    void readEdge()
    {
        const bool straight = in.flag();
        // The width is stored less 2, so four bits cover 2 to 17.
        const int width = int(in.bits(4)) + 2;
        if (!straight) {
            // The control point is relative to the current position, and the end point to the
            // control point. Hence two advances, in this order.
            const QPoint control = advance(width);
            layer.addCurve(control, advance(width));
        } else if (in.flag()) {
            layer.addLine(advance(width));
        } else {
            const bool vertical = in.flag();
            const int length = in.signedBits(width);
            layer.addLine(advance(vertical ? QPoint(0, length) : QPoint(length, 0)));
        }
    }

    QPoint advance(int width)
    {
        const int x = in.signedBits(width), y = in.signedBits(width);
        return advance(QPoint(x, y));
    }

    QPoint advance(QPoint step)
    {
        position += step;
        if (std::max(std::abs(position.x()), std::abs(position.y())) > limit::reach * twipsPerPixel)
            throw Refusal{"a shape is absurdly large"};
        return position;
    }

    void finishLayer()
    {
        // The note holds one byte for each layer, in order. Once it runs out, the usual rule
        // applies.
        const Qt::FillRule rule = rules.atEnd() ? usualRule : rules.u8() ? Qt::WindingFill : Qt::OddEvenFill;
        std::exchange(layer, {}).appendPaths(paths, rule);
    }

    Input& in;
    const int version;
    Dictionary& dictionary;
    Input rules;
    Qt::FillRule usualRule = Qt::OddEvenFill;
    int fillWidth = 0, strokeWidth = 0;
    QPoint position;
    Layer::Pen pen;
    Layer layer;
    std::vector<movie::Path> paths;
};

} // namespace

movie::ShapePtr readShape(TagInput& tag, int version, Dictionary& dictionary)
{
    const auto shape = std::make_shared<movie::Shape>(ShapeReader(tag.body, version, dictionary).readShape(tag.note));
    shape->exact = !dictionary.isOwnArt;
    return shape;
}

std::shared_ptr<Morph> readMorph(TagInput& tag, Dictionary& dictionary)
{
    return ShapeReader(tag.body, tag.code == Tag::DefineMorph2 ? 4 : 3, dictionary).readMorph();
}

QPainterPath readGlyph(Input in, Dictionary& dictionary)
{
    const std::vector<movie::Path> paths = ShapeReader(in, 1, dictionary).readGlyph();
    // Only the outline of the first path is used. A glyph without edges, such as a space, may have
    // none.
    return paths.empty() ? QPainterPath() : paths.front().outline;
}

} // namespace swf
