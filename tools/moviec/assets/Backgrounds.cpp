// The pictures behind battles, from art/places/.
#include "moviec/assets/Generators.h"

namespace moviec {
namespace {

movie::ShapePtr placeOf(Workbench& bench, const Value& art)
{
    return shapeOf(bench.svg("places/" + art["place"].toString() + ".svg").root);
}

// The battle widens its background by 100 pixels, which brings it back to the width in which it was drawn.
QTransform narrowing(const movie::ShapePtr& place)
{
    const double width = place->bounds.width();
    return QTransform::fromScale((width - 100) / width, 1);
}

// A veil of light that clears.
movie::SpritePtr clearingVeil(const QRectF& area)
{
    constexpr int frames = 20;
    QPainterPath outline;
    outline.addRect(area);
    movie::Track veil = still(std::make_shared<movie::Shape>(std::vector<movie::Path>{{outline, QColor("#fcf5e4")}}));
    veil.last = frames - 1;
    for (int frame = 2; frame < frames; ++frame)
        veil.keys.push_back({.frame = frame, .color = {.multiplier = {1, 1, 1, float(frames - frame) / frames}}});
    return std::make_shared<movie::Sprite>(
        movie::Sprite{.frames = frames, .tracks = {veil}, .rules = {{frames, {movie::EndRule::Stop}}}});
}

// A frame for each stage, from "bg_1" on: its place, the sign of its element in the sky, and `bgMC.anim` for the
// change.
movie::SpritePtr changingPlace(Workbench& bench, const Value& stages)
{
    const QRectF sky(925, 150, 170, 170);
    movie::Sprite all{.frames = 0};
    for (const Value& stage : stages) {
        const movie::ShapePtr place = placeOf(bench, stage);
        const movie::ShapePtr sign = shapeOf(drawingOf(bench, "kit/kit.svg", "symbol-" + stage["sign"].toString()));
        const QTransform narrow = narrowing(place);
        const movie::SpritePtr change = stack({still(clearingVeil(place->bounds), {}, "anim")});
        const int frame = ++all.frames;
        for (movie::Track track :
             {still(place, narrow), still(fitted(sign, sky), narrow), still(change, narrow, "bgMC")}) {
            track.first = track.last = track.keys.front().frame = frame;
            all.tracks.push_back(track);
        }
        all.labels.push_back({"bg_" + QString::number(frame), frame});
        all.rules[frame] = {movie::EndRule::Stop};
    }
    return std::make_shared<movie::Sprite>(std::move(all));
}

movie::SpritePtr pictureOf(Workbench& bench, const Value& art)
{
    if (art.has("stages"))
        return changingPlace(bench, art["stages"]);
    const movie::ShapePtr place = placeOf(bench, art);
    return stack({still(place, narrowing(place))});
}

} // namespace

Members backgroundMembers(Workbench& bench, const Value& record)
{
    const movie::SpritePtr picture = pictureOf(bench, record["art"]);
    return {{"BattleBG", picture}, {"BattleBG1", picture}, {"BattleBG2", picture}};
}

} // namespace moviec
