// What a character may wear, and what it can't part with.
#pragma once

#include "server/Call.h"

namespace server {

// An outfit has the fields of a character's `wears`: weapon, back_item, accessory, clothing, hairstyle, hair_color and
// skin_color. Refuses unless those that it has are the player's to wear. What is worn already always is.
void checkOutfit(Call& call, const Player& player, const Value& outfit);

// In place of what this world doesn't know, the character wears nothing or a newcomer's piece.
void wearWhatExists(Call& call, Player& player);

// Takes a price as `Player::pay` does, but never the last of something that is worn.
void handIn(Call& call, Player& player, const QStringList& price);

} // namespace server
