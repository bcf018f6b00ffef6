// A character's skill at the frames of its animation that matter.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class CharacterModel;
class Fighter;
struct Skill;

void skillHit(CharacterModel& caster, const Skill& skill);
void skillFinished(CharacterModel& caster, const Skill& skill);

// The effects with what the attacker's buffs and talents add to a skill of that type.
EffectList getElementalEffects(Fighter& attacker, EffectList effects, int skillType);

} // namespace combat
