// What the passive stats of talents and sage skills add to the character's figures outside battle.
//
// A level record may list `passive_stats`, each {field, calc, amount}. One with `types`, `skills` or `taijutsu` is
// conditional: it is meant for certain attacks only. Entries are those of a level list, "skill_3208:4".
#pragma once

#include "platform/data/Value.h"

// A namespace, since the battle adds its own hooks to it.
namespace SenjutsuInfo {

bool hasConditions(const Value& passive);

double levelFlat(const Value& level, const QString& field);   // the unconditional flat stats of a level record
double entryFlat(const QString& entry, const QString& field); // of one sage level
double entriesFlat(const QString& field);                     // of all the character's sage skills

double statMaxHp(const QString& entry, double base); // the rise that one sage level gives
double statMaxCp(double base);                       // the rise that all of them give

// The value with the talents' and the sage skills' stats. The talents' percentages are taken of the base.
double profileStat(const QString& stat, double value, double base);
double sageProfileAdd(const QString& stat, double value);

// The levels that a boss which grows with the player has above them: 5, or 0 to 5 in a monster hunt.
int bossLevelBonus();

} // namespace SenjutsuInfo
