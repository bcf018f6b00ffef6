// The skills that a character takes into a live battle.
#pragma once

#include "server/Call.h"

namespace server::pvp {

// All that it could take: [{id, type: 1 helps the caster, 2 is aimed at the enemy, cat: 1 offense, 2 defense}].
Value skillPool(Call& call, const Player& player);

// Those that were chosen, as far as it still may use them; otherwise what it has equipped.
QStringList skillsFor(const Player& player, const QStringList& chosen);

} // namespace server::pvp
