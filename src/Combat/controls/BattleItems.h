// What a consumable does in a battle against the computer.
#pragma once

#include <QString>

class Battle;

namespace combat {
class CharacterModel;
struct Setup;
} // namespace combat

// Why the item can't be used in such a battle; empty if it can. One between players has an empty setup.
QString itemRefusal(const QString& itemId, const combat::Setup& setup);

// The dragon's life is within its range, and the player has a scroll to seal it with.
bool canCatchDragon(Battle& battle);

// The server has accepted it, and the user's choice has ended. Passes the turn once, or ends the battle.
void onUseItem(Battle& battle, combat::CharacterModel& user, const QString& itemId);
