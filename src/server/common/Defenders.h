// What a character meets an attack in the arena with: one of four presets of gear, skills and pet.
#pragma once

#include "server/Call.h"

namespace server {

// Those that have been saved, by their id from 1: {name, wears, skills, pet_id}. Changed in place.
Value savedDefenders(Player& player);
int activeDefender(Player& player);

// A preset as it stands now, in the same form. One that was never saved has what the character wears, and so has any
// place whose piece is gone; so it is with the skills, if none is left. The colours are always the character's.
Value defenderPreset(Call& call, Player& player, int id);
Value defenderPet(const Player& player, const Value& preset); // an empty record if it has none

Value defenderRecord(Call& call, Player& player); // `characterRecord`, with the preset in use

} // namespace server
