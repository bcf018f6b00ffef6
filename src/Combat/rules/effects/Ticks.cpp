/*
 * Carries a fighter's effects through its turn: each active one acts on the bearer's pools, is
 * listed over its head and may bid to decide the turn, and a separate pass counts the durations
 * down. What a key does comes mostly from its row in the Effects table, while a few keys are
 * handled by name. `showActiveEffects` ties the helpers together and returns the strongest hold.
 * `deductDurationOfEffects` then builds the list of survivors and hands it back to the effects
 * manager. The other functions grant buffs at low life, add chaos or clear debuffs.
 */
#include "Combat/rules/effects/Ticks.h"

#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

using Effects::Trait;

constexpr Key toadSpiritSkill = u"skill_3006";

// The points that one of the record's amounts makes of a pool.
int calculateEffectAmount(const Effect& effect, const char* field, int maximum)
{
    // With a percent record, 10 of a maximum of 500 gives 50; otherwise the field holds the points
    // themselves and the maximum plays no part.
    return effect.isPercent() ? percentOf(maximum, effect.number(field)) : effect.whole(field);
}

// Moves life from the carrier to whoever the record names by team and number. If that fighter is
// absent or dead, the carrier loses nothing either.
void parasiteDrain(Fighter& carrier, const Effect& parasite)
{
    if (!parasite.has("from_team"))
        return;
    const Team team = parasite.text("from_team") == u"player" ? Team::Player : Team::Enemy;
    Fighter* caster = carrier.fight.at({team, parasite.whole("from_number")});
    if (!caster || caster->isDead())
        return;
    HealthManager& health = carrier.health_manager;
    // Worked out once, before either pool changes, so both sides are handed the same figure. Any
    // `reduce_type` but "MAX" measures the life left, so the drain shrinks as the carrier weakens.
    const int amount =
        parasite.amountOf(parasite.text("reduce_type") == u"MAX" ? health.getMaxHP() : health.current_hp);
    caster->health_manager.addHealth(amount, "Parasite +");
    health.reduceHealth(amount, "Parasite -");
}

struct TickAmounts {
    int hpGain = 0, cpGain = 0, hpLoss = 0, cpLoss = 0;
};

// Only calculates; the caller applies the result. Amounts that are not named in a return stay 0.
TickAmounts tickAmountsOf(const Fighter& bearer, const Effect& effect, Key key)
{
    // The `amount` of these three is what they do to damage. Their toll has a field of its own, always a percent.
    const int maxHP = bearer.health_manager.getMaxHP();
    // This returns before the `skip_turn` test below, so that effect does not spare the bearer
    // these tolls.
    if (isAmong(key, {u"infection", u"inquisitor", u"chill"})) {
        const double toll = effect.number(key == u"chill" ? "frostbite_amount" : "amount_reduce");
        return {.hpLoss = effect.isPercent() ? percentOf(maxHP, toll) : 0};
    }

    // `skip_turn` silences both gains and losses of HP but leaves CP alone. The lambdas run only
    // for traits that the row has, so the other fields are not read.
    const auto hp = [&] { return bearer.hadEffect(u"skip_turn") ? 0 : calculateEffectAmount(effect, "amount", maxHP); };
    const auto cp = [&] { return calculateEffectAmount(effect, "amount_cp", bearer.health_manager.max_cp); };
    const Effects::Row& row = Effects::rowOf(key);
    return {.hpGain = row.has(Trait::GainsHP) ? hp() : 0,
            .cpGain = row.has(Trait::GainsCP) ? cp() : 0,
            .hpLoss = row.has(Trait::LosesHP) ? hp() : 0,
            .cpLoss = row.has(Trait::LosesCP) ? cp() : 0};
}

// What the effect does to its bearer's pools at each turn.
void handleEffectIfImmediately(Fighter& bearer, const Effect& effect, Key key)
{
    // The drain needs a second fighter, which the tick amounts cannot express.
    if (key == u"parasite")
        return parasiteDrain(bearer, effect);

    HealthManager& health = bearer.health_manager;
    // All four amounts are fixed before a pool moves. Those of zero or less are dropped, so a
    // negative amount does not turn a gain into a loss.
    const TickAmounts tick = tickAmountsOf(bearer, effect, key);
    if (tick.hpGain > 0)
        health.addHealth(tick.hpGain, effect.name() + " +");
    if (tick.cpGain > 0)
        health.addCP(tick.cpGain, effect.name() + " +");
    if (tick.hpLoss > 0)
        health.reduceHealth(tick.hpLoss, effect.name() + " -");
    if (tick.cpLoss > 0)
        health.reduceCP(tick.cpLoss, effect.name() + " -");
}

void listEffect(Fighter& bearer, const Effect& effect, Key key)
{
    const Effects::Listing listing = Effects::rowOf(key).listing;
    // A TurnLess effect with a duration of 3 is shown with 2, and with a duration of 1 it is not
    // shown at all. NameAlone ignores the count.
    const double turns = effect.number("duration") - (listing == Effects::Listing::TurnLess ? 1 : 0);
    if (listing == Effects::Listing::NameAlone)
        bearer.fight.showEffectInfo(bearer.place, effect.name(), false);
    else if (listing != Effects::Listing::Hidden && turns != 0)
        bearer.fight.showEffectInfo(bearer.place, effect.name() + ' ' + QString::number(cut(turns)), false);
}

