/*
 * Applies lists of effect records to a chance or a cost, one record after another, and works out
 * how much dodge the current attacker ignores. Callers choose the direction with the operation,
 * though a few keys override it.
 */
#include "Combat/rules/fighters/Chances.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {

namespace {

bool movesByPoints(Stat stat)
{
    return stat != Stat::Combustion && stat != Stat::Agility && stat != Stat::CpCosting;
}

double amountFor(const Effect& effect, Key key, Operation operation, Stat stat)
{
    // One record of this key carries separate gains for accuracy and purify. Every other case
    // reads the field named in the key's row.
    if (key == u"aqua_regia" && operation == Operation::Add && stat == Stat::Accuracy)
        return effect.number("increase_accuracy");
    if (key == u"aqua_regia" && operation == Operation::Add && stat == Stat::Purify)
        return effect.number("increase_purify");
    return effect.whole(Effects::rowOf(key).amountField);
}

double modifiedBy(const Effect& effect, Operation operation, double value, Stat stat)
{
    const QString key = effect.key();
    const double amount = amountFor(effect, key, operation, stat);

    // These go their own way, whatever the operation.
    if (key == u"slow" || key == u"slow_oil")
        return value - (effect.isNumber() ? effect.amount() : percentOf(value, amount));
    if (key == u"cp_cost") {
        // A plain number is added. A percent record either raises the cost by that share or
        // multiplies it outright: a cost of 50 with an amount of 2 becomes 100.
        if (effect.isNumber())
            return value + amount;
        return effect.text("calc_type") == u"added_percent" ? value + percentOf(value, amount) : value * amount;
    }

    // Ten percent added to an agility of 60 gives 66, but added to a dodge of 60 it gives 70,
    // since dodge moves by points.
    const double change = !movesByPoints(stat) && effect.isPercent() ? roundOf(value * amount / 100) : amount;
    return operation == Operation::Add ? value + change : value - change;
}

} // namespace

int modifyChance(const EffectList& effects, Operation operation, int value, Stat stat)
{
    // Each record works on the cut result of the one before, so two gains of 10 percent take 100
    // to 110 and then 121.
    for (const Effect& effect : effects)
        value = cut(modifiedBy(effect, operation, value, stat));
    return value;
}

int dodgeIgnored(const Fight& fight)
{
    const bool ignores = fight.attacker_model && fight.vars.SKILL_USED_ID == u"skill_3104";
    return ignores ? getIgnoreDodgeBySenjutsu(*fight.attacker_model) : 0;
}

} // namespace combat
