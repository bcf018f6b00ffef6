/*
 * Moves HP, CP or SP from one fighter to another. Each drain first settles who loses and who
 * gains, with sidesOf swapping the two on request, then works out the amount and changes both
 * health managers. The drains of HP and CP share beginDrain, which also lets the receiver's talent
 * heal it. Those of SP do without that talent and the check for refused buffs.
 */
#include "Combat/rules/effects/Drains.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

struct DrainSides {
    // The one who loses, which after a swap is the fighter that the fight named as receiver. It
    // can then be null, unless beginDrain has ruled that out.
    Fighter* victim;
    Fighter* receiver;
};

// A drain that answers a hit runs the other way.
DrainSides sidesOf(const Effect& drain, Fighter& victim, Fighter* receiver)
{
    return drain.flag("switch_att_def") ? DrainSides{receiver, &victim} : DrainSides{&victim, receiver};
}

// Finds the receiver of a drain of life or chakra, and lets its talent heal it first. Nothing without one.
std::optional<DrainSides> beginDrain(Fighter& victim, const Effect& drain)
{
    Fighter* receiver = drain.key().startsWith(u"pet_") ? victim.fight.master_model : victim.fight.attacker_model;
    if (!receiver)
        return {};
    // Comes before the swap and before any amount is worked out. In a reversed drain the fighter
    // healed here is the one who then loses, and a share of current HP includes the healing.
    recoverByDrainTalent(receiver);
    return sidesOf(drain, victim, receiver);
}

bool refusesDrainedGain(Fighter& receiver)
{
    const bool refuses = receiver.effects_manager.isUnder(Effects::Trait::NoBuffs);
    if (refuses)
        receiver.createDisplay("Buff Resisted");
    return refuses;
}

void moveDrainedHP(const DrainSides& sides, const Effect& drain)
{
    HealthManager& victim = sides.victim->health_manager;
    // A key with "current" in it overrules the "MAX". At 500 of 2000 HP an amount of 10 takes 200
    // of the maximum but 50 of the current.
    const bool ofMaximum = drain.text("reduce_type") == u"MAX" && !drain.key().contains(u"current");
    const int amount = percentOf(ofMaximum ? victim.getMaxHP() : victim.current_hp, drain.amount());
    // A dead receiver stops the whole move, so the victim keeps its HP.
    if (sides.receiver->isDead())
        return;
    // A refusal costs only the gain. The victim loses the HP all the same.
    if (!refusesDrainedGain(*sides.receiver))
        sides.receiver->health_manager.addHealth(amount, "HP Drain +");
    victim.reduceHealth(amount, "HP Drain -");
}

void moveDrainedCP(const DrainSides& sides, const Effect& drain)
{
    HealthManager& victim = sides.victim->health_manager;
    const int amount =
        percentOf(drain.text("reduce_type") == u"MAX" ? victim.max_cp : victim.current_cp, drain.amount());
    if (!refusesDrainedGain(*sides.receiver))
        sides.receiver->health_manager.addCP(amount, "CP Drain +");
    // This key hands over the drain itself, not the amount worked out above.
    if (drain.is(u"drain_cp_stun"))
        victim.reduceCPFromDebuff(drain, "CP Drain -");
    else
        victim.reduceCP(amount, "CP Drain -");
}

// Never more than the victim has.
int drainedSP(const HealthManager& victim, const Effect& drain, bool isPercent)
{
    const int base = drain.text("reduce_type") == u"CURRENT" ? victim.current_sp : victim.max_sp;
    return std::min(isPercent ? percentOf(base, drain.amount()) : drain.whole("amount"), victim.current_sp);
}

} // namespace

void recoverByDrainTalent(Fighter* drainer)
{
    if (const int recovery = drainer ? getRecoverWhenHPReducedByTalent(*drainer) : 0; recovery > 0)
        drainer->health_manager.addHealth(recovery, "HP +");
}

void drainHP(Fighter& victim, const Effect& drain)
{
    if (const auto sides = beginDrain(victim, drain))
        moveDrainedHP(*sides, drain);
}

void drainCP(Fighter& victim, const Effect& drain)
{
    if (const auto sides = beginDrain(victim, drain))
        moveDrainedCP(*sides, drain);
}

// Begins only once, so the talent heals once for both moves.
void drainHPAndCP(Fighter& victim, const Effect& drain)
{
    if (const auto sides = beginDrain(victim, drain)) {
        moveDrainedHP(*sides, drain);
        moveDrainedCP(*sides, drain);
    }
}

void drainSP(Fighter& victim, const Effect& drain)
{
    const auto [loser, receiver] = sidesOf(drain, victim, victim.fight.attacker_model);
    if (!loser || loser->health_manager.max_sp == 0)
        return;
    // Whatever isn't marked as a number counts as a percentage here, while drainSPForMaster
    // requires the percentage to be marked.
    const int amount = drainedSP(loser->health_manager, drain, !drain.isNumber());
    if (amount <= 0)
        return;
    // The receiver gets half, rounded down: of 15 lost, 7 arrive.
    if (receiver)
        receiver->health_manager.addSP(amount / 2, "Drain SP +");
    loser->health_manager.reduceSP(amount, "Drain SP -");
}

// The master gets the full amount, and without a master the victim loses nothing.
void drainSPForMaster(Fighter& victim, const Effect& drain)
{
    Fighter* master = victim.fight.master_model;
    const int amount = drainedSP(victim.health_manager, drain, drain.isPercent());
    if (!master || amount <= 0)
        return;
    victim.health_manager.reduceSP(amount, "SP Drain -");
    master->health_manager.addSP(amount, "SP Drain +");
}

void absorbHpToSP(Fighter& victim, const Effect& drain)
{
    const auto [loser, receiver] = sidesOf(drain, victim, victim.fight.attacker_model);
    if (!loser || loser->health_manager.max_hp == 0)
        return;
    // Taken from current HP: at 300 and an amount of 10 the loser gives 30 HP, and the receiver
    // gets 15 SP.
    const int amount = percentOf(loser->health_manager.current_hp, drain.amount());
    if (receiver)
        receiver->health_manager.addSP(amount / 2, "Absorb SP +");
    loser->health_manager.reduceHealth(amount, "Absorb HP -");
}

} // namespace combat
