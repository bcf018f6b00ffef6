/*
 * Poses figures made of flat parts. The static makers fill `parts`, `pivots` and `order` from JSON
 * rules and from drawings or ready pieces, and the const methods only read them. `act` and
 * `picture` walk `order` from back to front, ask `isDrawn` whether a part shows and `place` where
 * it stands. `place` remembers its matrices in a hash that holds for one stance only, so every
 * stance needs a new one. Matrices multiply left to right, so `space` comes last.
 */
#include "moviec/assets/Figure.h"

#include "moviec/SvgSyntax.h"

namespace moviec {
namespace {

const QString posesFile = "figures/poses.json";
const QColor ink(0x1d, 0x1a, 0x22);

movie::ShapePtr oval(QPointF centre, double width, double height, const QColor& color)
{
    QPainterPath outline;
    outline.addEllipse(centre, width / 2, height / 2);
    return std::make_shared<movie::Shape>(std::vector<movie::Path>{{outline, color, {}}});
}

// A key for each frame in which the element differs from the frame before.
void addKey(movie::Track& track, const QTransform& matrix, bool shown)
{
    // A track comes in with `last` at 0 and gains one frame a call, so this must run for each
    // frame, changed or not. Three frames with the same matrix give one key on frame 1 and a
    // `last` of 3. A hidden element stays in place with alpha 0.
    movie::Key key{++track.last, matrix};
    key.color.multiplier[3] = shown ? 1 : 0;
    if (track.keys.empty() || track.keys.back().matrix != key.matrix || track.keys.back().color != key.color)
        track.keys.push_back(std::move(key));
}

} // namespace

Colors paletteCalled(Workbench& bench, const QString& name)
{
    if (name.isEmpty())
        return {};
    const Value palette = bench.json("figures/poses.json")["palettes"][name];
    if (palette.isNone())
        throw Error("figures/poses.json", 0, QString("there is no palette \"%1\"").arg(name));
    return {{"main", palette[0].toString()}, {"far", palette[1].toString()}, {"second", palette[2].toString()}};
}

QTransform fighterSpace(double shownAt)
{
    // Shown at 0.42, the scale is 1.05 / 0.42 = 2.5, and the negative x turns the figure to the
    // left. `shownAt` must not be 0.
    return QTransform::fromScale(-stageScale / shownAt, stageScale / shownAt);
}

movie::SpritePtr headAlone(const movie::SpritePtr& face)
{
    const QTransform neck = QTransform::fromTranslate(-4, 42);
    return stack({still(stack(), neck, "back_hair"), still(face, neck, "face"), still(stack(), neck, "hair")});
}

Figure::Figure(Workbench& bench, const QString& build)
{
    const Value rules = bench.json(posesFile)["builds"][build];
    parents = rules["parents"];
    poses = rules["poses"];
    order = rules["order"].toStringList();
    for (const auto& [part, pivot] : rules["pivots"].fields())
        pivots[part] = {pivot[0].toNumber(), pivot[1].toNumber()};
}

Figure Figure::holders(Workbench& bench)
{
    Figure figure(bench, "human");
    figure.named = true;
    const SvgNode& sticks = bench.svg("figures/stickman.svg").root;
    for (const QString& part : std::as_const(figure.order)) {
        const SvgNode* stick = sticks.find(part);
        // A part that the stick drawing lacks gets an empty holder. With none, `act` would drop
        // its name and there would be nothing to dress.
        const movie::SpritePtr holder = stick ? stack({still(shapeOf(*stick))}) : stack();
        figure.parts[part] = part == "head" ? stack({still(holder, {}, "face"), still(stack(), {}, "hair")}) : holder;
    }
    return figure;
}

Figure Figure::person(Workbench& bench, const Clothes& clothes)
{
    Members pieces;
    const auto wear = [&](const QString& file, const QString& id) {
        if (id.isEmpty())
            return;
        for (const SvgNode& piece : drawingOf(bench, file, id).children)
            pieces.emplace_back(piece.id.section('.', 1), stack({still(shapeOf(recolored(piece, clothes.colors)))}));
    };
    // The order of these calls is the order of layers within a holder: the set's back lies over
    // the back item, and hair over the face.
    wear("figures/weapons.svg", clothes.weapon);
    wear("figures/weapons.svg", clothes.back);
    wear("figures/sets.svg", clothes.set);
    if (!drawingOf(bench, "figures/hair.svg", clothes.hair).data.contains("hide_face"))
        wear("figures/hair.svg", clothes.face);
    wear("figures/hair.svg", clothes.hair);
    return wearing(bench, pieces);
}

Figure Figure::wearing(Workbench& bench, const Members& pieces)
{
    static const QHash<QString, QString> holderOf{
        {"face", "head"}, {"hair", "head"}, {"back_item", "back"}, {"set_back", "back"}};
    Figure figure(bench, "human");
    for (const auto& [member, piece] : pieces) {
        const QString holder = holderOf.value(member, member);
        // The first piece for a holder is kept as it is, and a later one goes on top of what is
        // there. Face, then hair, makes a head of two layers; back_hair isn't in the table, so it
        // is its own holder.
        figure.parts[holder] =
            figure.parts.contains(holder) ? stack({still(figure.parts[holder]), still(piece)}) : piece;
    }
    return figure;
}

Figure Figure::creature(Workbench& bench, const QString& name, const Colors& colors)
{
    const SvgNode drawing = recolored(drawingOf(bench, "figures/creatures.svg", name), colors);
    Figure figure(bench, drawing.data.value("build"));
    figure.ownPoses = bench.json(posesFile)["own"][name];
    figure.reach = drawing.data.value("reach", "1").toDouble();
    figure.size = drawing.data.value("size", "1").toDouble();
    // The drawing's own sequence replaces the build's. The build's pivots remain for parts that it
    // lacks, since `place` still passes through them as parents.
    figure.order.clear();
    for (const SvgNode& part : drawing.children) {
        const auto pivot = parseNumbers(part.data.value("pivot"));
        if (!pivot || pivot->size() != 2 || !figure.parents.has(part.classes.value(0)))
            throw Error("figures/creatures.svg", part.line, "a part needs a class of its build and a data-pivot");
        figure.order << part.classes[0];
        figure.pivots[part.classes[0]] = {pivot->front(), pivot->back()};
        figure.parts[part.classes[0]] = shapeOf(part);
    }
    return figure;
}

Motion Figure::motion(const QString& pose) const
{
    const Value found = ownPoses[pose].orElse(poses[pose]);
    // Empty keys count as no pose, because `Motion::at` needs at least one.
    if (found["keys"].isEmpty())
        throw Error(posesFile, 0, QString("there is no pose \"%1\"").arg(pose));
    return Motion(found);
}

// Closed eyes wait for a pose that shows them.
bool Figure::isDrawn(const QString& part, const Stance& stance) const
{
    return parts.contains(part) && !stance.hidden.contains(part) && (part != "lids" || stance.shown.contains(part));
}

QTransform Figure::place(const QString& part, const Stance& stance, QHash<QString, QTransform>& placed) const
{
    if (const auto known = placed.constFind(part); known != placed.cend())
        return *known;
    const Joint joint = stance.joints.value(part);
    const QString parent = parents[part].toString();
    // A part's origin is its pivot, so the distance to the parent's pivot is what counts: (10,
    // -80) under (0, -100) gives a shift of (10, 20). Offsets are scaled by `reach`, save for the
    // root's. The root brings in `size`, and all below inherit it together with their parents'
    // turns.
    const QPointF shift = pivots.value(part) - pivots.value(parent) + joint.offset * (parent.isEmpty() ? 1 : reach);
    QTransform matrix = parent.isEmpty() ? QTransform::fromScale(size, size) : place(parent, stance, placed);
    return placed[part] = matrix.translate(shift.x(), shift.y()).rotate(joint.angle);
}

movie::Track Figure::shadow(const Stances& stances, const QTransform& space) const
{
    const QString trunk = parents.has("body") ? "body" : "lower_body";
    const double width = trunk == "body" ? boundsOf(picture({}, {}, {trunk})).width() * 1.2 : 170 * reach;
    QColor shade = ink;
    shade.setAlphaF(0.22f);
    movie::Track track{stack({still(oval({}, width, width / 7, shade))}), "shadow", 1, 0};
    for (const Stance& stance : stances) {
        QHash<QString, QTransform> placed;
        // Only the trunk's sideways movement is taken, so the shadow stays on the ground in a
        // jump. Rounding spares keys for tiny moves.
        addKey(track, QTransform::fromTranslate(std::round(place(trunk, stance, placed).dx()), 0) * space,
               !stance.hidden.contains("root"));
    }
    return track;
}

std::vector<movie::Track> Figure::act(const Stances& stances, const QTransform& space) const
{
    std::vector<movie::Track> tracks{shadow(stances, space)};
    QStringList drawn = order;
    // Names without a part go first, so that `drawn[i]` and `tracks[i + 1]` belong together; track
    // 0 is the shadow.
    drawn.removeIf([&](const QString& part) { return !parts.contains(part); });
    for (const QString& part : std::as_const(drawn))
        tracks.push_back({parts[part], named || part == "head" ? part : QString(), 1, 0});
    for (const Stance& stance : stances) {
        QHash<QString, QTransform> placed;
        for (int i = 0; i < drawn.size(); ++i)
            addKey(tracks[i + 1], place(drawn[i], stance, placed) * space,
                   isDrawn(drawn[i], stance) && !stance.hidden.contains("root"));
    }
    return tracks;
}

movie::SpritePtr Figure::picture(const Stance& stance, const QTransform& space, const QStringList& only) const
{
    std::vector<movie::Track> layers;
    QHash<QString, QTransform> placed;
    // Unlike in `act`, a hidden part is left out altogether instead of being kept with alpha 0.
    for (const QString& part : order)
        if (isDrawn(part, stance) && (only.isEmpty() || only.contains(part)))
            layers.push_back(still(parts[part], place(part, stance, placed) * space));
    return stack(std::move(layers));
}

} // namespace moviec
