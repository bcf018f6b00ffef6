// Skills: an icon on the ground of its element, and a clip in which the caster's empty holders act.
#include "moviec/assets/Flourishes.h"
#include "moviec/assets/Generators.h"
#include "moviec/assets/Move.h"
#include "multiplayer/battle/Formation.h"

namespace moviec {
namespace {

const QHash<QString, QColor> grounds{
    {"wind", 0x4c9478},     {"fire", 0xb8402f},     {"lightning", 0xc98f2c}, {"earth", 0x96704c}, {"water", 0x4273a8},
    {"taijutsu", 0xead9b6}, {"genjutsu", 0x8a4d70}, {"talent", 0x2f2a38},    {"class", 0x6f7f88}, {"sage", 0x7a8b45}};

// A higher rank of a skill has the same motif: a gold stud for each rank tells them apart.
movie::ShapePtr studs(int rank)
{
    std::vector<movie::Path> paths;
    for (int stud = 0; stud < rank; ++stud) {
        const double x = 12 + 15 * stud, y = 87;
        QPainterPath diamond;
        diamond.addPolygon(QPolygonF({{x - 7, y}, {x, y - 9}, {x + 7, y}, {x, y + 9}}));
        diamond.closeSubpath();
        paths.push_back({diamond, QColor(0xf4d68c), movie::Stroke{QColor(0x1d1a22), 3}});
    }
    return std::make_shared<movie::Shape>(std::move(paths));
}

movie::SpritePtr skillClip(Workbench& bench, const Value& record)
{
    const Value art = record["art"];
    const double shrunk = 1.0 / std::max(1, record["anims"]["fullscreen"]["scale"].orElse(2).toInt());
    const Staging staging{fighterSpace(characterScale),
                          (battleGap - skillAdvanceOf(record["attack_hit_position"].toString())) / stageScale,
                          QTransform::fromScale(shrunk, shrunk)};
    const Figure figure = Figure::holders(bench);
    Scene scene;
    Stances stances(size_t(art["first"].toInt()), figure.motion("standby").at(1));
    std::ranges::move(stageMove(bench, scene, figure, art, staging), std::back_inserter(stances));
    scene.figures = figure.act(stances, staging.space);
    addFlourishes(bench, scene, record, figure, stances, staging.space);
    return std::make_shared<movie::Sprite>(movie::Sprite{int(stances.size()), scene.tracks()});
}

} // namespace

movie::SpritePtr skillIcon(Workbench& bench, const Value& art)
{
    Colors colors = colorsOf(art);
    if (const QString element = art["element"].toString(); grounds.contains(element))
        colors["ground"] = grounds[element];
    std::vector<movie::Track> layers{
        still(shapeOf(recolored(drawingOf(bench, "skills/skills.svg", art["picture"].toString()), colors)))};
    if (art.has("studs"))
        layers.push_back(still(studs(art["studs"].toInt())));
    return stack(std::move(layers));
}

Members skillMembers(Workbench& bench, const Value& record)
{
    Members members{{"icon", skillIcon(bench, record["art"])}};
    if (record["art"].has("effect"))
        members.emplace_back(record["id"].toString(), skillClip(bench, record));
    return members;
}

} // namespace moviec
