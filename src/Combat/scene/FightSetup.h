// What the client hands to the rules.
#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/BattleVars.h"
#include "Combat/rules/Dice.h"
#include "Combat/rules/Tables.h"

struct LauncherState;

// From the flags of the moment. A class that an exam lends becomes the character's.
combat::Setup setupOf(const Lineup& lineup, const LauncherState& exam);

const combat::Tables& clientTables();
combat::Dice& clientDice();
