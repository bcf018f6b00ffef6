// Who is whose friend. Friendship is mutual, and lies in the table `friends` (see Schema.cpp).
#pragma once

#include "server/Call.h"

namespace server::friends {

bool areFriends(Call& call, int one, int other);
bool hasAsked(Call& call, int asker, int asked);
Player friendOf(Call& call, const Player& player, const Value& id); // refuses anybody else
int limitOf(Call& call, const Player& player);
bool hasRoom(Call& call, const Player& player);
bool isRecruitable(const Player& player);

// A villager accepts at once, and so does one who had asked first. Answers whether they are friends now.
bool ask(Call& call, const Player& asker, const Player& asked);
// Refuses unless the request still stands and both have room.
void accept(Call& call, const Player& asked, const Player& asker);
// Ends their friendship or drops the other's request. Neither stays in the other's team.
void part(Call& call, Player& player, Player other);

// Once for each character: a villager asks to be its friend, and the postmaster writes.
void greet(Call& call, Player& player);

} // namespace server::friends
