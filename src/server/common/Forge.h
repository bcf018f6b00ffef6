// What the blacksmith and the markets share: a recipe of rules/forge.json, forged all or nothing.
#pragma once

#include "server/Call.h"

namespace server {

Value recipeFor(Call& call, const char* list, const Value& item); // refuses what that list can't make

// Takes the parts ("material_01:3") and hands over the item. Answers the reply from which the game does the same.
Value forge(Call& call, Player& player, const QString& item, const QStringList& parts);

} // namespace server
