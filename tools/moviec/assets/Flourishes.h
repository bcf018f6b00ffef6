// What a skill's clip may have besides its move: the caster's picture, clones, and something thrown.
#pragma once

#include "moviec/assets/Effect.h"
#include "moviec/assets/Figure.h"

namespace moviec {

// Adds the members that the record's `anims` name. `stances` are the caster's, one for each frame of the clip.
void addFlourishes(Workbench& bench, Scene& scene, const Value& record, const Figure& caster, const Stances& stances,
                   const QTransform& space);

} // namespace moviec
