// A character in the forms in which the game reads it.
#pragma once

#include "server/Call.h"

namespace server {

// Who comes along to the next battle, as fighter ids; without characters that have been deleted since they joined.
QStringList recruitsOf(Call& call, const Player& player);

// Name, level, elements, money: a slot of the character list, and the `character_data` of the whole record.
Value characterData(const Player& player);

// What a list needs to draw its head. The hair has each of the names under which a screen looks for it.
Value headOf(const Player& player);

// The successful reply that anybody may see: data, looks, points, learned talents, pet and clan. A battle makes its
// fighter from this.
Value characterRecord(Call& call, const Player& player);

// The same with what only its owner sees: inventory, recruits, mail.
Value ownCharacterRecord(Call& call, const Player& player);

} // namespace server
