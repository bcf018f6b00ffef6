// What a hunted boss leaves behind.
#pragma once

#include "platform/data/Value.h"

namespace server {

// Rolls for each of the ids, once for every win; `chances` are per cent by kind, such as {"material": 60}. Answers a
// reward list in which each material stands once, with its count.
QStringList rollDrops(const QStringList& ids, const Value& chances, int wins = 1);

QStringList experienceAndGold(qint64 experience, qint64 gold); // as a reward list

} // namespace server
