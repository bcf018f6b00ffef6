/*
 * Adds clones, flying or landing things and a portrait to a skill's scene, as far as the record
 * names them. `addFlourishes` turns the record's indices into frames, which count from 1, and puts
 * clones among the figures and the rest in front. What is thrown or lands is a clip of its own,
 * with frames counted from its own start. A clone's parts already have `space` in their matrices,
 * so the keys of its track carry only a shift that was mapped beforehand.
 */
#include "moviec/assets/Flourishes.h"

#include "moviec/assets/Timing.h"
#include "platform/display/Clip.h"

namespace moviec {
namespace {

// Where the clones stand, from the caster's feet as it is drawn. Those higher up are further away.
constexpr QPointF clonePlaces[] = {{-105, -38}, {-80, 42}, {-200, 4}};
constexpr int cloneFading = 8;
constexpr double throwingHeight = 170, throwingArc = 70;

movie::Key fadedKey(int frame, const QTransform& matrix, double alpha)
{
    movie::Key key{frame, matrix};
    key.color.multiplier[3] = float(alpha);
    return key;
}

// The caster's head on a paper disc with rays, around 0,0.
movie::SpritePtr splashPortrait(Workbench& bench, Effect& effect)
{
    const movie::SpritePtr stick = stack({still(shapeOf(drawingOf(bench, "figures/stickman.svg", "head")))});
    QPainterPath paper;
    paper.addEllipse(QPointF(), 128, 128);
    // From back to front: rays, disc, head. The head is about 100 across, so 1.9 makes it 190 on a
    // disc of 256.
    return stack({still(fitted(effect.shape("rays"), {-215, -215, 430, 235}, Qt::AlignBottom)),
                  still(std::make_shared<movie::Shape>(
                      std::vector<movie::Path>{{paper, QColor(0xfcf5e4), movie::Stroke{QColor(0x1d1a22), 8}}})),
                  still(headAlone(stick), QTransform::fromScale(1.9, 1.9), "head")});
}

// The battle looks for it while the clip rests, so it is there all the time, unseen but for its moment.
movie::Track splash(Workbench& bench, Effect& effect, int from, int until, int frames, const QTransform& space)
{
    const movie::SpritePtr portrait = splashPortrait(bench, effect);
    const movie::SpritePtr both = stack({still(portrait, {}, "splash_0"), still(portrait, {}, "splash_1")});
    const auto placed = [&](double scale) { return QTransform(space).translate(270, -360).scale(scale, scale); };
    movie::Track track{both, "splash", 1, frames, {fadedKey(1, placed(0.01), 0)}};
    for (int frame = from; frame < until; ++frame) {
        // With `from` 10 and `until` 30, it is fully grown on frame 15 and loses alpha from frame
        // 26 on: 4 / 5 there, and 1 / 5 on frame 29. Meanwhile it swells by 0.4 percent a frame.
        const double grown = easedAs("out", (frame - from + 1) / 6.0), left = easedAs("linear", (until - frame) / 5.0);
        track.keys.push_back(fadedKey(frame, placed(grown * (1 + 0.004 * (frame - from))), left));
    }
    track.keys.push_back(fadedKey(until, placed(0.01), 0));
    return track;
}

// It steps out of the caster, does all that the caster does, and fades.
movie::Track shadowClone(const Figure& caster, const Stances& stances, int number, int from, const QTransform& space)
{
    const int last = int(stances.size());
    const Stances own(stances.begin() + from - 1, stances.end());
    // Places repeat after the third clone: a fourth stands where the first does.
    const QPointF place = space.map(clonePlaces[(number - 1) % std::size(clonePlaces)]);
    movie::Track track{playedOnce(int(own.size()), caster.act(own, space)), "shandow" + QString::number(number), from,
                       last};
    for (int frame = from; frame <= last; ++frame) {
        // The smaller share sets the alpha, so a clone with few frames starts to fade before it
        // was fully there. Its place follows `out` alone: it fades where it stands and doesn't
        // walk back.
        const double out = easedAs("out", double(frame - from) / cloneFading);
        const double left = easedAs("linear", double(last - frame) / cloneFading);
        track.keys.push_back(
            fadedKey(frame, QTransform::fromTranslate(place.x() * out, place.y() * out), std::min(out, left)));
    }
    return track;
}

// The battle moves it along the ground for as long as it has frames, and plays it from the second.
movie::SpritePtr thrownThing(const movie::ShapePtr& shape, int frames, const QTransform& space)
{
    movie::Track track{fitted(shape, {-45, -45, 90, 90}), {}, 2, frames - 1};
    for (int frame = track.first; frame <= track.last; ++frame) {
        // Of 12 frames, the first and the last are empty. It flies on 2 to 11, about 170 high near
        // both ends and up to 240 halfway, turning at a rate of 540 degrees for the whole way.
        const double way = double(frame - 1) / (frames - 1);
        const double height = throwingHeight + throwingArc * 4 * way * (1 - way);
        track.keys.push_back({frame, QTransform(space).translate(0, -height).rotate(540 * way)});
    }
    return playedOnce(frames, {track});
}

movie::SpritePtr landedEffect(Effect& effect, const QTransform& space)
{
    Scene scene;
    // One blank frame comes before the effect and one after it: ten frames of effect fill 2 to 11
    // of 12.
    effect.show(scene, {2, effect.frames + 1, space});
    return playedOnce(effect.frames + 2, scene.tracks());
}

} // namespace

void addFlourishes(Workbench& bench, Scene& scene, const Value& record, const Figure& caster, const Stances& stances,
                   const QTransform& space)
{
    const Value art = record["art"], anims = record["anims"];
    const auto frameOf = [](const Value& index) { return frameOfIndex(index.toInt()); };
    const int last = int(stances.size());
    Effect effect(bench, art["effect"].toString(), colorsOf(art), art["size"].orElse(1).toNumber());

    for (int number = 1; number <= anims["bunshin"].size(); ++number) {
        movie::Track track = shadowClone(caster, stances, number, frameOf(anims["bunshin"][number - 1]), space);
        // A clone that ends up below the caster's feet is nearer and goes on top of the figures;
        // one higher up goes beneath all that are there so far.
        const bool isNearer = track.keys.back().matrix.dy() > 0;
        scene.figures.insert(isNearer ? scene.figures.end() : scene.figures.begin(), std::move(track));
    }
    for (const Value& flying : anims["effects"]) {
        // Added on frame 10 with the first hit on 20, a thrown thing gets 12 frames, of which ten
        // show it.
        const int from = frameOf(flying["add"]), untilHit = frameOf(anims["hit"][0]) - from;
        const movie::SpritePtr sprite = flying["type"] == "target"
                                            ? landedEffect(effect, space)
                                            : thrownThing(effect.shape(art["throws"].toString()), untilHit + 2, space);
        scene.front.push_back({sprite, flying["name"].toString(), from, last, {{from}}});
    }
    // The portrait is gone when the first clone appears, or on the art's `first` if there are no
    // clones.
    if (anims.has("splash"))
        scene.front.push_back(splash(bench, effect, frameOf(anims["splash"]["add"]),
                                     frameOf(anims["bunshin"][0].orElse(art["first"])), last, space));
}

} // namespace moviec
