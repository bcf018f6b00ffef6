/*
 * Applies what a consumable does, and decides and records the capture of a boss. An effect with a
 * recover amount refills one of the user's pools; the others go to its effects manager, as a buff
 * or, for whatever type isn't Buff, as a debuff. Capture looks at the enemy in slot 0:
 * checkSealEnemy tells whether its life is in range, while captureEnemy, which doesn't ask again,
 * notes the life left and wins the battle.
 */
#include "Combat/rules/actions/Items.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

// The name tells the pool and how the amount counts: "hp_percent", "sp_number".
void recoverByItem(Fighter& user, const QString& name, double recover)
{
    HealthManager& pools = user.health_manager;
    const QString pool = name.section('_', 0, 0), counted = name.section('_', 1);
    const int maximum = pool == u"hp" ? pools.max_hp : pool == u"cp" ? pools.max_cp : pools.max_sp;
    // A suffix that is neither percent nor number leaves the amount at 0.
    int amount = counted == u"percent" ? percentOf(maximum, recover) : counted == u"number" ? cut(recover) : 0;
    if (amount > 0)
        amount = increaseRecoverByEffects(user, amount, pool == u"hp" ? Restored::Hp : Restored::Cp);

    if (pool == u"hp")
        pools.addHealth(amount, "HealMC ");
    else if (pool == u"cp")
        pools.addCP(amount);
    else if (pool == u"sp")
        pools.addSP(amount, "Recover SP +");
}

} // namespace

void applyItemEffects(Fighter& user, const Value& effects)
{
    for (const Effect& effect : effectsIn(effects.copy())) {
        if (effect.has("recover"))
            recoverByItem(user, effect.text("name"), effect.number("recover"));
        else if (effect.text("type") == u"Buff")
            user.effects_manager.addBuff(effect);
        else
            user.effects_manager.addDebuff(effect);
    }
}

bool checkSealEnemy(Fight& fight)
{
    const Fighter* boss = fight.at({Team::Enemy, 0});
    const std::optional<Capture>& capture = fight.setup.capture;
    if (!boss || !capture)
        return false;
    const HealthManager& pools = boss->health_manager;
    // Both bounds are rounded up and both belong to the range: 25 percent of 1001 is 250.25, which
    // becomes 251.
    const auto share = [&](double percent) { return ceilOf(percent * pools.getMaxHP() / 100); };
    return pools.current_hp >= share(capture->CAPTURE_RANGE_START) &&
           pools.current_hp <= share(capture->CAPTURE_RANGE_END);
}

int percentOfLifeLeft(const Fighter& boss)
{
    const HealthManager& pools = boss.health_manager;
    // The 100.0 keeps the division fractional, and the floor of 1 avoids dividing by zero. 1 life
    // of 1000 is 0.1 percent and counts as 1.
    return ceilOf(pools.current_hp * 100.0 / std::max(pools.getMaxHP(), 1));
}

void captureEnemy(Fight& fight)
{
    if (const Fighter* boss = fight.at({Team::Enemy, 0}))
        fight.vars.CAPTURED_AT = percentOfLifeLeft(*boss);
    fight.endBattle(true);
}

} // namespace combat
