#include "moviec/assets/Move.h"

#include "moviec/assets/Timing.h"
#include "platform/display/Clip.h"

namespace moviec {
namespace {

constexpr double settlingFrames = 4;

struct Beat {
    Motion motion;
    int start; // the frame on which it shows its first
};

// An effect may ask for further poses after the first: its list names each with the frame on which it strikes.
std::vector<Beat> beatsOf(const Figure& figure, const Value& move, const Effect& effect)
{
    std::vector<Beat> beats{{figure.motion(move["pose"].toString()), frameOfIndex(move["poseStart"].toInt())}};
    const Value asked = effect.table["pose"];
    for (int i = 2; i + 1 < asked.size() && figure.has(asked[i].toString()); i += 2) {
        const Motion motion = figure.motion(asked[i].toString());
        const int strike = frameOfIndex(move["effectStart"].toInt()) + asked[i + 1].toInt();
        beats.push_back({motion, strike - (motion.hits.empty() ? 1 : motion.hits.front())});
    }
    return beats;
}

// Each beat takes over from where the one before has come to, and the last gives way to the rest.
Stance stanceAt(const std::vector<Beat>& beats, const Stance& rest, int frame, int last)
{
    Stance stance = rest;
    for (const Beat& beat : beats) {
        const double takenOver = &beat == &beats.front() ? 1 : easedAs("linear", (frame - beat.start + 1) / 3.0);
        if (frame >= beat.start)
            stance = stance.towards(beat.motion.at(frame - beat.start + 1), takenOver);
    }
    return stance.towards(rest, easedAs("linear", 1 - (last - frame) / settlingFrames));
}

// It is in the clip only while it shows, so it begins anew each time.
movie::Track fullScreenEffect(Effect& effect, int start, const Staging& staging)
{
    if (!staging.fullScreen)
        throw Error("world", 0, "the battle shows no effect that fills the stage for this kind of fighter");
    Scene stage;
    effect.show(stage, {1, effect.frames, *staging.fullScreen});
    return {playedOnce(effect.frames + 1, stage.tracks()), "fullScreenEffect", start, start + effect.frames, {{start}}};
}

// For a move on a whole side: the effect as it looks on one fighter. It is in the clip, unseen, while the effect plays,
// and the battle sets a copy down on each of the others.
movie::Track effectOnOthers(Effect& effect, const QString& name, int start, const Staging& staging)
{
    Scene spot;
    effect.show(spot, {1, effect.frames, staging.space, 0, 1, effect.table["at"] == "flight"});
    const movie::SpritePtr both = stack({still(playedOnce(effect.frames + 1, spot.behind), {}, "behind"),
                                         still(playedOnce(effect.frames + 1, spot.front), {}, "front")});
    movie::Key unseen{start};
    unseen.color.multiplier[3] = 0;
    return {both, name, start, start + effect.frames, {unseen}};
}

} // namespace

Stances stageMove(Workbench& bench, Scene& scene, const Figure& figure, const Value& move, const Staging& staging)
{
    Effect effect(bench, move["effect"].toString(), colorsOf(move), move["size"].orElse(1).toNumber());
    const int start = frameOfIndex(move["effectStart"].toInt()), last = frameOfIndex(move["last"].toInt());
    if (start + effect.frames > last)
        throw Error("world", 0, move["effect"].toString() + " is longer than the frames that its record leaves it");
    if (effect.fillsStage())
        scene.front.push_back(fullScreenEffect(effect, start, staging));
    else if (!move.has("throws")) // else the battle sets it down at the target
        effect.show(scene, {start, last, staging.space, staging.distance});
    if (!effect.fillsStage() && (move["aim"] == "all" || move["aim"] == "team"))
        scene.front.push_back(effectOnOthers(effect, move["aim"] == "all" ? "onFoes" : "onFriends", start, staging));

    const std::vector<Beat> beats = beatsOf(figure, move, effect);
    const Stance rest = figure.motion("standby").at(1);
    const Value gone = effect.table["hide"];
    Stances stances;
    for (int frame = frameOfIndex(move["first"].toInt()); frame <= last; ++frame) {
        stances.push_back(stanceAt(beats, rest, frame, last));
        if (effect.table["at"] == "caster")
            stances.back().joints["root"].offset.setX(0); // a creature's one attack pose would lunge out of it
        if (const int time = frame - start + 1; time >= gone[0].toInt() && time < gone[1].toInt())
            stances.back().hidden << "root";
    }
    return stances;
}

} // namespace moviec
