// What an effect means to an enemy that plans. A key may be of several kinds, and then counts for each.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat::ai {

enum class Kind {
    // The types, by which a skill is tagged and searched for.
    Purify,
    Buff,
    Resist,
    Disperse,
    Heal,
    Stun,
    Drain,
    Debuff,
    ListedDebuff, // a debuff by our own list, not only by the catalogue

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
    Disabling,
};

class EffectKinds {
public:
    void add(Kind kind) { bits |= bitOf(kind); }
    void add(EffectKinds others) { bits |= others.bits; }
    bool has(std::same_as<Kind> auto... anyOf) const { return bits & (bitOf(anyOf) | ...); }

private:
    static unsigned bitOf(Kind kind) { return 1u << int(kind); }

    unsigned bits = 0;
};

EffectKinds kindsOf(Key key);

} // namespace combat::ai
