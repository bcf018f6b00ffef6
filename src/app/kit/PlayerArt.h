// The player's own head and figure, for certificates and for the stages of exams. They are dressed as their pieces
// arrive.
#pragma once

#include "app/Screen.h"

struct Outfit;

// Adds a head to the holder and answers it: about 100 across, around 0,0, facing right.
Clip getPlayerHead(Main& main, const Clip& holder);

// Anybody's head, in place of what the holder holds. `sets` has `face`, `hair_color`, `skin_color`, and the hair as
// `hairstyle`, `hair_style` or `hair`.
Clip showHead(Main& main, const Clip& holder, const Value& sets);

// Anybody at full length, in place of what the holder holds, whatever the stick-figure option says.
void showFigure(Main& main, const Clip& holder, const Outfit& outfit);

// An unarmed figure whose `clip` faces left, with its feet at 0,0 and the labels "stand" and "run". Keep it for as long
// as it moves from map to map.
std::shared_ptr<Screen> createPlayerMc(Main& main);
