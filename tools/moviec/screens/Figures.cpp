/*
 * Turns one frame of a figure's motion into flat art for a drawing. stillFigure() gathers the
 * colors, figureOf() puts the figure together from the ids, and artOf() flattens the posed picture
 * into paths. Errors raised on the way are reported at the element that asked.
 */
#include "moviec/screens/Figures.h"

#include "moviec/assets/Figure.h"

namespace moviec::screens {
namespace {

Figure figureOf(Workbench& bench, const QStringList& ids, const Colors& colors)
{
    const auto worn = [&](const char* kind, const QString& standard = {}) {
        const auto found = std::ranges::find_if(ids, [&](const QString& id) { return id.startsWith(kind); });
        return found == ids.end() ? standard : *found;
    };
    // The last letter of the set picks the default hair and face: "set_02_f" leads to "hair_01_f".
    // Without a set, the ids are taken for a creature.
    const QString set = worn("set_"), gender = set.right(1);
    if (set.isEmpty())
        return Figure::creature(bench, ids.join(' '), colors);
    return Figure::person(bench, {set, worn("hair_", "hair_01_" + gender), worn("face_", "face_01_" + gender),
                                  worn("wpn_"), worn("back_"), colors});
}

std::vector<movie::Path> artOf(const movie::Definition& definition)
{
    if (const auto* shape = std::get_if<movie::ShapePtr>(&definition))
        return (*shape)->paths;
    std::vector<movie::Path> art;
    for (const movie::Track& track : std::get<movie::SpritePtr>(definition)->tracks) {
        std::vector<movie::Path> part = artOf(track.definition);
        // Done after the recursion, so inner matrices are applied before outer ones.
        transformArt(part, track.keys.front().matrix);
        std::ranges::move(part, std::back_inserter(art));
    }
    return art;
}

} // namespace

Drawing stillFigure(Workbench& bench, const QStringList& ids, Attributes& element)
{
    Colors colors = paletteCalled(bench, element.text("palette")), changes;
    for (const QString& change : wordsOf(element.text("recolor")))
        changes[change.section(':', 0, 0)] = element.colorCalled(change.section(':', 1));
    // Replaces palette entries of the same name, so it has to come after the palette.
    colors.insert(changes);
    const QString pose = element.text("pose", "standby");
    const double frame = element.number("frame", 1);
    std::vector<movie::Path> art;
    try {
        const Figure figure = figureOf(bench, ids, colors);
        art = artOf(figure.picture(figure.motion(pose).at(frame), {}, wordsOf(element.text("only"))));
    } catch (const Error& error) {
        element.node.fail(error.what());
    }
    for (auto change = changes.cbegin(); change != changes.cend(); ++change) {
        // A recolored class must show up in some fill, which catches misspelled names. rgb()
        // leaves transparency out of the comparison.
        const auto shows = [&](const movie::Path& path) { return path.fill.color().rgb() == change->rgb(); };
        if (std::ranges::none_of(art, shows))
            element.node.fail(QString("nothing of this figure has the class '%1'").arg(change.key()));
    }
    return Drawing::of(element.node, art, boundsOf(art));
}

} // namespace moviec::screens
