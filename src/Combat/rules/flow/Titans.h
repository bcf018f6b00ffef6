// Each Titan Mode that a fighter holds names a talent, which follows its attacks once a turn.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fight;
class Fighter;

bool titanBlocked(const Fighter& bearer, const Effect& titanMode); // that titan is already there

// These are about the battle's attacker.
QStringList titanList(const Fight& fight);
QString titanSkill(const Fight& fight);                       // the one that followed last, or else the first
QString nextTitan(const Fight& fight, const QString& usedId); // "" if none is left
QString takeTitan(Fight& fight, const QString& usedId);
bool markTitan(Fight& fight, const QString& skillId); // false if it is no titan
void resetTitans(Fight& fight);

} // namespace combat
