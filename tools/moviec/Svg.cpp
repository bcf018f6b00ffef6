// What can be done with a drawing once it is read.
#include "moviec/Svg.h"

#include <QFont>
#include <QFontMetricsF>

namespace moviec {
namespace {

QColor faded(QColor color, double opacity)
{
    color.setAlphaF(float(color.alphaF() * opacity));
    return color;
}

// The gradient's own transform applies first, then the placement. A plain colour looks the same
// wherever it is placed, so it only fades.
QBrush placed(const QBrush& fill, const QTransform& transform, double opacity)
{
    if (fill.style() == Qt::NoBrush)
        return fill;
    if (!fill.gradient())
        return faded(fill.color(), opacity);
    QGradient gradient = *fill.gradient();
    QGradientStops stops = gradient.stops();
    for (QGradientStop& stop : stops)
        stop.second = faded(stop.second, opacity);
    gradient.setStops(stops);
    QBrush brush(gradient);
    brush.setTransform(fill.transform() * transform);
    return brush;
}

// The outline is a copy that shares nothing: measuring or drawing it leaves the drawing's own untouched.
movie::Path placed(const movie::Path& path, const QTransform& transform, double opacity)
{
    movie::Path result{{}, placed(path.fill, transform, opacity), path.stroke};
    result.outline.addPath(transform.map(path.outline));
    // addPath() brings over the outline's elements but not its fill rule.
    result.outline.setFillRule(path.outline.fillRule());
    if (result.stroke) {
        result.stroke->color = faded(result.stroke->color, opacity);
        // A stroke has one width, so uneven scaling is averaged: scaling by 2 and 8 has the
        // determinant 16, and a width of 1 becomes 4. A mirrored drawing has a negative
        // determinant, hence abs().
        result.stroke->width *= std::sqrt(std::abs(transform.determinant()));
    }
    return result;
}

// Sets the text at drawnSize and scales the outline down: a size of 12.8 gives a scale of 0.05.
// The shift for the alignment is measured before scaling, so a centred text 200 wide starts at
// -100, which ends up 5 left of the anchor.
movie::Path lettersOf(const SvgNode& text)
{
    constexpr int drawnSize = 256; // a font's size is a whole number, a text's need not be
    QFont font(text.format.font);
    font.setPixelSize(drawnSize);
    font.setWeight(QFont::Weight(text.format.weight));
    font.setItalic(text.format.italic);
    font.setHintingPreference(QFont::PreferNoHinting);
    const double width = QFontMetricsF(font).horizontalAdvance(text.text);
    const double share = text.format.align == Qt::AlignRight ? 1 : text.format.align == Qt::AlignHCenter ? 0.5 : 0;
    QPainterPath letters;
    letters.setFillRule(Qt::WindingFill);
    letters.addText(-width * share, 0, font, text.text);
    const double scale = text.format.size / drawnSize;
    return {QTransform(scale, 0, 0, scale, text.anchor.x(), text.anchor.y()).map(letters), text.format.color, {}};
}

// `transform` already contains the node's own, so each child puts its own in front. Opacities
// multiply on the way down: a path of 0.5 in a group of 0.5 gets 0.25. The list keeps the order of
// the document, and with it what covers what.
void collect(const SvgNode& node, const QTransform& transform, double opacity, std::vector<movie::Path>& paths)
{
    opacity *= node.opacity;
    if (node.kind == SvgNode::Kind::Path)
        paths.push_back(placed(node.path, transform, opacity));
    else if (node.kind == SvgNode::Kind::Text)
        paths.push_back(placed(lettersOf(node), transform, opacity));
    for (const SvgNode& child : node.children)
        collect(child, child.transform * transform, opacity, paths);
}

// Keeps the opacity of a plain fill and leaves unfilled paths unfilled. A gradient gives way to
// the plain colour; strokes and texts keep theirs.
void fillAll(SvgNode& node, const QColor& color)
{
    if (node.path.fill.style() != Qt::NoBrush)
        node.path.fill = faded(color, node.path.fill.color().alphaF());
    for (SvgNode& child : node.children)
        fillAll(child, color);
}

} // namespace

// Looks at the node itself first, then depth first in the order of the document. The pointer leads
// into this tree, so it lasts only as long as the nodes stay where they are.
const SvgNode* SvgNode::find(const QString& wanted) const
{
    if (id == wanted)
        return this;
    for (const SvgNode& child : children)
        if (const SvgNode* found = child.find(wanted))
            return found;
    return nullptr;
}

std::vector<movie::Path> SvgNode::flatten() const
{
    std::vector<movie::Path> paths;
    collect(*this, {}, 1, paths);
    return paths;
}

void SvgNode::recolor(const QString& className, QColor color)
{
    if (classes.contains(className))
        return fillAll(*this, color);
    for (SvgNode& child : children)
        child.recolor(className, color);
}

} // namespace moviec
