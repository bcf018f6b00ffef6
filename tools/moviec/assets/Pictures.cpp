/*
 * Turns drawings into still movie definitions and packs them for export. The usual path is to find
 * a group by its id, recolour a copy of it, flatten that to a shape, lay it into one-frame
 * sprites, and scale it into a box by its measured bounds. Finished sprites leave either as
 * members of one movie or as the class of a file of their own; both ways go through a copy that
 * bears the class name.
 */
#include "moviec/assets/Pictures.h"

namespace moviec {
namespace {

movie::SpritePtr exportedAs(const QString& name, const movie::SpritePtr& sprite)
{
    // Definitions are shared by pointer, so the name goes onto a copy and other users of the
    // sprite don't see it.
    movie::Sprite exported = *sprite;
    exported.className = name;
    return std::make_shared<movie::Sprite>(std::move(exported));
}

// As under the shade that all drawings use.
QColor inShade(const QColor& color)
{
    const QColor shade(0x3a, 0x14, 0x30);
    // Goes 26% of the way to the shade: a red of 255 becomes 255 - 0.26 * 197 = 203.78, rounded to
    // 204.
    const auto mixed = [](int own, int dark) { return qRound(std::lerp(own, dark, 0.26)); };
    return {mixed(color.red(), shade.red()), mixed(color.green(), shade.green()), mixed(color.blue(), shade.blue())};
}

} // namespace

const SvgNode& drawingOf(Workbench& bench, const QString& file, const QString& id)
{
    const Svg& svg = bench.svg(file);
    // An empty id is never looked up; it ends in the same error as an unknown one.
    const SvgNode* drawing = id.isEmpty() ? nullptr : svg.root.find(id);
    if (!drawing)
        throw Error(svg.file, 0, QString("nothing is called \"%1\"").arg(id));
    return *drawing;
}

Colors colorsOf(const Value& art)
{
    Colors colors;
    for (const char* name : {"main", "second", "skin_color", "hair_color_1", "hair_color_2"}) {
        if (!art.has(name))
            continue;
        colors[name] = QColor::fromString(art[name].toString());
        if (!colors[name].isValid())
            throw Error("world", 0, QString("\"%1\" is no colour").arg(art[name].toString()));
    }
    return colors;
}

SvgNode recolored(SvgNode drawing, const Colors& colors)
{
    for (auto color = colors.cbegin(); color != colors.cend(); ++color) {
        drawing.recolor(color.key(), *color);
        drawing.recolor(color.key() + "_far", inShade(*color));
    }
    return drawing;
}

movie::ShapePtr shapeOf(const SvgNode& drawing)
{
    return std::make_shared<movie::Shape>(drawing.flatten());
}

movie::Track still(movie::Definition definition, const QTransform& matrix, const QString& name)
{
    return {std::move(definition), name, 1, 1, {{1, matrix}}};
}

movie::SpritePtr stack(std::vector<movie::Track> layers)
{
    return std::make_shared<movie::Sprite>(movie::Sprite{1, std::move(layers)});
}

QRectF boundsOf(const movie::Definition& definition, const QTransform& matrix)
{
    QRectF bounds;
    if (const auto* shape = std::get_if<movie::ShapePtr>(&definition)) {
        for (const movie::Path& path : (*shape)->paths) {
            // A stroke reaches half its width beyond the outline, at the mean scale of the matrix:
            // a width of 3 at double size adds 3 on each side.
            const double rim = path.stroke ? path.stroke->width * std::sqrt(std::abs(matrix.determinant())) / 2 : 0;
            bounds |= matrix.map(path.outline).boundingRect().adjusted(-rim, -rim, rim, rim);
        }
    } else if (const auto* sprite = std::get_if<movie::SpritePtr>(&definition)) {
        // Only what stands on frame 1 counts, at its first key. The child's own matrix applies
        // before the outer one.
        for (const movie::Track& track : (*sprite)->tracks)
            if (track.first == 1)
                bounds |= boundsOf(track.definition, track.keys.front().matrix * matrix);
    }
    return bounds;
}

movie::SpritePtr fitted(const movie::Definition& definition, const QRectF& box, Qt::Alignment place)
{
    const QRectF bounds = boundsOf(definition);
    // Without a width or a height there is nothing to scale by, and the division below could be by
    // zero.
    if (bounds.isEmpty())
        return stack();
    // The tighter side decides: bounds of 50 by 100 in a box of 94 by 94 get min(1.88, 0.94) =
    // 0.94.
    const double scale = std::min(box.width() / bounds.width(), box.height() / bounds.height());
    QPointF shift = box.center() - bounds.center() * scale;
    if (place & Qt::AlignBottom)
        shift.setY(box.bottom() - bounds.bottom() * scale);
    return stack({still(definition, QTransform(scale, 0, 0, scale, shift.x(), shift.y()))});
}

movie::SpritePtr iconOf(const movie::Definition& definition)
{
    return fitted(definition, {3, 3, 94, 94});
}

movie::Movie movieOf(const Members& members)
{
    movie::Movie movie;
    std::vector<movie::Track> children;
    for (const auto& [name, sprite] : members) {
        movie.classes[name] = exportedAs(name, sprite);
        children.push_back(still(movie.classes[name], {}, name));
    }
    movie.root = stack(std::move(children));
    return movie;
}

void writeClass(Workbench& bench, const QString& name, const movie::SpritePtr& sprite)
{
    movie::Movie movie;
    movie.root = stack();
    movie.classes[name] = exportedAs(name, sprite);
    bench.write("app/game/" + name + ".swf", movie);
}

} // namespace moviec
