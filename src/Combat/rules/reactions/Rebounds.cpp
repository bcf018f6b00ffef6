// What comes back to the attacker once its victim has lost life or chakra.
#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

constexpr Key MERIDIAN_KEKKAI_TALENT = u"skill_1007", STUN_RESIST_TALENT = u"skill_1014",
              REBOUND_TALENT = u"skill_1015";

constexpr int reactiveForceShare = 30, creatureStunResistance = 30;

// Cut after each source: 33 earth points give 13, not 13.2, before the set's records and the earth
// bonus are added.
int reactiveForceOf(CharacterModel& character)
{
    int chance = cut(character.character_manager.getEarthAttributes() * 0.4);
    for (const Effect& record : getEquippedSetForEffects(character, Stat::Reactive))
        chance = cut(chance + record.amount());
    return cut(chance + earthReactive(character));
}

// An enemy's own figure has its buffs and debuffs in it already, so they count twice.
void handleReactiveForce(Fighter& holder, Fighter& attacker, int damage)
{
    CharacterModel* character = holder.asCharacter();
    const EffectsManager& held = holder.effects_manager;
    // Buffs are added before debuffs are taken off, and the dice are asked once for the final
    // chance. On success the attacker loses 30 percent of the damage, 60 for 200.
    int chance = character ? reactiveForceOf(*character) : holder.getReactiveForce();
    chance = modifyChance(held.getActiveBuff(Stat::Reactive), Operation::Add, chance, Stat::Reactive);
    chance = modifyChance(held.getActiveDebuff(Stat::Reactive), Operation::Remove, chance, Stat::Reactive);
    if (chance > holder.fight.dice.roll())
        attacker.health_manager.reduceHealth(percentOf(damage, reactiveForceShare), "Reactive Force HP -");
}

void handleReboundDamage(Fighter& holder, Fighter& attacker, int damage)
{
    // The talent's roll is made on every call, even for a holder without the talent, so the number
    // of rolls does not depend on the build.
    const Value talent = holder.talent(REBOUND_TALENT);
    if (talent["chance_to_rebound"].toNumber() > holder.fight.dice.roll())
        attacker.health_manager.reduceHealth(percentOf(damage, talent["amount_rebound"].toNumber()), "Rebound HP -");
    if (damage <= 0 || &attacker == &holder)
        return;
    // The percentage and the flat amount come back as one loss: with 10 percent and a flat 5, 200
    // damage reflects 25.
    if (const int reflected = passiveShareOf(holder, u"damage_reflect", damage); reflected > 0)
        attacker.health_manager.reduceHealth(reflected, "Reflect HP -");
}

// ---- Gear.

void absorbAttackersChakra(Fighter& wearer, Fighter& attacker, int amount)
{
    // Both sides are given the same amount, which is worked out from the attacker's maximum and
    // not from what it has left.
    attacker.health_manager.reduceCP(amount, "Absorb CP -");
    wearer.health_manager.addCP(amount, "Absorb CP +");
}

void counterByGear(Fighter& wearer, Fighter& attacker, int damage)
{
    HealthManager& theirs = attacker.health_manager;
    // The share is tested first, so a record that would return nothing never asks for its chance.
    // Every record that fires strikes separately.
    for (const Effect& record : gearFx(wearer, u"reflect_damage_taken"))
        if (const int share = percentOf(damage, record.amount()); share > 0 && gearChance(wearer, record))
            theirs.reduceHealth(share, "Reflect HP -");
    for (const Effect& record : gearFx(wearer, u"reduce_attacker_hp_present"))
        if (gearChance(wearer, record))
            theirs.reduceHealth(record.amountOf(theirs.getMaxHP()), "Counter HP -");
    for (const Effect& record : gearFx(wearer, u"reduce_attacker_cp_present"))
        if (gearChance(wearer, record))
            theirs.reduceCP(record.amountOf(theirs.max_cp), "Counter CP -");
    for (const Effect& record : gearFx(wearer, u"absorb_attacker_hp_cp_present"))
        if (gearChance(wearer, record)) {
            // Both amounts are fixed before the attacker loses anything, and the wearer's gain is
            // the amount asked for.
            const int hp = record.amountOf(theirs.getMaxHP()), cp = record.amountOf(theirs.max_cp);
            theirs.reduceHealth(hp, "Absorb HP -");
            wearer.health_manager.addHealth(hp, Cause::absorption());
            absorbAttackersChakra(wearer, attacker, cp);
        }
}

