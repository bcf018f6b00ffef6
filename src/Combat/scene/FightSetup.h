// What the client hands to the rules.
#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/BattleVars.h"
#include "Combat/rules/Dice.h"
#include "Combat/rules/Tables.h"

combat::Setup setupOf(const Lineup& lineup); // for `Character.battle`

const combat::Tables& clientTables();
combat::Dice& clientDice();
