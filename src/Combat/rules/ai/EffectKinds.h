// What an effect means to an enemy that plans. A key may be of several kinds, and then counts for each.
#pragma once

#include "Combat/rules/Flags.h"
#include "Combat/rules/effects/Effect.h"

namespace combat::ai {

enum class Kind {
    // The types, by which a skill is tagged and searched for. What the catalogue has as a buff or debuff is one without
    // saying so, unless a narrower type claims it.
    Purify,
    Buff,
    Resist,
    Disperse,
    Heal,
    Stun,
    Drain,
    Debuff,

    // Buffs.
    DamageBoost,
    HighValue,
    Defensive,
    LastStand,

    // Debuffs.
    Offensive,     // weakens its bearer
    Tempo,         // costs it turns, cooldowns or charges
    Resource,      // drains or caps its pools
    Vulnerability, // makes it take more
    Dot,           // hurts it turn after turn
    Disabling,     // leaves it harmless; a Stun is worth inflicting
};

using EffectKinds = Flags<Kind>;

constexpr EffectKinds operator|(Kind one, Kind other)
{
    return EffectKinds(one) | other;
}

EffectKinds kindsOf(Key key);

} // namespace combat::ai
