// Skills: an icon on the ground of its element, and a clip in which the caster's empty holders act.
#include "moviec/assets/Flourishes.h"
#include "moviec/assets/Generators.h"
#include "moviec/assets/Move.h"
#include "moviec/assets/Timing.h"
#include "multiplayer/battle/Formation.h"
#include "platform/display/Clip.h"

namespace moviec {
namespace {

// The colours that skillIcon gives to the class "ground". An element without an entry keeps the
// ground as it is drawn.
const QHash<QString, QColor> grounds{
    {"wind", 0x4c9478},     {"fire", 0xb8402f},     {"lightning", 0xc98f2c}, {"earth", 0x96704c}, {"water", 0x4273a8},
    {"taijutsu", 0xead9b6}, {"genjutsu", 0x8a4d70}, {"talent", 0x2f2a38},    {"class", 0x6f7f88}, {"sage", 0x7a8b45}};

// A higher rank of a skill has the same motif: a gold stud for each rank tells them apart.
movie::ShapePtr studs(int rank)
{
    // Studs stand 15 apart from x = 12: a rank of 3 puts them at 12, 27 and 42. A rank of 0 gives
    // an empty shape.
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

SvgNode iconDrawing(Workbench& bench, const Value& art)
{
    return recolored(drawingOf(bench, "skills/skills.svg", art["picture"].toString()), colorsOf(art));
}

// An icon's picture without the ground and the rays, which come first in the drawing.
movie::ShapePtr motif(Workbench& bench, const Value& art)
{
    SvgNode drawing = iconDrawing(bench, art);
    const auto isBehind = [](const SvgNode& path) { return path.classes.contains("ground") || path.opacity < 1; };
    // Stops at the first child that is neither ground nor translucent, so translucent paths
    // further on stay part of the motif.
    drawing.children.erase(drawing.children.begin(), std::ranges::find_if_not(drawing.children, isBehind));
    return shapeOf(drawing);
}

// What is written comes true: for the first moments of a skill, a scroll with its picture hangs behind the caster.
movie::Track scroll(Workbench& bench, const Value& art, const QTransform& space)
{
    constexpr int unrolling = 6, rollingUp = 6, longest = 36;
    constexpr double length = 243;
    const QTransform onPaper(1.56, 0, 0, 1.56, -78, 34), onCloth(1.4, 0, 0, 1.4, -86, 98);

    Effect effect(bench, art["effect"].toString(), colorsOf(art));
    std::vector<movie::Track> sheet{still(effect.shape("scroll")), still(motif(bench, art), onPaper)};
    if (art.has("studs"))
        sheet.push_back(still(studs(art["studs"].toInt()), onCloth));
    const int first = frameOfIndex(art["first"].toInt());
    // At most 36 frames, and gone before the move's last frame: for a move from frame 10 to 60 it
    // is min(36, 50) = 36 frames, 10 to 45.
    const int frames = std::min(longest, frameOfIndex(art["last"].toInt()) - first);
    movie::Track paper{stack(sheet), {}, 1, frames}, rod{effect.shape("scroll_rod"), {}, 1, frames, {{1}}};
    movie::Track lowerRod{rod.definition, {}, 1, frames};
    for (int frame = 1; frame <= frames; ++frame) {
        // Opens over the first 6 frames and closes over the last 6; the smaller share counts. Of
        // 36 frames, frame 3 has a share of 0.5, eased to 0.75, which puts the lower rod at
        // 182.25; frame 36 has 0.
        const double open = easedAs("out", std::min(double(frame) / unrolling, double(frames - frame) / rollingUp));
        // At the last frame the scroll is shut, and 0.01 keeps the paper's matrix from collapsing
        // to a height of zero.
        paper.keys.push_back({frame, QTransform::fromScale(1, std::max(0.01, open))});
        lowerRod.keys.push_back({frame, QTransform::fromTranslate(0, length * open)});
    }
    return {playedOnce(frames, {paper, rod, lowerRod}),
            "scroll",
            first,
            first + frames - 1,
            {{first, QTransform(space).translate(-56, -508).scale(0.88, 0.88)}}};
}

movie::SpritePtr skillClip(Workbench& bench, const Value& record)
{
    const Value art = record["art"];
    // A scale that isn't given counts as 2 and shrinks to a half; anything below 1 counts as 1,
    // which also keeps the divisor from being zero.
    const double shrunk = 1.0 / std::max(1, record["anims"]["fullscreen"]["scale"].orElse(2).toInt());
    // The gap is measured on the stage but the distance as the figures are drawn, hence the
    // division by stageScale.
    const Staging staging{fighterSpace(characterScale),
                          (battleGap - skillAdvanceOf(record["attack_hit_position"].toString())) / stageScale,
                          QTransform::fromScale(shrunk, shrunk)};
    const Figure figure = Figure::holders(bench);
    Scene scene;
    // Standby stances fill the indexes before `first`, so that the stances from stageMove land at
    // their own frame indexes. The figures and the flourishes below are given this full list.
    Stances stances(size_t(art["first"].toInt()), figure.motion("standby").at(1));
    std::ranges::move(stageMove(bench, scene, figure, art, staging), std::back_inserter(stances));
    scene.figures = figure.act(stances, staging.space);
    scene.behind.push_back(scroll(bench, art, staging.space));
    addFlourishes(bench, scene, record, figure, stances, staging.space);
    // The clip lasts as long as the stances: the standby ones plus those from `first` to `last`.
    return std::make_shared<movie::Sprite>(movie::Sprite{int(stances.size()), scene.tracks()});
}

} // namespace

movie::SpritePtr skillIcon(Workbench& bench, const Value& art)
{
    SvgNode drawing = iconDrawing(bench, art);
    if (const QString element = art["element"].toString(); grounds.contains(element))
        drawing.recolor("ground", grounds[element]);
    std::vector<movie::Track> layers{still(shapeOf(drawing))};
    if (art.has("studs"))
        layers.push_back(still(studs(art["studs"].toInt())));
    return stack(std::move(layers));
}

Members skillMembers(Workbench& bench, const Value& record)
{
    Members members{{"icon", skillIcon(bench, record["art"])}};
    // A record without an effect offers only its icon.
    if (record["art"].has("effect"))
        members.emplace_back(record["id"].toString(), skillClip(bench, record));
    return members;
}

} // namespace moviec