void recoverForHeldEffects(Fighter& bearer)
{
    // Each recovery runs once for the whole list, however many effects are in it.
    if (!bearer.effects_manager.dataBuff.empty()) {
        checkAddHealthAfterGotBuff(bearer);
        checkAddCPAfterGotBuff(bearer);
    }
    if (!bearer.effects_manager.dataDebuff.empty()) {
        checkAddHealthAfterGotDebuff(bearer);
        checkAddCPAfterGotDebuff(bearer);
    }
}

// The strongest hold decides; among the others, the last.
QString strongestOf(const QStringList& holds)
{
    // Strength is the outer loop, so a hold that skips the turn wins even if one that confuses was
    // filed before it. Between two of equal strength the first is taken.
    for (const Trait strength : {Trait::SkipsTurn, Trait::Confuses, Trait::Bars, Trait::Seals})
        for (const QString& hold : holds)
            if (Effects::rowOf(hold).has(strength))
                return hold;
    return holds.isEmpty() ? QString() : holds.last();
}

// Takes a turn off the effect. False if it is to go.
bool outlastsCountdown(const Effect& effect)
{
    const Effects::Deduct deduct = Effects::getEffectDeductType(effect.key());
    if (deduct == Effects::Deduct::Never || !effect.has("duration"))
        return true;
    const double duration = effect.number("duration");
    // From a duration of 2, an AfterAttack effect goes at the second countdown (2, 1, gone). The
    // other kinds stay on at 0 and go at the third (2, 1, 0, gone).
    if (!(duration > 0) || (deduct == Effects::Deduct::AfterAttack && duration == 1))
        return false;
    effect.set("duration", duration - 1);
    return true;
}

} // namespace

void checkForSnakeShadow(Fighter& fighter)
{
    const Effect shadow = fighter.getEffect(u"snake_shadow");
    // Chaos comes only with exactly 5, 3 or 1 turns left, and lasts as long as the shadow's own
    // record says.
    if (const double left = shadow.number("duration"); left == 5 || left == 3 || left == 1)
        fighter.effects_manager.addEffect(EffectsManager::Type::Debuff, "chaos", "Chaos", 0, "",
                                          shadow.whole("chaos_duration"));
}

void getCriticalAndAccuracyWhenHPBelow(Fighter& fighter)
{
    const Value spirit = fighter.senjutsu(toadSpiritSkill);
    const HealthManager& health = fighter.health_manager;
    // The percentage is rounded before it is compared: 254 of 1000 is 25.4, which becomes 25 and
    // still meets a condition of 25. The `max` keeps a maximum of 0 from dividing by zero.
    if (!spirit.isRecord() ||
        roundOf(double(health.current_hp) / std::max(1, health.max_hp) * 100) > spirit["hp_condition"].toNumber())
        return;
    const auto grant = [&](const char* key, const char* name, const Value& amount) {
        fighter.effects_manager.addBuff(Effect::of(
            {{"effect", key}, {"effect_name", name}, {"type", "Buff"}, {"duration", 1}, {"amount", amount}}));
    };
    grant("toad_concentration", "Concentration", spirit["amount"]);
    grant("toad_attention", "Attention", spirit["increase_accuracy"]);
}

// In these records `chance` is the percent of life below which they act.
void getAccuracyBelowHP(Fighter& fighter)
{
    const HealthManager& health = fighter.health_manager;
    // The comparison is strict: with a maximum of 1000 and a `chance` of 30, life of 299 acts and
    // 300 does not.
    for (const Effect& record : gearFx(fighter, u"accuracy_up_below_hp"))
        if (health.current_hp < cut(health.max_hp * record.number("chance") / 100))
            fighter.effects_manager.addEffect(EffectsManager::Type::Buff, "increase_accuracy", "Increase Accuracy",
                                              record.whole("amount"), "percent", 1);
    gearTurnStart(fighter);
}

QString showActiveEffects(Fighter& fighter)
{
    QStringList holds;
    for (const Effect& effect : fighter.effects_manager.getActiveEffects()) {
        const QString key = effect.key();
        if (effect.number("duration") != 0) {
            handleEffectIfImmediately(fighter, effect, key);
            if (effect["add_in_array"] == Value(true))
                holds << key;
        }
        // An effect with less than one turn left has already acted above, and its hold may already
        // count. Setting it to 0 keeps it from acting again, and it is not listed.
        if (effect.number("duration") < 1) {
            effect.set("duration", 0);
            continue;
        }
        listEffect(fighter, effect, key);
        if (Effects::doesEffectSkipTurns(key))
            holds << key; // marked or not
    }
    recoverForHeldEffects(fighter);
    return strongestOf(holds);
}

void deductDurationOfEffects(Fighter& fighter)
{
    // Survivors go into a new list, so nothing is removed from the active effects while they are
    // being walked.
    EffectList remaining;
    for (const Effect& effect : fighter.effects_manager.getActiveEffects())
        if (outlastsCountdown(effect))
            remaining.push_back(effect);
    fighter.effects_manager.refile(remaining);
}

void checkPurifyOnRoundStart(Fighter& fighter)
{
    if (!fighter.effects_manager.isUnder(Trait::ClearsDebuffs))
        return;
    // The debuffs go first; the recoveries then run without the check for held buffs that
    // `recoverForHeldEffects` makes.
    fighter.effects_manager.purifyPlayer("Debuff Clear");
    checkAddCPAfterGotBuff(fighter);
    checkAddHealthAfterGotBuff(fighter);
}

// The sage modes' rule brings the background back. It knows only their own buff, so Alter Reality is looked for here.
void checkBackgroundChangeFinish(Fighter& fighter)
{
    if (!fighter.hadEffect(u"domain_expansion"))
        bgFinish(fighter);
}

} // namespace combat
