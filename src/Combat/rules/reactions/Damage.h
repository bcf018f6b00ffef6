#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

// The pipeline: what the attacker raises, the clan's training hall, the critical hit, what the defender takes off.
int calculateDamage(Fighter& attacker, int damage, Fighter& defender);

// A few enemies take more or less from certain types of skill.
int addElementalDamage(int damage, int skillType, const Fighter& target);

// One hit of the battle's attacker on one defender that hasn't dodged, with the reactions of both.
void handlingDamage(Fighter& defender, int damage);
// What the attack's passive effects and the attacker's buffs and gear add to that hit.
void customAfterHit(const EffectList& effects, Fighter& defender);

} // namespace combat
