/*
 * Turns an effect's catalogue row into the kinds the planner reasons with, adding plain Buff or
 * Debuff only where no narrower type claims the effect.
 */
#include "Combat/rules/ai/EffectKinds.h"

#include "Combat/rules/effects/Effects.h"

namespace combat::ai {

EffectKinds kindsOf(Key key)
{
    using enum Kind;
    const Effects::Row& row = Effects::rowOf(key);
    EffectKinds kinds = row.kinds;
    if (row.type == Effects::Type::Buff && !kinds.has(Purify, Heal, Resist, Disperse))
        kinds.add(Buff);
    if (row.type == Effects::Type::Debuff && !kinds.has(Stun, Drain, Disperse))
        kinds.add(Debuff);
    return kinds;
}

} // namespace combat::ai
