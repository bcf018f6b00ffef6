// What a consumable does in a battle against the computer.
#pragma once

#include <QString>

class Battle;

namespace combat {
class CharacterModel;
}

// Why the item can't be used in a battle of this mode; empty if it can. A live battle between players has no mode.
QString itemRefusal(const QString& itemId, QStringView battleMode);

// The dragon's life is within its range, and the player has a scroll to seal it with.
bool canCatchDragon(Battle& battle);

// The server has accepted it, and the user's choice has ended. Passes the turn once, or ends the battle.
void onUseItem(Battle& battle, combat::CharacterModel& user, const QString& itemId);
