// Plays three of the games as their pictures ask for it, for the tour and the tests.
#pragma once

#include "app/Tour.h"

#include <set>

namespace quickHands {

// These two play one stage, from its title to whatever it ends in.
// Gives each obstacle its taps, but for these, which count from 1.
void runAlong(Tour& tour, const std::set<int>& missed = {});

// Every so many milliseconds shoots the board that has stood longest, unless it is a bomb.
void shootBoards(Tour& tour, int pace);

// Waits for a skill to be played on the sail, and picks the plaque that names it, or one that doesn't.
void nameSkill(Tour& tour, bool rightly = true);

} // namespace quickHands
