// Every effect that the battle knows is one row of a table, with all that is true of it. Catalogue.cpp has those that
// a fighter holds; Instant.cpp and Custom.cpp those that act once, beside what they do; GearKeys.cpp the rest.
// Nothing here needs a fighter or ever changes, so all threads share it.
#pragma once

#include "Combat/rules/ai/EffectKinds.h"

#include <optional>

namespace combat {

class Fighter;

// What buffs, debuffs and gear can raise or lower.
enum class Stat { Accuracy, Dodge, Critical, Combustion, Purify, Reactive, Agility, CpCosting };

} // namespace combat

namespace combat::Effects {

enum class Type { None, Buff, Debuff };

// Counted down before its bearer acts. AfterAttack is held for one turn more, so that it lasts as many actions.
enum class Deduct { AfterAttack, Immediately, Never };

// How it is named at the start of its bearer's turn. TurnLess shows a turn less than is left, as AfterAttack needs.
enum class Listing { WithTurns, TurnLess, NameAlone, Hidden };

enum class Trait {
    // What kind of turn its bearer gets. Under several effects the first trait in this order decides, down to Seals;
    // without any of those, the last effect that has TurnControl.
    SkipsTurn, // none
    Confuses,  // it acts at random
    Bars,      // the same, though it isn't confused
    Seals,     // it chooses from what is left; a creature loses its turn
    Restricts, // the same
    Teases,    // it strikes with its weapon
    TurnControl,
    Lock, // a character so held can't copy a skill

    // What it forbids its bearer. Bars forbids all skills as well, and Restricts all ninjutsu.
    NoWeapon,
    NoCharge,
    NoNinjutsu,
    NoTalents, // nor sage skills
    NoSkills,
    NoHealing,
    NoCPGain,
    NoBuffs,

    // What it gives its bearer besides.
    FreeCP, // skills cost none
    FreeSP,
    ResistsDebuffs,
    ClearsDebuffs, // at the start of each of its turns
    SageMode,      // higher maxima, by one such mode at a time
    OtherBackground,

    // At the start of each of its bearer's turns.
    GainsHP,
    GainsCP,
    LosesHP,
    LosesCP,

    // The stats, in the order of Stat. A buff raises them, a debuff lowers them.
    Accuracy,
    Dodge,
    Critical,
    Combustion,
    PurifyChance,
    ReactiveForce,
    Agility,
    CpCost,

    // Damage, of the hits that its bearer deals and takes.
    DealsMore,
    DealsLess,
    TakesMore,
    TakesLess,
    Protects, // TakesLess once more, and before all others

    // How it stays.
    CannotPurified,
    CannotDisperse,
    CannotRenewed, // given again, it changes nothing

    // The family, to which something may be immune.
    Burns,
    Bleeds,
    Poisons,
    Injures,
    Freezes,
    Stuns,
    Slows,
    Lulls,
    Weakens,

    // How it is given.
    Weapon,       // gear may have it: then a blow of the weapon applies it
    CustomBuff,   // acts as soon as it is given as a buff, and nothing resists it
    CustomDebuff, // the same for a debuff
    OnlyAsDebuff, // an instant effect that is held if it is given as a buff
};
using Traits = Flags<Trait>;

constexpr Traits operator|(Trait one, Trait other)
{
    return Traits(one) | other;
}
constexpr Trait traitOf(Stat stat)
{
    return Trait(int(Trait::Accuracy) + int(stat));
}

// An empty cell of the table. No cell has a default: whoever adds a row says something to each.
constexpr struct {
    template <class Enum>
    constexpr operator Flags<Enum>() const
    {
        return {};
    }
} _;

struct Row {
    using Act = void (*)(Fighter& target, const Effect& effect);

    Key effect; // as the game data spells it
    Type type = Type::None;
    QStringView effect_name; // as a player sees it; only a buff or debuff has one
    Deduct duration_deduct = Deduct::AfterAttack;
    Listing listing = Listing::WithTurns;
    Traits traits;
    ai::EffectKinds kinds;
    const char* amountField = "amount"; // by which it raises or lowers a stat
    Key appliedAs;                      // gear that strikes with the weapon applies this effect
    Act act = nullptr;                  // it does this at once, and isn't held

    constexpr Row() = default;
    constexpr Row(Key effect) : effect(effect) {}
    constexpr Row(Key effect, QStringView effect_name, Deduct duration_deduct, Listing listing, Traits traits,
                  ai::EffectKinds kinds)
        : effect(effect), effect_name(effect_name), duration_deduct(duration_deduct), listing(listing), traits(traits),
          kinds(kinds)
    {
    }
    constexpr Row(Key effect, Listing listing, Traits traits, ai::EffectKinds kinds)
        : effect(effect), listing(listing), traits(traits), kinds(kinds)
    {
    }
    constexpr Row(Key effect, Key appliedAs, Traits traits, ai::EffectKinds kinds)
        : effect(effect), traits(traits), kinds(kinds), appliedAs(appliedAs)
    {
    }
    constexpr Row(Key effect, Act act, Traits traits, ai::EffectKinds kinds)
        : effect(effect), traits(traits), kinds(kinds), act(act)
    {
    }

    constexpr Row as(Type itsType, QStringView name, Deduct deduct) const
    {
        Row named = *this;
        named.type = itsType;
        named.effect_name = name;
        named.duration_deduct = deduct;
        return named;
    }
    constexpr Row amountIn(const char* field) const
    {
        Row other = *this;
        other.amountField = field;
        return other;
    }
    constexpr Row appliedByWeaponAs(Key other) const
    {
        Row renamed = *this;
        renamed.appliedAs = other;
        return renamed;
    }

    bool has(std::same_as<Trait> auto... anyOf) const { return traits.has(anyOf...); }
};

// The tables.
extern const std::span<const Row> buffs, debuffs, otherSpellings, weaponGear, wornGear, instantEffects, customEffects;

const Row& rowOf(Key key); // an empty one for a key that no table has

inline bool isBuff(Key key)
{
    return rowOf(key).type == Type::Buff;
}
inline bool isDebuff(Key key)
{
    return rowOf(key).type == Type::Debuff;
}
std::optional<QString> getEffectName(Key key); // of a buff or debuff
QStringList getAllEffectNames(Type type);

inline Deduct getEffectDeductType(Key key)
{
    return rowOf(key).duration_deduct;
}
bool isInstant(Key key); // it acts once, and is never held
inline bool doesEffectSkipTurns(Key key)
{
    return rowOf(key).has(Trait::SkipsTurn);
}
inline bool doesEffectCannotPurified(Key key)
{
    return rowOf(key).has(Trait::CannotPurified);
}
inline bool doesEffectCannotDisperse(Key key)
{
    return rowOf(key).has(Trait::CannotDisperse);
}

// Gear that strikes with the weapon, and the effect that it then applies.
bool doesEffectGoesToActiveAfterPassive(Key key);
QString convertPassiveToActiveEffect(Key key);

} // namespace combat::Effects
