// How every single-player battle ends: with what it has brought, or with the word that it brought nothing.
#pragma once

#include "Storage/Reward.h"
#include "app/Main.h"

// Adds the gold and the rewards to the player's state and opens the popup that leads back to the village. The
// experience is only shown: the battle has stored it, and the new level, before.
// `rewards` is a list of entries, or one of "Lost", "Run" and "Testing". `record` is the whole reply, if there is one.
void battleRewards(Main& main, const QString& xp, const QString& gold, const Value& rewards, bool levelUp = false,
                   const Value& record = {});

// Closes the battle and all over it, forgets its kind, and opens the village and the panel from which it began.
void returnFromBattle(Main& main);

// The same for a screen that opens something else than the village, and whose log-in must last.
void putBattleAway(Main& main);

// A battle's entry may also give its count as a third word, "material_69_2". Its quantity is at least 1.
Reward parseBattleReward(const QString& entry);
