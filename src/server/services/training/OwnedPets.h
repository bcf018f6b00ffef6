// A player's pets, for the services that act on one of them.
#pragma once

#include "server/Call.h"

namespace server {

Value ownedPet(Player& player, const Value& petId); // to be changed in place; refuses anybody else's
Value kindOfPet(Call& call, const Value& pet);      // its record in the pet table

// Refuses who is no master yet, or not of this kind: a record of the pet table.
void checkMaster(Call& call, const Player& player, const Value& kind);

// The villa's rooms in use, by their number: {pet_id, ends (seconds since 1970), skip_price}.
Value villaGuests(Player& player);
QString villaRoomOf(Player& player, const Value& pet); // empty if it is in none
void requireOutOfVilla(Player& player, const Value& pet);

// The pet is gone, from its master's side too.
void partWithPet(Player& player, const Value& pet);

} // namespace server