void reboundWholeHit(Fighter& wearer, Fighter& attacker, int damage)
{
    // The search ends at the first record that fires, so several such items raise the chance but
    // cannot return the hit twice. The wearer's loss has already happened and is made good by
    // healing the same amount.
    const auto fires = [&](const Effect& record) { return gearChance(wearer, record); };
    if (std::ranges::none_of(gearFx(wearer, u"rebound_chance"), fires))
        return;
    wearer.health_manager.addHealth(damage, "Rebound +");
    attacker.health_manager.reduceHealth(damage, "Rebound -");
}

void absorbChakraByGear(Fighter& wearer, Fighter& attacker)
{
    for (const Effect& record : gearFx(wearer, u"absorb_cp_attacker"))
        if (gearChance(wearer, record))
            absorbAttackersChakra(wearer, attacker, record.amountOf(attacker.health_manager.max_cp));
}

void recoverStubbornly(Fighter& wearer, int damage)
{
    // No chance is asked here. A record of 2 percent turns 500 damage into 10 chakra and 10 sage
    // power, and several records add up.
    for (const Effect& record : gearFx(wearer, u"stubborn_recover_sp"))
        if (const int share = percentOf(damage, record.amount()); share > 0) {
            wearer.health_manager.addCP(share, "Recovered CP +");
            wearer.health_manager.addSP(share, "Recovered SP +");
        }
}

void recoverFromCritical(Fighter& wearer)
{
    // Records under either key work alike. Each has its own chance, so one critical hit can heal
    // more than once.
    for (const Key gear : {Key(u"hp_recover_def_critical"), Key(u"recover_hp_after_received_critical")})
        for (const Effect& record : gearFx(wearer, gear))
            if (gearChance(wearer, record))
                wearer.health_manager.addHealth(record.amountOf(wearer.health_manager.getMaxHP()), "Recovered HP +");
}

// ---- Buffs that punish whoever strikes their bearer.

void punishByThorns(const Effect& thorns, Fighter& attacker)
{
    attacker.health_manager.reduceHealth(thorns.whole("amount_hp"), "Thorns HP -");
    attacker.health_manager.reduceCP(thorns.whole("amount_cp"), "Thorns CP -");
    attacker.health_manager.reduceSP(thorns.whole("amount_sp"), "Thorns SP -");
}

// Its share of the attacker's life stands in `amount_cp`.
void punishByBlackLightning(const Effect& lightning, Fighter& attacker)
{
    HealthManager& health = attacker.health_manager;
    health.reduceHealth(percentOf(health.getMaxHP(), lightning.number("amount_cp")), "Black Lightning -");
    // The debuff's strength is the buff's plain amount and its length comes from
    // `amount_duration`, apart from the share of life above.
    attacker.effects_manager.addDebuff(
        rolledDebuff("disorient", "", "percent", lightning.amount(), turnsIn(lightning, "amount_duration")));
}

void punishByUltraPoison(const Effect& poison, Fighter& attacker)
{
    attacker.effects_manager.addDebuff(
        rolledDebuff("poison", "Ultra Poison", "percent", poison.amount(), turnsIn(poison, "amount_duration", 2))
            .set("reduce_type", "MAX"));
}

// The armor lists its debuffs by field: `effects`, `calc_type`, `amount` and `duration` are lists side by side.
Effect abyssDebuffOf(const Effect& armor, int index)
{
    // One index reads the same place in every list, which keeps a debuff together with its own
    // figures: with amounts 10 and 20, index 1 takes the second effect at 20. A field that is no
    // list falls back to percent, 0 or the armor's own duration.
    const auto listed = [&](const char* field, const Value& fallback) {
        const Value list = armor["randomEffectsData"][field];
        return list.isList() ? list[index] : fallback;
    };
    QString key = listed("effects", "").toString();
    // Two listed names stand for effects that are held under other keys, so they are exchanged
    // before the debuff is built.
    if (key == u"disable_items_effect")
        key = "disable_weapon_effect";
    else if (key == u"disable_passives")
        key = "snake_mark";
    return rolledDebuff(key, "", listed("calc_type", "percent").toString(), listed("amount", 0).toNumber(),
                        listed("duration", armor.duration()).toInt())
        .set("reduce_type", "MAX");
}

