/*
 * Fills in what effect records leave out, writing into the very records it is given. Fields that
 * are present keep their values.
 */
#include "Storage/tables/EffectDefaults.h"

#include "Storage/tables/Table.h"

namespace {

const std::vector<Value::Field> commonDefaults = {
    {"duration", 0},  {"calc_type", "percent"}, {"amount", 0},          {"amount_prc", 0},
    {"amount_hp", 0}, {"amount_cp", 0},         {"reduce_type", "MAX"}, {"no_disperse", false},
};

// The shared defaults go first, so they would win over an ownDefault with the same key.
void completeWith(const Value& effects, const Value::Field& ownDefault)
{
    for (const Value& effect : effects) {
        fillMissing(effect, commonDefaults);
        fillMissing(effect, {ownDefault});
    }
}

} // namespace

void completeEffects(const Value& effects)
{
    completeWith(effects, {"chance", 100});
}

void completeLevelEffects(const Value& effects)
{
    completeWith(effects, {"amount_protection", 0});
}
