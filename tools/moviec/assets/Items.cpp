// Items: an icon for each, and for what is worn its pieces, each drawn around the pivot of its holder.
#include "moviec/assets/Figure.h"
#include "moviec/assets/Generators.h"

namespace moviec {
namespace {

// Being a key here is what makes a kind wearable; `itemMembers` gives other kinds an icon alone.
const QHash<QString, QString> wardrobes{{"wpn", "figures/weapons.svg"},
                                        {"back", "figures/weapons.svg"},
                                        {"set", "figures/sets.svg"},
                                        {"hair", "figures/hair.svg"},
                                        {"face", "figures/hair.svg"}};
const QStringList regions{"skin_color", "hair_color_1", "hair_color_2"};

// The regions that the game tints are named children; the paths between two of them are one shape.
movie::SpritePtr tintable(const SvgNode& piece)
{
    std::vector<movie::Track> layers;
    SvgNode plain;
    // Ends a run of plain paths, so that they keep their depth between the regions. A path,
    // skin_color and two more paths give three layers. The exchange leaves `plain` empty for the
    // next run.
    const auto flush = [&] {
        if (!plain.children.empty())
            layers.push_back(still(shapeOf(std::exchange(plain, {}))));
    };
    for (const SvgNode& child : piece.children) {
        if (regions.contains(child.classes.value(0))) {
            flush();
            layers.push_back(still(stack({still(shapeOf(child))}), child.transform, child.classes[0]));
        } else {
            plain.children.push_back(child);
        }
    }
    flush();
    return stack(std::move(layers));
}

movie::SpritePtr memberOf(const Members& members, const QString& name)
{
    // A name that is missing gives an empty sprite, so hair without a back_hair can still be
    // stacked.
    const auto found = std::ranges::find(members, name, &Members::value_type::first);
    return found == members.end() ? stack() : found->second;
}

// From the collar to the knees, with the arms held out.
movie::SpritePtr laidOut(Workbench& bench, const Members& pieces)
{
    Stance stance;
    stance.joints = {{"right_upper_arm", {38}}, {"right_lower_arm", {-10}}, {"left_upper_arm", {-38}},
                     {"left_lower_arm", {-6}},  {"right_upper_leg", {9}},   {"left_upper_leg", {-9}}};
    // Hiding these cuts the picture off at the knees. No body shows in it, because
    // `Figure::wearing` has only the pieces it is given.
    stance.hidden = {"left_lower_leg", "right_lower_leg", "left_shoe", "right_shoe"};
    return Figure::wearing(bench, pieces).picture(stance);
}

movie::SpritePtr onAHead(Workbench& bench, const QString& hair, const Members& pieces, bool hidesFace)
{
    std::vector<movie::Track> layers{still(memberOf(pieces, "back_hair"))};
    // The face is chosen by the last character of the hair's id: an id that ends in 1 gets
    // face_01_1.
    if (!hidesFace)
        layers.push_back(still(shapeOf(drawingOf(bench, wardrobes["face"], "face_01_" + hair.right(1)))));
    layers.push_back(still(memberOf(pieces, "hair")));
    return stack(std::move(layers));
}

// Hair with colours of its own is a wig: it has no regions that the wearer's colours would tint.
Members wig(const SvgNode& hair, const Colors& colors)
{
    // The drawing has been through `recolored` once with `colors`; this second set is for the
    // regions, with "main" for both if there is no "second". The caller makes sure that there is a
    // "main".
    const Colors fixed{{"hair_color_1", colors["main"]}, {"hair_color_2", colors.value("second", colors["main"])}};
    Members members;
    for (const SvgNode& piece : hair.children)
        members.emplace_back(piece.id.section('.', 1), stack({still(shapeOf(recolored(piece, fixed)))}));
    return members;
}

// An id such as x.back_hair gives the member back_hair, by what follows the first dot. Regions
// stay separate elements here, unlike in a wig.
Members piecesOf(const SvgNode& drawing)
{
    Members members;
    for (const SvgNode& piece : drawing.children)
        members.emplace_back(piece.id.section('.', 1), tintable(piece));
    return members;
}

Members wearable(Workbench& bench, const QString& kind, const QString& picture, const Colors& colors)
{
    const SvgNode drawing = recolored(drawingOf(bench, wardrobes[kind], picture), colors);
    Members members = kind == "hair" && colors.contains("main") ? wig(drawing, colors) : piecesOf(drawing);
    const bool hidesFace = drawing.data.contains("hide_face");

    // A face or a back item keeps this first piece as its icon, and the other kinds replace or
    // turn it. A drawing without pieces throws here.
    movie::SpritePtr shown = members.at(0).second;
    if (kind == "set")
        shown = laidOut(bench, members);
    else if (kind == "hair")
        shown = onAHead(bench, picture, members, hidesFace);
    else if (kind == "wpn")
        shown = stack({still(shown, QTransform().rotate(-45))});
    members.emplace_back("icon", iconOf(shown));
    // The member is empty: its name alone says that the face is to be left out.
    if (hidesFace)
        members.emplace_back("hide_face", stack());
    return members;
}

} // namespace

Members itemMembers(Workbench& bench, const Value& record)
{
    // The kind is what stands before the first underscore: wpn_12 is a wpn.
    const QString kind = record["id"].toString().section('_', 0, 0);
    const QString picture = record["art"]["picture"].toString();
    const Colors colors = colorsOf(record["art"]);
    if (wardrobes.contains(kind))
        return wearable(bench, kind, picture, colors);
    return {{"icon", iconOf(shapeOf(recolored(drawingOf(bench, "items/items.svg", picture), colors)))}};
}

} // namespace moviec
