// The two who stand in the lobby and in a room, at full length. Who wants stick figures gets them undressed.
#pragma once

#include "app/Main.h"

namespace pvp {

class CharacterManager;

void showOwnFigure(Main& main, const Clip& holder, const CharacterManager& fighter);
void showOthersFigure(Main& main, const Clip& holder, const Value& sets); // the `character_sets` of a record

} // namespace pvp
