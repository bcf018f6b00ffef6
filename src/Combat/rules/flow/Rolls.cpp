/*
 * Rolls dodges, criticals, purifies and combustions, and picks the slot that a team attacks. The
 * outcomes are left in the defender or in fight.vars, where the code that resolves the attack
 * reads them. They all draw on the fight's one set of dice, so adding, dropping or moving a roll
 * shifts those that come after it.
 */
#include "Combat/rules/flow/Rolls.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

Effect attackHasEffect(const Fighter& attacker, Key key)
{
    const EffectList& effects = attacker.attack_result.effects;
    // When nothing matches, the answer is an empty Effect, which counts as false in the callers'
    // tests.
    const auto found = std::ranges::find_if(effects, [=](const Effect& effect) { return effect.is(key); });
    return found == effects.end() ? Effect() : *found;
}

double gearExtraAccuracy(Fighter& defender, Fighter& attacker)
{
    double extra = 0;
    // An amount of 3 against a defender with 4 active buffs adds 12, and without buffs nothing.
    if (const Effect keen = attackHasEffect(attacker, u"attack_extra_accuracy"))
        extra += cut(keen.amount() * double(defender.effects_manager.getActiveBuff().size()));
    for (const Effect& lucky : gearFx(attacker, u"chance_plus_accuracy"))
        if (attacker.fight.dice.chance(lucky.whole("chance")))
            extra += cut(lucky.amount());
    // The 1 makes this count even without debuffs: an amount of 5 adds 5 then, and 15 with two
    // debuffs.
    for (const Effect& defiant : gearFx(attacker, u"increase_accuracy_debuff_conditions"))
        extra += cut(defiant.amount()) * double(1 + attacker.effects_manager.getActiveDebuff().size());
    return extra;
}

} // namespace

void getRandomTarget(Fight& fight, Team attacking)
{
    std::vector<int> awake, sleeping;
    for (const Fighter* fighter : fight.team(otherThan(attacking)))
        if (!fighter->isDead())
            (fighter->isAsleep() ? sleeping : awake).push_back(fighter->place.slot);
    const std::vector<int>& slots = awake.empty() ? sleeping : awake;
    // Sleepers are drawn from when nobody is awake. With no one alive the slot is 0, and no roll
    // is drawn.
    fight.vars.targetOf(attacking) = slots.empty() ? 0 : slots[fight.dice.indexIn(slots.size())];
}

bool chooseTarget(Fight& fight, int slot)
{
    const Fighter* enemy = fight.at({Team::Enemy, slot});
    if (!enemy || enemy->isDead())
        return false;
    fight.vars.MASTER_PLAYER_TARGET = slot;
    if (fight.vars.IS_CHOOSING)
        fight.vars.PLAYER_TARGET = slot; // an attack under way stays where it was aimed
    fight.scene.targetChanged();
    return true;
}

void cycleTarget(Fight& fight)
{
    // Begins at the next slot and wraps round, trying the present one last: with three slots, 1
    // leads to 2, 0 and 1.
    for (int step = 1; step <= slotsPerTeam; ++step)
        if (chooseTarget(fight, (fight.vars.MASTER_PLAYER_TARGET + step) % slotsPerTeam))
            return;
}

void calculateDodge(Fighter& defender, Fighter& attacker, int hitChance)
{
    // Read in a statement of its own because C++ leaves the order of the operands of + open, and
    // gearExtraAccuracy draws rolls.
    const double ownAccuracy = attacker.getAccuracy();
    const double accuracy = ownAccuracy + gearExtraAccuracy(defender, attacker);
    // A dodge rate of 30 against a hit chance of 10 and an accuracy of 5 leaves a chance of 15.
    defender.IS_DODGED = defender.fight.dice.chance(double(defender.getDodgeRate()) - hitChance - accuracy);
}

void calculateCritical(Fighter& attacker)
{
    BattleVars& vars = attacker.fight.vars;
    int chance = attacker.getCriticalChance();
    // The two skills lift a low chance and leave one of 50 or more alone: 30 becomes 70 with
    // skill_1062, while 55 stays 55.
    if (chance < 50 && vars.SKILL_USED_ID == u"skill_1062")
        chance = 70;
    else if (chance < 50 && vars.SKILL_USED_ID == u"skill_6060")
        chance = 60;
    vars.IS_CRITICAL = attacker.fight.dice.chance(chance);
}

void checkFullCritical(Fighter& attacker)
{
    if (attackHasEffect(attacker, u"full_critical"))
        attacker.fight.vars.IS_CRITICAL = true;
}

void checkPurify(Fighter& fighter)
{
    if (fighter.fight.dice.chance(fighter.getPurify()))
        fighter.effects_manager.purifyPlayer();
}

void checkCombustion(Fighter& fighter)
{
    Fight& fight = fighter.fight;
    fight.vars.IS_COMBUSTION = fight.dice.chance(fighter.getCombustionChance());
    if (fight.vars.IS_COMBUSTION)
        fight.showEffectInfo(fighter.place, "Combustion", false);
}

} // namespace combat
