// What every counter checks before it takes anything from a player.
#pragma once

#include "server/Call.h"

namespace server {

// Whether it is a skill, a hair style or a pose, of which there is no second; and whether the player has it.
bool isOwnedOnce(const QString& id);
bool hasTheOnlyOne(const Player& player, const QString& id);

// Refuses unless the player can use so many of this item, skill or pet: cut for their gender, open to their kind of
// account, not a second of what is owned only once, and within the inventory's slots.
void checkHandOver(Call& call, const Player& player, const QString& id, int count = 1);

// What a reward brings the player: in place of a second of what is owned only once its price. `grant` sees to it.
QString usefulTo(const Player& player, Call& call, const QString& reward);

// Takes the tokens of a pair of prices: [for a free account, for a premium one].
void payByAccount(Player& player, const Value& prices);

// Grants a bundle, each ware checked like that, except for a second of what is owned only once: its price comes
// instead. Answers the entries as they were granted.
QStringList handOverBundle(Call& call, Player& player, const Value& rewards);

} // namespace server
