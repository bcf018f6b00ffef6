/*
 * Finds art in SVG drawings and makes it a `Drawing` of the size asked for. `picture` gets its art
 * from `source`, takes groups out, recolours, cuts named parts into layers, fits the result and at
 * last turns the named layers into clips; the order matters, as later steps work on what earlier
 * ones left. `piece` looks for a stretch rule in the comments from its group outwards, and
 * stretches before it recolours. Both change copies, not the workbench's drawings.
 */
#include "moviec/screens/Pictures.h"

#include "moviec/assets/Pictures.h"
#include "moviec/screens/Figures.h"
#include "moviec/screens/Stretch.h"

#include <QFileInfo>

namespace moviec::screens {
namespace {

// Ware, item, skill and kit art is measured by this square and not by its bounds, so a small icon
// stays small beside a large one.
const QRectF iconBox(0, 0, 100, 100);
const QHash<QString, QString> iconSheets{{"item", "items/items.svg"}, {"skill", "skills/skills.svg"}};
const QString goods = "../world/items";

// Searches depth first. On success `ancestry` leads from the root to the node; on failure it is as
// it was, so that one list can serve a search through several files.
bool descend(std::vector<const SvgNode*>& ancestry, const SvgNode& node, const QString& id)
{
    ancestry.push_back(&node);
    if (node.id == id ||
        std::ranges::any_of(node.children, [&](const SvgNode& child) { return descend(ancestry, child, id); }))
        return true;
    ancestry.pop_back();
    return false;
}

// `flatten` leaves out the transform of the node it is called on; a group around that node makes
// the transform count.
SvgNode groupAround(SvgNode node)
{
    SvgNode group;
    group.children.push_back(std::move(node));
    return group;
}

bool hasClass(const SvgNode& node, const QString& name)
{
    return node.classes.contains(name) ||
           std::ranges::any_of(node.children, [&](const SvgNode& child) { return hasClass(child, name); });
}

bool isPaintedIn(const SvgNode& node, const QColor& color)
{
    // `rgb()` ignores alpha, so a half clear jade still counts as jade. Gradients don't count.
    const auto holds = [&](const QColor& paint) { return paint.rgb() == color.rgb(); };
    return (node.path.fill.style() == Qt::SolidPattern && holds(node.path.fill.color())) ||
           (node.path.stroke && holds(node.path.stroke->color)) ||
           std::ranges::any_of(node.children, [&](const SvgNode& child) { return isPaintedIn(child, color); });
}

void swapColors(SvgNode& node, const QHash<QRgb, QColor>& swaps)
{
    const auto swapped = [&](const QColor& color) {
        // One lookup per paint, so "jade:plum plum:jade" trades the two instead of chaining. The
        // alphas multiply: a paint at 128 swapped for an opaque colour stays at 128.
        QColor result = swaps.value(color.rgb(), color.rgb());
        result.setAlpha(result.alpha() * color.alpha() / 255);
        return result;
    };
    if (node.path.fill.style() == Qt::SolidPattern)
        node.path.fill = swapped(node.path.fill.color());
    if (node.path.stroke)
        node.path.stroke->color = swapped(node.path.stroke->color);
    for (SvgNode& child : node.children)
        swapColors(child, swaps);
}

// "main:gold" fills a class; "jade:plum" swaps a colour, with its dark and light shades.
void recolor(SvgNode& art, Attributes& element)
{
    const Vocabulary& palette = element.vocabulary;
    QHash<QRgb, QColor> swaps;
    for (const QString& change : wordsOf(element.text("recolor"))) {
        const QString from = change.section(':', 0, 0), to = change.section(':', 1);
        const QColor color = element.colorCalled(to);
        // A colour of the palette goes before a class of the same name.
        if (palette.color(from).isValid()) {
            bool isFound = false;
            for (const char* shade : {"", "-dark", "-light"}) {
                // One painted shade is enough. A shade that the new colour lacks isn't swapped.
                isFound |= palette.color(from + shade).isValid() && isPaintedIn(art, palette.color(from + shade));
                if (palette.color(from + shade).isValid() && palette.color(to + shade).isValid())
                    swaps[palette.color(from + shade).rgb()] = palette.color(to + shade);
            }
            if (!isFound)
                element.node.fail(QString("nothing in this picture is painted in '%1'").arg(from));
        } else if (hasClass(art, from)) {
            art.recolor(from, color);
        } else {
            element.node.fail(QString("'%1' is neither a colour nor a class of this picture").arg(from));
        }
    }
    if (!swaps.isEmpty())
        swapColors(art, swaps);
}

bool removeGroup(SvgNode& node, const QString& id)
{
    // Removes all children with that id on the first level where one is found; deeper levels are
    // searched only when this one has none. `node` itself is not looked at.
    return std::erase_if(node.children, [&](const SvgNode& child) { return child.id == id; }) ||
           std::ranges::any_of(node.children, [&](SvgNode& child) { return removeGroup(child, id); });
}

// Cuts a drawing, back to front, into the groups that get a name and the art between them.
void cutIntoLayers(const SvgNode& group, const QHash<QString, QString>& names, const QTransform& matrix,
                   std::vector<Layer>& layers)
{
    for (const SvgNode& child : group.children) {
        const auto holds = [&](const QString& id) { return child.id != id && child.find(id); };
        // Opens an unnamed group that has a named one inside, and hands its transform down. A
        // named group stays whole, so a named part within it gets no layer of its own.
        if (std::any_of(names.keyBegin(), names.keyEnd(), holds) && !names.contains(child.id)) {
            cutIntoLayers(child, names, child.transform * matrix, layers);
            continue;
        }
        layers.push_back({.art = groupAround(child).flatten(), .name = names.value(child.id)});
        transformArt(layers.back().art, matrix);
    }
}

// Keeps the proportions, and the middle of the room that it is given.
void fit(Drawing& drawing, Attributes& element)
{
    const double size = element.number("size", 0);
    QSizeF room(element.number("width", size), element.number("height", size));
    const QRectF box = drawing.box;
    if (room.isNull() || box.isEmpty())
        return;
    const double byWidth = room.width() / box.width(), byHeight = room.height() / box.height();
    // A side left out counts as 0, so the larger ratio is that of the given side: a box of 100 by
    // 50 with width 200 alone gets scale 2, and the next line makes the room 200 by 100. In a room
    // of 200 by 200 the smaller ratio, 2 and not 4, keeps the drawing inside.
    const double scale = room.isEmpty() ? std::max(byWidth, byHeight) : std::min(byWidth, byHeight);
    room = room.expandedTo(box.size() * scale);
    const QPointF corner = QRectF({}, room).center() - box.center() * scale;
    drawing.place({{Pose{QTransform(scale, 0, 0, scale, corner.x(), corner.y())}}});
    drawing.box = {{}, room};
}

} // namespace

Pictures::Ancestry Pictures::inFile(const QString& file, const QString& id, const Node& where)
{
    Ancestry ancestry;
    // The pointers lead into the drawing that `bench.svg` hands out and hold as long as that does;
    // callers copy the node before they change it.
    if (id.isEmpty() || !descend(ancestry, bench.svg(file).root, id))
        where.fail(QString("%1 has no '%2'").arg(file, id));
    return ancestry;
}

Pictures::Ancestry Pictures::inKit(const QString& id, const Node& where)
{
    Ancestry ancestry;
    for (const QString& file : bench.list("kit", "*.svg"))
        if (descend(ancestry, bench.svg("kit/" + QFileInfo(file).fileName()).root, id))
            return ancestry;
    where.fail(QString("the kit has no '%1'").arg(id));
}

// As the world has it, so that a screen can't show another than the player gets.
SvgNode Pictures::ware(const QString& id, const Node& where)
{
    for (const QString& file : bench.list(goods, "*.json"))
        for (const Value& record : bench.json(goods + '/' + file))
            if (record["id"] == id)
                return recolored(*inFile(iconSheets["item"], record["picture"].toString(), where).back(),
                                 colorsOf(record));
    where.fail(QString("the world has no '%1'").arg(id));
}

Pictures::Source Pictures::source(Attributes& element)
{
    const Node& where = element.node;
    const QString src = element.required("src"), kind = src.section(':', 0, 0), id = src.section(':', 1);
    if (kind == "ware")
        return {ware(id, where), iconBox};
    if (iconSheets.contains(kind))
        return {*inFile(iconSheets[kind], id, where).back(), iconBox};
    // What has neither a known kind nor ".svg" is the id of a group in the kit.
    if (kind != "place" && !src.contains(".svg"))
        return {*inKit(src, where).back(), iconBox};

    const QString file =
        element.vocabulary.locate(kind == "place" ? "places/" + id + ".svg" : src.section('#', 0, 0), where);
    if (!src.contains('#'))
        return {groupAround(bench.svg(file).root), {{}, bench.svg(file).size}};
    const Ancestry ancestry = inFile(file, src.section('#', 1), where);
    SvgNode art = *ancestry.back();
    // Goes from the nearest group out to the root, so that the art stands where it does in the
    // whole drawing. The box stays null, and `picture` measures the bounds instead.
    for (auto outer = ancestry.rbegin() + 1; outer != ancestry.rend(); ++outer)
        art.transform *= (*outer)->transform;
    return {groupAround(std::move(art))};
}

Drawing Pictures::picture(Attributes& element)
{
    if (const QString src = element.required("src"); src.startsWith("figure:")) {
        Drawing figure = stillFigure(bench, wordsOf(src.section(':', 1)), element);
        fit(figure, element);
        return figure;
    }
    auto [art, box] = source(element);
    for (const QString& id : wordsOf(element.text("without")))
        if (!removeGroup(art, id))
            element.node.fail(QString("the picture has no '%1'").arg(id));
    recolor(art, element);

    QHash<QString, QString> names;
    for (const QString& part : wordsOf(element.text("parts"))) {
        const QString id = part.section(':', 0, 0);
        if (!art.find(id))
            element.node.fail(QString("the picture has no '%1'").arg(id));
        // "lid:cover" gives the group "lid" the name "cover"; a bare "lid" keeps its id as the
        // name.
        names[id] = part.section(':', -1);
    }
    Drawing drawing{{}, box.isNull() ? boundsOf(art.flatten()) : box};
    cutIntoLayers(art, names, {}, drawing.layers);
    // Fitting comes before the clips are made: loose art takes the scale into its outlines,
    // whereas a clip would carry it as a pose.
    fit(drawing, element);
    for (Layer& layer : drawing.layers) {
        layer.source = &element.node;
        if (!layer.name.isEmpty())
            layer.definition = assembly.clip({{.art = std::move(layer.art)}}, {});
    }
    return drawing;
}

Drawing Pictures::piece(Attributes& element)
{
    const Node& where = element.node;
    const QString src = element.required("src");
    const Ancestry ancestry =
        src.contains('#') ? inFile(element.vocabulary.locate(src.section('#', 0, 0), where), src.section('#', 1), where)
                          : inKit(src, where);
    std::optional<StretchRule> rule;
    // Starts at the group itself and goes outwards, so the nearest rule wins.
    for (auto node = ancestry.rbegin(); node != ancestry.rend() && !rule; ++node)
        rule = StretchRule::inComment((*node)->comment);
    if (!rule)
        where.fail(QString("no comment gives the size of '%1'").arg(src));

    const QSizeF size(element.number("width", rule->size.width()), element.number("height", rule->size.height()));
    if (size != rule->size && !rule->lines)
        where.fail(QString("'%1' doesn't stretch").arg(src));
    SvgNode art = stretched(*ancestry.back(), *rule, size);
    recolor(art, element);
    // The box is the size asked for, even where the art reaches beyond it.
    return Drawing::of(where, art.flatten(), {{}, size});
}

} // namespace moviec::screens
