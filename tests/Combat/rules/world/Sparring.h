// Bouts on the packed world, in which one thing is tried among many others.
#pragma once

#include "Combat/rules/FightTest.h"

namespace combat {

// The records of a packed table, as they are in its file.
Value packedRecords(const QString& file);

// What must be in a bout. All else is drawn from the world.
struct Kit {
    QStringList skills; // the hero's favourites
    QStringList talents, sageSkills;
    QString classSkill, weapon, back, accessory, pet, npc;
    Value item;       // the effects of a consumable that the hero keeps taking
    Value foesAttack; // of a creature that stands in for the rival
};

struct Bout {
    std::vector<int> course; // at each turn, who acts and what is in everybody's pools
    QStringList shown;       // texts, and the ids of the skills played
};

// The hero and a weak friend against a rival. All dice of a turn fall alike, so two bouts of one seed differ only by
// what has had a consequence, and not by a roll more or less.
Bout spar(const Tables& tables, const Kit& kit, unsigned seed);

} // namespace combat