void punishByAbyssArmor(const Effect& armor, Fighter& attacker)
{
    HealthManager& health = attacker.health_manager;
    // Chakra is taken as a flat amount, but sage power as a share of the attacker's maximum.
    health.reduceCP(armor.whole("amount_cp"), "Abyss CP -");
    health.reduceSP(percentOf(health.max_sp, armor.number("amount_sp")), "Abyss SP -");
    // An empty list must not reach the dice, since there would be no index to draw. Otherwise one
    // debuff of the list is chosen for each hit.
    if (const Value debuffs = armor["randomEffectsData"]["effects"]; debuffs.isList() && !debuffs.isEmpty())
        attacker.effects_manager.addDebuff(abyssDebuffOf(armor, attacker.fight.dice.indexIn(debuffs.size())));
}

void punishByBuffs(Fighter& bearer, Fighter& attacker)
{
    constexpr std::pair<Key, void (*)(const Effect&, Fighter&)> punishments[] = {
        {u"thorns", punishByThorns},
        {u"black_lightning", punishByBlackLightning},
        {u"attacker_ultra_poison", punishByUltraPoison},
        {u"abyss_armor", punishByAbyssArmor},
    };
    // A bearer with several of these buffs uses all of them on the same hit, in the order of the
    // table.
    for (const auto& [key, punish] : punishments)
        if (const Effect buff = bearer.getEffect(key))
            punish(buff, attacker);
}

// ---- Meridian Kekkai.

// Whether a stun takes hold.
bool getAcceptChance(Fighter& fighter)
{
    // A creature starts with a resistance of 30 and a character with 0, and the talent adds to
    // either. The roll is for resisting, hence the negation.
    const double resistance = (fighter.isCharacter() ? 0 : creatureStunResistance) +
                              fighter.talent(STUN_RESIST_TALENT)["increase_resist_stun"].toNumber();
    return !fighter.fight.dice.chance(resistance);
}

void checkForReboundAsDamage(Fighter& holder, Fighter& attacker, int lost, int before)
{
    // Drawn before the early return, so the dice advance even when nothing comes back. The stun
    // below uses this same roll; drawing it later would shift the rolls that follow.
    const int roll = holder.fight.dice.roll();
    const Value talent = holder.talent(MERIDIAN_KEKKAI_TALENT);
    const double percent = talent["receive_damage_prc"].toNumber();
    // The loss counts no further than what the holder had before it. At 20 percent, a loss of 500
    // from 300 returns 60 and not 100.
    const int damage = std::min(roundOf(percent * lost / 100), roundOf(percent * before / 100));
    if (percent <= 0 || damage <= 0 || attacker.effects_manager.hasDebuffResist())
        return;

    attacker.health_manager.reduceHealth(damage, "Meridian Kekkai HP -");
    // The resistance is rolled only once the stun chance has succeeded, and `debuff_resist` is
    // looked at last, after that roll. Changing the order of the terms changes how many rolls are
    // made.
    if (talent["stun_chance"].toNumber() >= roll && getAcceptChance(attacker) && !attacker.debuff_resist)
        attacker.effects_manager.addDebuff(
            Effect::of({{"effect", "stun"}, {"effect_name", "Stun"}, {"duration", 1}, {"chance", 100}}));
}

} // namespace

// The order fixes the order of the dice rolls and of the attacker's losses. Gear comes last and
// applies its own conditions.
void checkReboundAfterHPDeduct(Fighter& defender, Fighter& attacker, int damage)
{
    handleReactiveForce(defender, attacker, damage);
    handleReboundDamage(defender, attacker, damage);
    gearOnHit(defender, attacker, damage);
}

void gearOnHit(Fighter& wearer, Fighter& attacker, int damage)
{
    Fight& fight = wearer.fight;
    // Whatever strikes back needs real damage and another fighter, or wearers would punish
    // themselves. Recovery from damage asks for no other fighter, and recovery from a critical hit
    // does not ask for damage either.
    if (damage > 0 && &attacker != &wearer) {
        counterByGear(wearer, attacker, damage);
        punishByBuffs(wearer, attacker);
        reboundWholeHit(wearer, attacker, damage);
        absorbChakraByGear(wearer, attacker);
    }
    if (damage > 0)
        recoverStubbornly(wearer, damage);
    if (fight.vars.IS_CRITICAL)
        recoverFromCritical(wearer);
}

// Chakra that the holder loses in its own turn, to a counter for instance, must not make it strike itself.
void activateMeridianKekkai(Fighter& fighter, int lost, int before)
{
    // The attacker is the battle's current one and may be null. Creatures are turned away here,
    // before any roll is made.
    Fighter* attacker = fighter.fight.attacker_model;
    if (fighter.isCharacter() && attacker && attacker != &fighter)
        checkForReboundAsDamage(fighter, *attacker, lost, before);
}

} // namespace combat
