// What the attacker's gear adds to a hit that has landed.
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// One debuff that random_lock_2 may leave. The duration is in turns; a lock that works without an
// amount has 0 and an empty calcType.
struct WeaponLock {
    const char *effect, *name;
    int amount, duration;
    const char* calcType;
};
// randomLockOf draws by index over the whole array, so a new row joins the draw without other
// changes.
constexpr WeaponLock weaponLocks[] = {
    {"numb", "Numb", 35, 2, "percent"},       {"weaken", "Weaken", 90, 2, "percent"}, {"stun", "Stun", 0, 2, ""},
    {"restriction", "Restriction", 0, 2, ""}, {"chaos", "Chaos", 0, 1, ""},
};

// Effect key and shown name, drawn in the same way by randomDisablerOf.
constexpr std::pair<const char*, const char*> itemDisablers[] = {
    {"disable_weapon_effect", "Disable Weapon Effect"},
    {"disable_back_item", "Disable Back Item"},
    {"disable_accessory", "Disable Accessory"},
};

// The dice go unused, but every maker in weaponDebuffs must have the same signature to fit the
// table.
Effect hamstringOf(const Effect& record, Dice&)
{
    return rolledDebuff("decrease_critical_damage", "Hamstring", "percent", record.whole("amount"), turnsIn(record));
}

// The record is ignored: it has decided the chance already, and strength and turns come from the
// table row.
Effect randomLockOf(const Effect&, Dice& dice)
{
    const WeaponLock& lock = weaponLocks[dice.indexIn(std::size(weaponLocks))];
    return rolledDebuff(lock.effect, lock.name, lock.calcType, lock.amount, lock.duration);
}

// The record sets the turns, with 2 as the fallback. Amount and kind stay empty, as the effect
// works by its presence.
Effect randomDisablerOf(const Effect& record, Dice& dice)
{
    const auto& [effect, name] = itemDisablers[dice.indexIn(std::size(itemDisablers))];
    return rolledDebuff(effect, name, "", 0, turnsIn(record, "duration", 2));
}

Effect buffNegateOf(const Effect& record, Dice&)
{
    return rolledDebuff("negate", "Buff Negate", "", 0, turnsIn(record));
}

// Gear that may leave a debuff with a blow of the weapon.
constexpr std::pair<Key, Effect (*)(const Effect&, Dice&)> weaponDebuffs[] = {
    {u"inflict_hamstring", hamstringOf},
    {u"random_lock_2", randomLockOf},
    {u"random_disable_wba", randomDisablerOf},
    {u"buff_negate", buffNegateOf},
};

// The turns of concentration are read from amount_duration, not from the usual field. The
// shikigami bonus grows with every critical hit, under the limit that stackGearBuff keeps.
void sharpenAfterCritical(Fighter& attacker)
{
    for (const Effect& record : gearFx(attacker, u"critical_hit_add_chance"))
        giveGearBuff(attacker, record, "concentration", "Concentration", "percent",
                     turnsIn(record, "amount_duration", 2));
    for (const Effect& record : gearFx(attacker, u"increase_critical_after_critical"))
        stackGearBuff(attacker, record, "shikigami_critical", "Shikigami Critical");
}

void absorbBuffsByGear(Fighter& attacker, Fighter& target, bool isWeaponAttack)
{
    // The weapon_only test comes before gearChance, so a skill doesn't cost a roll on a record
    // that can't act. An amount of 0 still takes one buff.
    for (const Effect& record : gearFx(attacker, u"absorb_buff"))
        if ((isWeaponAttack || !record.flag("weapon_only")) && gearChance(attacker, record))
            attacker.effects_manager.absorbBuffs({&target}, std::max(1, record.whole("amount")));
}

// No roll here: a landed weapon blow is enough.
void buffAfterBlow(Fighter& attacker, Key gear, const char* buff, const char* name, const char* calcType)
{
    for (const Effect& record : gearFx(attacker, gear))
        giveGearBuff(attacker, record, buff, name, calcType, turnsIn(record));
}

