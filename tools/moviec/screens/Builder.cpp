/*
 * Draws a tree of plain elements as layers and packs the layers of a clip into a movie definition.
 * draw() does the steps common to all elements and leaves the content to drawText(), drawClip() or
 * drawContent(); drawChildren() calls draw() again for each drawn child. A timeline passes down
 * from a clip to its content, drawings come back up, and a clip folds its own into a single layer.
 * Layers keep pointers to their nodes, so the tree has to outlive the drawing.
 */
#include "moviec/screens/Builder.h"

#include "moviec/screens/Arrange.h"
#include "moviec/screens/Motion.h"
#include "moviec/screens/Shapes.h"
#include "moviec/screens/Texts.h"

namespace moviec::screens {
namespace {

bool holdsChildren(const QString& tag)
{
    return tag == "clip" || tag == "group" || tag == "mask" || isArrangement(tag);
}

bool isClip(Attributes& element)
{
    // All are asked, so that all count as read.
    const int reasons = element.has("name") + element.has("class") + element.has("frames") + element.has("states");
    return reasons > 0 || element.node.tag == "clip" || element.node.tag == "mask";
}

bool isDrawn(const Node& node)
{
    return node.tag != "key" && node.tag != "label";
}

// <variants> is a clip with a state for each child that doesn't choose its own frames.
void rewriteVariants(Node& node)
{
    for (Node& child : node.children)
        rewriteVariants(child);
    if (node.tag != "variants")
        return;
    QStringList states;
    for (Node& child : node.children) {
        if (!isDrawn(child) || !child.get("on").isEmpty())
            continue;
        // Children labelled "up", "over hover" and not at all give states="up over:hover -" and
        // on="1", "2" and "3". The label is taken off the child, since it now names a state of the
        // clip.
        const QStringList labels = wordsOf(child.take("label"));
        states << (labels.isEmpty() ? "-" : labels.join(':'));
        child.set("on", QString::number(states.size()));
    }
    node.tag = "clip";
    node.set("states", states.join(' '));
}

void freezeAt(Drawing& drawing, int frame)
{
    std::erase_if(drawing.layers, [&](const Layer& layer) { return !layer.isOn(frame); });
    for (Layer& layer : drawing.layers) {
        layer.frames.clear();
        layer.poses = {{layer.poses.at(frame)}};
    }
}

// A plain group hands up its layers as they are, so a mask within it would surface here; a clip
// hides its masks behind its one layer.
void putUnderMask(Drawing& drawing, const Node& mask)
{
    for (Layer& layer : drawing.layers) {
        if (layer.isMask)
            layer.source->fail("a mask within a mask needs a clip of its own");
        layer.maskedBy = &mask;
    }
}

} // namespace

movie::SpritePtr Builder::build(const Node& clip)
{
    // A copy, since rewriteVariants() changes the tree.
    Node top = clip;
    rewriteVariants(top);
    const Drawing drawing = draw(top, {});
    const Layer& layer = drawing.layers.front();
    if (!std::holds_alternative<movie::SpritePtr>(*layer.definition) || layer.poses != Poses{})
        clip.fail(QString("this needs a <clip> around it: a class has no place or look of its own"));
    return std::get<movie::SpritePtr>(*layer.definition);
}

Drawing Builder::draw(const Node& node, const Timeline& timeline)
{
    Attributes element(node, vocabulary);
    const bool isText = node.tag == "text", hasTimeline = !isText && isClip(element);
    // A label needs an element with a timeline, and a drawn child one that holds children; a key
    // passes this check anywhere.
    for (const Node& child : node.children)
        if (child.tag == "label" ? !hasTimeline : isDrawn(child) && !holdsChildren(node.tag))
            child.fail(QString("<%1> can't stand in this <%2>").arg(child.tag, node.tag));

    Drawing drawing = isText ? drawText(element) : hasTimeline ? drawClip(element) : drawContent(element, timeline);
    if (element.has("box")) {
        const QPointF size = element.pair("box", {});
        drawing.box = {0, 0, size.x(), size.y()};
    }
    putInPlace(drawing, element, timeline);
    // The frames are chosen from the timeline of the clip around this element, not from its own.
    if (element.has("on"))
        drawing.limitTo(timeline.select(element.text("on"), node));
    if (element.has("preview") && !hasTimeline)
        node.fail("only a clip has a frame to preview");
    // Comes last, once every reader above has asked for its attributes.
    element.refuseUnread();
    return drawing;
}

Drawing Builder::drawClip(Attributes& element)
{
    Timeline timeline(element);
    Drawing content = drawContent(element, timeline);
    if (element.has("preview")) {
        // Looked up for the game as well; only the freezing is left to previews.
        const int frame = timeline.firstOf(element.text("preview"), element.node);
        if (purpose == Purpose::Preview) {
            freezeAt(content, frame);
            // The content has a single pose left, so the clip gets an empty timeline to match.
            timeline = {};
        }
    }
    return {{{.source = &element.node,
              .definition = assembly.clip(std::move(content.layers), timeline, element.text("class")),
              .name = element.text("name"),
              .isMask = element.node.tag == "mask"}},
            content.box};
}

Drawing Builder::drawText(Attributes& element)
{
    const auto [text, left] = readText(element, purpose);
    Drawing drawing{{}, text.box};
    // An empty text without a name gets no layer, but the drawing keeps its box.
    if (element.has("name") || !text.text.isEmpty())
        drawing.layers = {{.source = &element.node, .definition = assembly.text(text), .name = element.text("name")}};
    drawing.move({left, 0});
    return drawing;
}

Drawing Builder::drawContent(Attributes& element, const Timeline& timeline)
{
    const QString& tag = element.node.tag;
    if (holdsChildren(tag))
        return drawChildren(element, timeline);
    if (tag == "picture")
        return pictures.picture(element);
    if (tag == "piece")
        return pictures.piece(element);
    if (isShape(tag))
        return drawShape(element);
    element.node.fail(QString("there is no component <%1>").arg(tag));
}

Drawing Builder::drawChildren(Attributes& element, const Timeline& timeline)
{
    std::vector<Cell> cells;
    const Node* mask = nullptr;
    for (const Node& child : element.node.children) {
        if (!isDrawn(child))
            continue;
        cells.push_back({draw(child, timeline), {child.get("x").toDouble(), child.get("y").toDouble()}});
        // A mask covers the siblings after it up to the next mask: in mask A, b, c, mask D, e, the
        // layers of b and c go under A and those of e under D.
        if (child.tag == "mask")
            mask = &child;
        else if (mask)
            putUnderMask(cells.back().drawing, *mask);
    }
    if (isArrangement(element.node.tag))
        return arrange(std::move(cells), element);
    Drawing whole;
    for (Cell& cell : cells)
        whole.add(std::move(cell.drawing));
    return whole;
}

} // namespace moviec::screens
