// A character's skills stand in its inventory, in the set that it fights with, in its presets and its defenders.
#pragma once

#include "server/Call.h"

namespace server {

// Lists of skill ids, by the preset's id. Changed in place.
Value skillPresetsOf(Player& player);

bool ownsItOrAHigherRank(const Player& player, Call& call, const QString& id);

// Without what the player no longer has, such as a skill that an update has dropped.
QStringList stillOwned(const Player& player, QStringList skills);

// Takes a skill from all those places, and puts the successor there, if it has one.
void replaceSkill(Player& player, const QString& skill, const QString& successor = {});

// Whether a record of the table "skills" is of a kind that belongs in the set: an element's, taijutsu or genjutsu.
bool belongsInSet(const Value& skill);

// Refuses unless the player may fight with these. A skill above the character's level may stay in a set that had it
// `before`, but can't join one.
void checkSkillSet(Call& call, const Player& player, QStringList set, const Value& before);

// Of a rule with a number each for "free" and "premium".
int forAccountOf(const Player& player, const Value& rule);

} // namespace server
