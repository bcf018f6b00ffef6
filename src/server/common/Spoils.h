// What a won battle brings.
#pragma once

#include "server/Call.h"

namespace server {

// Rolls for each of the ids, once for every win; `chances` are per cent by kind, such as {"material": 60}. Answers a
// reward list in which each material stands once, with its count.
QStringList rollDrops(Call& call, const QStringList& ids, const Value& chances, int wins = 1);

QStringList experienceAndGold(qint64 experience, qint64 gold); // as a reward list

// Experience and gold as a mission of that level pays them, in per cent such as {"xp": 100, "gold": 40}: what a battle
// pays that has no level of its own.
QStringList missionsPay(World& world, int level, const Value& percent, int wins = 1);

// A boss that grows with the player pays as much as its sheet shows, in gold and in experience, and teaches as much as
// a mission on top, with each battle.
QStringList growingPay(World& world, int level, qint64 shown, int battles = 1);

// Where the dragon hunt's signpost points but no boss lives: the day's first win of that mode brings a box.
QStringList strayDragonBall(Player& player, Call& call, const QString& mode);

} // namespace server
