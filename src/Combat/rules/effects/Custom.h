// The effects that are small programs: they draw, steal or hand out other effects. No resistance stops them, though it
// may stop what they hand out.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Dice;
class Fighter;

Effect pickRandomBuff(Dice& dice, const Effect& randomBuff);

// True if that was all there is to the effect, so that it isn't added.
bool customBuff(Fighter& bearer, const Effect& buff);
bool customDebuff(Fighter& victim, const Effect& debuff);

} // namespace combat
