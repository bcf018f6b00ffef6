// The player's figure as classes of the game's own art. All have empty holders, which OutfitManager fills.
#pragma once

#include "moviec/Job.h"

namespace moviec {

// `CharacterModel`: the fighter, with the sections of art/figures/character.json. It faces left.
// `CharRunner`: the front-line run's, with those of art/figures/runner.json; as tall as drawn, it faces right.
// `CharFigure`: for screens; it faces right, is as tall as drawn, and breathes.
// `CharHead`: about 100 across, around 0,0; it faces right.
void writeCharacterClasses(Workbench& bench);

// The icon of a battle pose, a class named by the record's id.
void writePoseIcon(Workbench& bench, const Value& record);

} // namespace moviec
