// A character's skill at the frames of its animation that matter.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class CharacterModel;
class Fighter;
struct Skill;

void skillHit(CharacterModel& caster, const Skill& skill);
void skillFinished(CharacterModel& caster, const Skill& skill);

// What the Surprise Attack class deals at that level: the more, the more life the target has left.
int surpriseAttackDamage(int level, const Fighter& target);

// The effects with what the attacker's buffs and talents add to a skill of that type.
EffectList getElementalEffects(Fighter& attacker, EffectList effects, int skillType);

} // namespace combat