void debuffAfterBlow(Fighter& attacker, Fighter& target)
{
    // The chance is rolled before the debuff is made, so the random makers draw from the dice a
    // second time only after a success.
    for (const auto& [gear, debuffOf] : weaponDebuffs)
        for (const Effect& record : gearFx(attacker, gear))
            if (gearChance(attacker, record))
                target.effects_manager.addDebuff(debuffOf(record, attacker.fight.dice));
}

void burstChakra(Fighter& attacker, Fighter& target)
{
    for (const Effect& record : gearFx(attacker, u"consume_cp_increase_dmg")) {
        // A missing or zero amount_cp means 15 percent.
        const double percent = record.number("amount_cp");
        // The share is of the chakra left at that moment. From 200, a first record at 15 percent
        // spends 30 and a second works on 170.
        const int spent = percentOf(attacker.health_manager.current_cp, percent != 0 ? percent : 15);
        // Tested before paying, so a target that an earlier record has killed costs no more
        // chakra.
        if (spent <= 0 || target.isDead())
            continue;
        attacker.health_manager.reduceCP(spent);
        // The amount multiplies the chakra spent but never lessens it: 30 spent at 2.5 deal 75,
        // and at 0.5 still 30.
        target.health_manager.reduceHealth(cut(spent * std::max(1.0, record.amount())), "Chakra Burst -");
    }
}

// Two halves of one theft, with equal turns: the target carries the loss under the key numb, the
// attacker the gain as stolen_dodge.
void stealDodgeByGear(Fighter& attacker, Fighter& target)
{
    for (const Effect& record : gearFx(attacker, u"absorb_dodge_rate")) {
        target.effects_manager.addDebuff(
            rolledDebuff("numb", "Dodge Stolen", "number", record.amount(), turnsIn(record)));
        giveGearBuff(attacker, record, "stolen_dodge", "Stolen Dodge", "number", turnsIn(record));
    }
}

// One amount feeds three pools, but life and chakra are doubled separately. With 20 and a doubling
// for life alone, the attacker gets 40 life, 20 chakra and 20 SP.
void recoverWithBlow(Fighter& attacker)
{
    HealthManager& health = attacker.health_manager;
    for (const Effect& record : gearFx(attacker, u"sp_recover_with_attack")) {
        const int amount = record.whole("amount");
        health.addHealth(cut(double(amount) * gearRecoverMult(attacker, Restored::Hp)), "HP +");
        health.addCP(cut(double(amount) * gearRecoverMult(attacker, Restored::Cp)), "CP +");
        health.addSP(amount);
    }
}

} // namespace

// Runs in two parts: the lightning flag, the critical bonuses and the absorbing of buffs may
// follow any attack, the rest just a blow of the weapon.
void gearAfterAttack(Fighter& attacker, Fighter& target, bool isWeaponAttack)
{
    const BattleVars& vars = attacker.fight.vars;
    // Only noted here; gearTurnStart spends it when the attacker's next turn begins.
    if (vars.SKILL_USED_TYPE == Lightning && !isWeaponAttack)
        attacker.gear.gearLightningUsed = true;
    if (vars.IS_CRITICAL)
        sharpenAfterCritical(attacker);
    absorbBuffsByGear(attacker, target, isWeaponAttack);
    if (!isWeaponAttack)
        return;

    buffAfterBlow(attacker, u"reduce_cp_consumption_next_turn", "reduce_cp_consumption", "Reduce CP Consumption",
                  "percent");
    debuffAfterBlow(attacker, target);
    // Comes before recoverWithBlow, so chakra won by this blow isn't part of what the burst may
    // spend.
    burstChakra(attacker, target);
    buffAfterBlow(attacker, u"weapon_strengthen", "power_up", "Power Up", "number");
    stealDodgeByGear(attacker, target);
    recoverWithBlow(attacker);
}

} // namespace combat
