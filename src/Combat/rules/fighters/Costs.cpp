// What skills cost, and every loss of chakra and sage energy.
#include "Combat/rules/fighters/Amounts.h"
#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {

namespace {

// What a drain does to one whom a second such drain would leave without chakra.
struct DrainSequel {
    Key drain;
    const char *effect, *name, *durationField;
};

// The first row, for example, turns a "drain_cp_stun" debuff into a new "stun" debuff that lasts
// as long as the drain's own "amount_stun" says.
constexpr DrainSequel drainSequels[] = {
    {u"drain_cp_stun", "stun", "Stun", "amount_stun"},
    {u"drain_cp_injury", "meridian_injury", "Meridian Injury", "amount_injury"},
};

} // namespace

// The talent's field is read only where "skill_cp_cost" is missing, so a cost of 0 that is written
// out stays 0. Each of the three steps works on the result of the one before: buffs lower the
// cost, debuffs raise what is left, and the equipped set lowers that.
int HealthManager::modifiedCpCost(const Value& skill)
{
    constexpr Stat stat = Stat::CpCosting;
    const Value ownCost = skill["skill_cp_cost"];
    int cost = (ownCost.isMissing() ? skill["talent_skill_cp_cost"] : ownCost).toInt();
    cost = modifyChance(owner.effects_manager.getActiveBuff(stat), Operation::Remove, cost, stat);
    cost = modifyChance(owner.effects_manager.getActiveDebuff(stat), Operation::Add, cost, stat);
    return modifyChance(getEquippedSetForEffects(owner, stat), Operation::Remove, cost, stat);
}

int HealthManager::lessSageReduction(int cost)
{
    const int reduction = getCpReductionBySenjutsu(owner);
    return loweredToZero(cost, reduction > 0 ? percentOf(cost, reduction) : 0);
}

// This works out a price and changes no state, so it can be asked before the skill is used.
int HealthManager::getSkillCpAmount(const Value& skill)
{
    return owner.effects_manager.isUnder(Effects::Trait::FreeCP) ? 0 : lessSageReduction(modifiedCpCost(skill));
}

// It depends on no_cp_cost, which reduceCP sets at each payment, so it has to be called after
// that: a payment that was waived leaves the skill's cost here, and one that was made leaves 0.
void HealthManager::getSkillCpCost(const Value& skill)
{
    temp_skill_cp_cost = no_cp_cost ? lessSageReduction(modifiedCpCost(skill)) : 0;
}

int HealthManager::getSkillSpAmount(const Value& skill)
{
    return owner.effects_manager.isUnder(Effects::Trait::FreeSP) ? 0 : std::max(skill["sp_cost"].toInt(), 0);
}

// Gear may save all of a payment, but pays nothing out.
int HealthManager::lessGearSavings(int cost)
{
    // Savings apply one after another to what is left of the cost. Two records of 10 percent bring
    // 100 to 90 and then to 81, not to 80.
    for (const Effect& record : getAllCharacterSetEffects(owner)) {
        if (record.is(u"reduce_cp_consumption"))
            cost = cut(cost - (record.isPercent() ? percentOf(cost, record.amount()) : record.number("cost_cp")));
        else if (record.is(u"reduce_cp_consumption_prc") && record.has("chance") &&
                 owner.fight.dice.chance(record.number("chance")))
            cost = 0;
    }
    // A flat saving can exceed the cost: 30 less 50 gives -20, which must not reach the pool as a
    // negative payment.
    return std::max(cost, 0);
}

// Payments pass through the talent that waives them and through the gear's savings; other losses
// skip the gear and may set off the meridian kekkai instead.
void HealthManager::reduceCP(int amount, const Cause& cause)
{
    const int before = current_cp;
    amount = magnitudeOf(amount);
    if (owner.hadEffect(u"cannot_reduced_cp"))
        return;
    // Done after `before` was taken, so the kekkai is still given the chakra as it stood on entry.
    current_cp = std::max(current_cp, 0);

    // Set afresh for each cause that gets this far, so a loss that isn't a skill's clears what the
    // last skill left here.
    no_cp_cost = cause.kind == Cause::Skill && noCPCostFromTalent(owner);
    if (no_cp_cost)
        amount = 0;
    if (cause.isPayment()) {
        // This sees the amount before the gear's savings, so swapping it with the next line would
        // change what it works from.
        checkConsumeCPToHealth(owner, amount);
        amount = lessGearSavings(amount);
    }

    current_cp = loweredToZero(current_cp, amount);
    // The text shows the amount asked for, even where the pool held less.
    owner.createDisplay(labelled(cause.words, amount, " CP"));
    if (!cause.isPayment() && cause.kind != Cause::Unavenged)
        activateMeridianKekkai(owner, amount, before);
    updateHealthBar();
}

void HealthManager::reduceCPFromDebuff(const Effect& effect, const QString& label)
{
    // reduceCP makes the same check but doesn't report it. Without this one, a protected fighter
    // could still get a sequel below.
    if (owner.hadEffect(u"cannot_reduced_cp"))
        return;
    current_cp = std::max(current_cp, 0);

    // The larger of "amount" and "amount_cp" counts. As a percentage, 10 takes 100 from a maximum
    // of 1000 under "MAX", but 60 from a current 600 otherwise.
    int amount = effect.whole("amount");
    if (effect.has("amount_cp") && effect.number("amount_cp") > amount)
        amount = effect.whole("amount_cp");
    if (effect.isPercent())
        amount = percentOf(effect.text("reduce_type") == u"MAX" ? max_cp : current_cp, amount);
    reduceCP(amount, label);

    // current_cp is already what the drain left. With a drain of 60, 150 falls to 90 and nothing
    // follows; 120 falls to 60, which a second drain would empty, so the sequel comes.
    if (current_cp > amount)
        return;
    for (const DrainSequel& sequel : drainSequels)
        if (effect.is(sequel.drain))
            owner.effects_manager.addDebuff(Effect::of(
                {{"effect", sequel.effect}, {"effect_name", sequel.name}, {"duration", effect[sequel.durationField]}}));
}

// An empty label lowers the pool without showing a text.
void HealthManager::reduceSP(int amount, const QString& label)
{
    current_sp = loweredToZero(current_sp, amount);
    if (!label.isEmpty())
        owner.createDisplay(labelled(label, amount));
    updateHealthBar();
}

} // namespace combat
