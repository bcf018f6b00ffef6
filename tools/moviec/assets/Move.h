// A move is a pose together with an effect: a skill, or one attack of an enemy, a person or a pet.
#pragma once

#include "moviec/assets/Effect.h"
#include "moviec/assets/Figure.h"

namespace moviec {

// What the battle does with the clip.
struct Staging {
    QTransform space;
    double distance; // to the target once the clip has been moved into place, as the figures are drawn
    std::optional<QTransform> fullScreen; // from the stage to an effect that the battle lifts onto it, if it does
};

// Between the two front fighters, on the stage.
constexpr double battleGap = 620;

// `move` is the record's: pose, effect, and the frame indexes first, last, poseStart and effectStart. Adds the effect
// to the scene and answers the figure's stances from `first` to `last`.
Stances stageMove(Workbench& bench, Scene& scene, const Figure& figure, const Value& move, const Staging& staging);

} // namespace moviec
