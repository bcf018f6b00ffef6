// What a loss of life or chakra sets off. The attacker and the defender are the battle's.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

// An effect that a hit or a turn may bring about.
struct Reaction {
    int chance = 100;
    int duration = 0;
    int amount = 0;
    QString calc_type;
    QString effect;
    bool isDebuff = true;
    bool switch_att_def = false;
    QString name;
    bool passive = false;
};

// Rolls, always, and on success gives the effect to the recipient.
void checkPassiveEffectToActiveAfterBeingHit(Fighter& recipient, const Reaction& reaction);
void checkRandomS16(Fighter& recipient, const Effect& record);

// ---- Within the loss of life from a plain hit, in this order.
int checkReduceHealthEffects(Fighter& fighter, int damage); // answers what is left of the damage
void calculateKnowledgeOfTime(Fighter& fighter, int damage);
void reactToHealthLost(Fighter& fighter, int lost);

void resetKnowledgeOfTime(Fighter& fighter); // the damage that was put off falls due
void activateMeridianKekkai(Fighter& fighter, int lost, int before);

} // namespace combat
