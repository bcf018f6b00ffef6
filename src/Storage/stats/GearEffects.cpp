/*
 * Sums or applies the effects of the three worn pieces. `groupOf` fetches their effect lists, and
 * the other functions walk them in the order weapon, back item, accessory. The two appliers share
 * `apply` and differ in the kind assumed for an effect that names none.
 */
#include "Storage/stats/GearEffects.h"

#include "Storage/GearBuffs.h"

namespace gear {
namespace {

double amountOf(const Value& effect)
{
    // Cuts towards zero: 2.7 counts as 2 and -2.7 as -2.
    return std::trunc(effect["amount"].toNumber());
}

double apply(double value, const Group& group, const QStringList& increaseKeys, const QStringList& decreaseKeys,
             const Value& defaultCalcType)
{
    for (const Value& effects : group)
        for (const Value& effect : effects) {
            // A key in neither list changes nothing.
            const QString key = effect["effect"].toString();
            const bool isFlat = effect["calc_type"].orElse(defaultCalcType) == "number";
            // The percentage is of the running value and rounded down: two increases of 15 on 250
            // add 37, then 43 (of 287), giving 330. Reordering effects can therefore change the
            // result.
            const double change = isFlat ? amountOf(effect) : std::floor(amountOf(effect) * value / 100);
            if (increaseKeys.contains(key))
                value += change;
            else if (decreaseKeys.contains(key))
                value -= change;
        }
    return value;
}

} // namespace

Group groupOf(const QString& weapon, const QString& backItem, const QString& accessory)
{
    return {WeaponBuffs.getCopy(weapon)["effects"], BackItemBuffs.getCopy(backItem)["effects"],
            AccessoryBuffs.getCopy(accessory)["effects"]};
}

double gearAttrib(const Group& group, const QString& key)
{
    double sum = 0;
    for (const Value& effects : group)
        for (const Value& effect : effects)
            if (effect["effect"] == key)
                sum += amountOf(effect);
    return sum;
}

double applyEffects(double value, const Group& group, const QStringList& increaseKeys, const QStringList& decreaseKeys)
{
    return apply(value, group, increaseKeys, decreaseKeys, "number");
}

double applyMaxEffects(double value, const Group& group, const QString& increaseKey, const QString& decreaseKey)
{
    return apply(value, group, {increaseKey}, {decreaseKey}, "percent");
}

} // namespace gear
