// What a fighter has on its action bar. A skill without a place there can't be chosen.
#pragma once

#include "Combat/rules/fighters/CharacterModel.h"

namespace server::judge {

combat::Skills barOf(const combat::CharacterModel& fighter); // of every kind

// Four of the equipped ones, or all if there are fewer.
combat::Skills drawSkillsOf(const combat::CharacterModel& fighter, combat::Dice& dice);

// In chakra; of a sage skill in sage energy.
int costOf(combat::CharacterModel& fighter, const combat::Skill& skill);
bool canPayFor(combat::CharacterModel& fighter, const combat::Skill& skill);

} // namespace server::judge
