// Plays the two quick games as their pictures ask for it, for the tour and the tests. Each call plays one stage, from
// its title to whatever it ends in.
#pragma once

#include "app/Tour.h"

#include <set>

namespace quickHands {

// Gives each obstacle its taps, but for these, which count from 1.
void runAlong(Tour& tour, const std::set<int>& missed = {});

// Every so many milliseconds shoots the board that has stood longest, unless it is a bomb.
void shootBoards(Tour& tour, int pace);

} // namespace quickHands
