// What the effects and the gear of the two sides do to each other when a hit lands.
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// ---- Buffs of the defender that pass a debuff on to the attacker.

struct PassedDebuff {
    // Chooses the source of the four extra fields. passedDebuffOf writes all four for each kind,
    // so a new kind must settle where the protection comes from as well as the other three.
    enum Extras {
        LikeAmount,   // `amount_hp`, `amount_cp` and `amount_prc`; the protection too, unless the buff has its own
        NoProtection, // the same, without any
        Own,          // all four are the buff's
    };

    Key buff;
    const char *effect, *name;
    Extras extras;
    // When set, passOnDebuffs rolls the buff's chance, and the same chance is written into the
    // debuff. An unrolled row passes its debuff on at each hit for which the defender has the
    // buff, and that debuff carries no chance.
    bool isRolled = false;
    bool hasOwnCalcType = false; // the buff's, instead of a percent
    // Zero means that the buff decides. The stun row sets 1, so its debuff gets a duration of 1
    // whatever the buff's `amount_duration` says.
    int duration = 0;            // in place of the buff's `amount_duration`
};

// The rows are split over three tables because reactBeforeDamage runs other reactions between
// them: the lava shield and the capture come after this table, the freeze after the next. Moving a
// row to another table changes when its debuff is given.
constexpr PassedDebuff burnsPassedOn[] = {
    {u"fire_wall", "fire_wall_burn", "Burn", PassedDebuff::LikeAmount},
    {u"pet_fire_wall", "fire_wall_burn", "Burn", PassedDebuff::LikeAmount},
};
constexpr PassedDebuff hindrancesPassedOn[] = {
    {u"attacker_bleeding", "bleeding", "bleeding", PassedDebuff::Own},
    {u"pet_attacker_bleeding", "bleeding", "bleeding", PassedDebuff::Own},
    {.buff = u"critical_buff_n_received_stun",
     .effect = "stun",
     .name = "Stun",
     .extras = PassedDebuff::LikeAmount,
     .duration = 1},
    {.buff = u"attacker_disorient",
     .effect = "disorient_2",
     .name = "Disorient",
     .extras = PassedDebuff::NoProtection,
     .isRolled = true},
    {.buff = u"slow_attacker",
     .effect = "slow",
     .name = "Slow",
     .extras = PassedDebuff::NoProtection,
     .isRolled = true,
     .hasOwnCalcType = true},
};
constexpr PassedDebuff lifeLossPassedOn[] = {
    {.buff = u"reduce_hp_attacker",
     .effect = "reduce_hp",
     .name = "Reduce HP",
     .extras = PassedDebuff::NoProtection,
     .isRolled = true,
     .hasOwnCalcType = true},
};

// Builds a new record, so the defender's buff stays as it is. The const guards only the handle:
// set still fills in fields of the new record.
Effect passedDebuffOf(const PassedDebuff& row, const Effect& buff)
{
    const Effect debuff = Effect::of({{"passive", false},
                                      {"type", "Debuff"},
                                      {"target", "enemy"},
                                      {"effect", row.effect},
                                      {"effect_name", row.name},
                                      {"calc_type", row.hasOwnCalcType ? buff.text("calc_type") : QString("percent")},
                                      {"duration", row.duration > 0 ? row.duration : buff.whole("amount_duration")},
                                      {"amount", buff.amount()},
                                      {"reduce_type", "MAX"},
                                      {"switch_att_def", false}});
    // With LikeAmount and a buff whose amount is 10, `amount_hp`, `amount_cp` and `amount_prc` all
    // become 10. With Own each is read from the buff's field of the same name.
    for (const char* field : {"amount_hp", "amount_cp", "amount_prc"})
        debuff.set(field, buff.number(row.extras == PassedDebuff::Own ? field : "amount"));

    // For a buff with amount 10 and `amount_protection` 4, LikeAmount gives 4; without that field
    // it gives 10. NoProtection gives 0 in both cases, because the next step overrides what is
    // read here.
    const bool ownProtection = row.extras == PassedDebuff::Own || buff.has("amount_protection");
    const double protection = buff.number(ownProtection ? "amount_protection" : "amount");
    debuff.set("amount_protection", row.extras == PassedDebuff::NoProtection ? 0 : protection);
    if (row.isRolled)
        debuff.set("chance", chanceOrCertain(buff));
    return debuff;
}

// Each row is looked up by itself, so a defender with several of these buffs can pass on several
// debuffs in one hit, even two of the same kind, such as both burns.
void passOnDebuffs(std::span<const PassedDebuff> rows, Fighter& defender, Fighter& attacker)
{
    for (const PassedDebuff& row : rows) {
        const Effect buff = defender.getEffect(row.buff);
        // The dice come last in the condition: a row whose buff is absent, or that isn't rolled,
        // draws no number and leaves the sequence of rolls as it was.
        if (buff && (!row.isRolled || defender.fight.dice.chance(chanceOrCertain(buff))))
            attacker.effects_manager.addDebuff(passedDebuffOf(row, buff));
    }
}

// There is no roll: while the defender has the shield, each hit that gets this far gives the
// attacker all three debuffs. The two faints share the shield's amount as a percent, while the
// numbness has an amount of its own, counted as a plain number.
void checkLavaShield(Fighter& defender, Fighter& attacker)
{
    const Effect shield = defender.getEffect(u"lava_shield");
    if (!shield)
        return;
    const auto give = [&](const char* key, int duration, const char* calcType, double amount) {
        attacker.effects_manager.addDebuff(
            Effect::of({{"effect", key}, {"duration", duration}, {"calc_type", calcType}, {"amount", amount}}));
    };
    give("fire_faint", 2, "percent", shield.amount());
    give("earth_faint", 2, "percent", shield.amount());
    give("numb", 3, "number", shield.number("amount_numb"));
}

// The chance isn't rolled here but handed on, and checkPassiveEffectToActiveAfterBeingHit rolls
// it. Unlike the rows of hindrancesPassedOn, this debuff sets `switch_att_def` and copies its
// whole amount into the protection too.
void checkFreezeAttacker(Fighter& defender, Fighter& attacker)
{
    if (const Effect buff = defender.getEffect(u"freeze_attacker"))
        checkPassiveEffectToActiveAfterBeingHit(attacker, {.chance = chanceOrCertain(buff),
                                                           .duration = turnsIn(buff, "amount_duration"),
                                                           .amount = buff.whole("amount"),
                                                           .calc_type = buff.text("calc_type"),
                                                           .effect = "frozen",
                                                           .switch_att_def = true,
                                                           .name = "Frozen"});
}

// One of the locks, for as many turns as the record's amount.
void giveRandomLock(Fighter& recipient, std::span<const char* const> locks, const Effect& record)
{
    // The index is drawn from the size of the span, so it fits either caller: checkRandomLock
    // passes four locks and checkRandomS16 three. The debuff has only a key and a duration; a
    // record with amount 2 gives a lock with duration 2 and no strength.
    const char* lock = locks[recipient.fight.dice.indexIn(locks.size())];
    recipient.effects_manager.addDebuff(Effect::of({{"effect", lock}, {"duration", record.whole("amount")}}));
}

// ---- The defender's gear.

struct GearAnswer {
    // Settles two things at once: who receives the effect, and whether it goes in as a buff or a
    // debuff. DebuffOnDefender serves the drains, which are given to the wearer with the two sides
    // swapped.
    enum Kind { DebuffOnAttacker, BuffOnDefender, DebuffOnDefender };

    // A record may carry either spelling. Rows with a single spelling leave the second one empty,
    // and gearAnswerOf must not match on that.
    Key gear, otherSpelling;
    Kind kind;
    const char *effect, *name;
    // Copied into the effect's `switch_att_def`.
    bool swaps = false;
};
// These keys are looked for among the records of worn gear. Some of them, such as `slow_attacker`
// and `freeze_attacker`, are also keys of buffs that reactBeforeDamage looks for, so one hit can
// be answered by a buff and by gear, each with its own roll.
constexpr GearAnswer gearAnswers[] = {
    {u"concentration_when_attacked", {}, GearAnswer::BuffOnDefender, "concentration", "Concentration", true},
    {u"attacker_chaos", u"chaos_attacker", GearAnswer::DebuffOnAttacker, "chaos", ""},
    {u"attacker_restrict", u"restrict_attacker", GearAnswer::DebuffOnAttacker, "restriction", ""},
    {u"attacker_petrify", u"petrify_attacker", GearAnswer::DebuffOnAttacker, "petrify", ""},
    {u"attacker_fear", u"fear_attacker", GearAnswer::DebuffOnAttacker, "fear", ""},
    {u"attacker_stun", u"stun_attacker", GearAnswer::DebuffOnAttacker, "stun", ""},
    {u"attacker_freeze", u"freeze_attacker", GearAnswer::DebuffOnAttacker, "frozen", "Frozen", true},
    {u"attacker_blind", u"blind_attacker", GearAnswer::DebuffOnAttacker, "blind", "Blind", true},
    {u"attacker_poison", u"poison_attacker", GearAnswer::DebuffOnAttacker, "poison", "Poison", true},
    {u"attacker_slow", u"slow_attacker", GearAnswer::DebuffOnAttacker, "slow", "Slow", true},
    {u"attacker_burn", u"burn_attacker", GearAnswer::DebuffOnAttacker, "burn", "Burn"},
    {u"attacker_bleeding", u"bleeding_attacker", GearAnswer::DebuffOnAttacker, "bleeding", "Bleeding"},
    {u"attacker_numb", u"numb_attacker", GearAnswer::DebuffOnAttacker, "numb", "Numb"},
    {u"attacker_weaken", u"weaken_attacker", GearAnswer::DebuffOnAttacker, "weaken", "Weaken"},
    {u"attacker_concentration", u"concentration_attacker", GearAnswer::BuffOnDefender, "concentration",
     "Concentration"},
    // Swapped, these drains run from the attacker to the defender.
    {u"absorb_attacker_hp_present", {}, GearAnswer::DebuffOnDefender, "insta_drain_hp", "Drain HP", true},
    {u"absorb_hp_attacker", {}, GearAnswer::DebuffOnDefender, "insta_drain_hp", "Absorb HP", true},
    {u"stubborn_recover_cp", {}, GearAnswer::DebuffOnAttacker, "instant_cp_recover", "CP +"},
};

// The first row that has the key in either spelling wins, so a key should stand in one row only.
// Null means that the gear has no answer to a hit, and answerByGear passes over such a record.
const GearAnswer* gearAnswerOf(Key key)
{
    // The check for an empty key keeps a record without a key from matching the first row that has
    // no second spelling, which would give concentration.
    for (const GearAnswer& answer : gearAnswers)
        if (key == answer.gear || (key == answer.otherSpelling && !key.isEmpty()))
            return &answer;
    return nullptr;
}

// Works record by record, so two items with the same key make two rolls and may give two effects.
// The list is a value of its own, so what the answers add to either fighter doesn't disturb the
// loop.
void answerByGear(Fighter& defender, Fighter& attacker)
{
    for (const Effect& record : getAllCharacterSetEffects(defender))
        if (const GearAnswer* answer = gearAnswerOf(record.key()))
            checkPassiveEffectToActiveAfterBeingHit(answer->kind == GearAnswer::DebuffOnAttacker ? attacker : defender,
                                                    {.chance = record.whole("chance"),
                                                     .duration = record.duration(),
                                                     .amount = record.whole("amount"),
                                                     .calc_type = record.text("calc_type"),
                                                     .effect = answer->effect,
                                                     .isDebuff = answer->kind != GearAnswer::BuffOnDefender,
                                                     .switch_att_def = answer->swaps,
                                                     .name = answer->name});
}

// ---- The attacker's gear after a critical hit. Only the first record of each key counts.

Effect firstGearRecord(Fighter& wearer, Key key)
{
    // Records come in the order weapon, back item, accessory, so a weapon's record goes before an
    // accessory's with the same key. With none, the empty Effect tests as false, which is what the
    // callers check.
    const EffectList records = gearFx(wearer, key);
    return records.empty() ? Effect() : records.front();
}

// Does nothing without a record, so callers can pass the result of firstGearRecord unchecked. The
// roll is made further down, and a record without a chance counts as certain.
void giveAfterCritical(Fighter& recipient, const Effect& record, const char* effect, const char* name, bool isDebuff)
{
    if (record)
        checkPassiveEffectToActiveAfterBeingHit(recipient, {.chance = chanceOrCertain(record),
                                                            .duration = turnsIn(record),
                                                            .amount = record.whole("amount"),
                                                            .calc_type = "",
                                                            .effect = effect,
                                                            .isDebuff = isDebuff,
                                                            .switch_att_def = true,
                                                            .name = name});
}

void checkBurnAfterCritical(Fighter& defender, Fighter& attacker)
{
    // The gear's own record becomes the debuff, with its remaining fields as they are. It is
    // copied first so that the new type and target are set on the copy and not on the record that
    // the attacker goes on wearing.
    if (const Effect record = firstGearRecord(attacker, u"hemorrhage"); record && gearChance(attacker, record))
        defender.effects_manager.addDebuff(record.shallowCopy().set("type", "Debuff").set("target", "enemy"));
}

void checkStunAfterCritical(Fighter& defender, Fighter& attacker)
{
    giveAfterCritical(defender, firstGearRecord(attacker, u"stun_when_crit"), "stun", "Stun", true);
}

// The heal is measured against the attacker's own maximum, not against the damage dealt. If
// amountOf gives 50 and the attacker wears gear that doubles recovery, 100 is added; the fraction
// is cut only after the doubling.
void checkRecoverHPAfterCritical(Fighter& attacker)
{
    const Effect record = firstGearRecord(attacker, u"recover_hp_after_critical");
    if (!record || !gearChance(attacker, record))
        return;
    HealthManager& health = attacker.health_manager;
    if (const double heal = record.amountOf(health.getMaxHP()); heal > 0)
        health.addHealth(cut(heal * gearRecoverMult(attacker, Restored::Hp)), "Recovered HP +");
}

void checkConcentrationAfterCritical(Fighter& attacker)
{
    giveAfterCritical(attacker, firstGearRecord(attacker, u"concentration_when_crit"), "concentration", "Concentration",
                      false);
}

} // namespace

// The chance is fixed at 100 because whoever calls this has already decided that the debuff is
// due. applyPassiveOfAttack, for one, calls it once the attacker's buff has been found.
Effect rolledDebuff(const QString& key, const QString& name, const QString& calcType, double amount, int duration)
{
    return Effect::of({{"effect", key},
                       {"effect_name", name},
                       {"type", "Debuff"},
                       {"target", "enemy"},
                       {"calc_type", calcType},
                       {"amount", amount},
                       {"duration", duration},
                       {"chance", 100}});
}

// The one place where a Reaction is rolled and turned into an effect. Callers pass the chance
// unrolled; rolling it beforehand as well would make the effect rarer than its record says.
void checkPassiveEffectToActiveAfterBeingHit(Fighter& recipient, const Reaction& reaction)
{
    if (!recipient.fight.dice.chance(reaction.chance))
        return;
    const Effect effect = Effect::of({{"passive", reaction.passive},
                                      {"type", reaction.isDebuff ? "Debuff" : "Buff"},
                                      {"target", reaction.isDebuff ? "enemy" : "player"},
                                      {"effect", reaction.effect},
                                      {"effect_name", reaction.name},
                                      {"duration", reaction.duration},
                                      {"calc_type", reaction.calc_type},
                                      {"switch_att_def", reaction.switch_att_def},
                                      {"reduce_type", "MAX"}});
    // One amount fills all five fields: a reaction with amount 20 gives 20 for life, for chakra,
    // for `amount_prc` and for the protection alike.
    for (const char* field : {"amount", "amount_hp", "amount_cp", "amount_prc", "amount_protection"})
        effect.set(field, reaction.amount);
    // The same flag has set the type and the target above, so the list that the effect joins and
    // what it says of itself agree.
    if (reaction.isDebuff)
        recipient.effects_manager.addDebuff(effect);
    else
        recipient.effects_manager.addBuff(effect);
}

// Resistance is looked at only once the defender is known to have the buff, so `Resisted` isn't
// shown for an ordinary hit. A resisted lock draws no number from the dice.
void checkRandomLock(Fighter& defender, Fighter& attacker)
{
    constexpr const char* locks[] = {"stun", "restriction", "meridian_seal", "sleep"};
    const Effect record = defender.getEffect(u"random_debuff");
    if (!record)
        return;
    if (attacker.effects_manager.hasDebuffResist())
        attacker.createDisplay("Resisted");
    else
        giveRandomLock(attacker, locks, record);
}

// The caller supplies the record and must be sure that it exists, as it isn't tested here. The
// recipient's resistance decides, but the text appears over the battle's current defender, or over
// the recipient if there is none.
void checkRandomS16(Fighter& recipient, const Effect& record)
{
    constexpr const char* locks[] = {"stun", "barrier", "chaos"};
    Fighter* defender = recipient.fight.defender_model;
    if (recipient.effects_manager.hasDebuffResist())
        (defender ? *defender : recipient).createDisplay("Resisted");
    else
        giveRandomLock(recipient, locks, record);
}

// dealPlainHit calls this once the damage is worked out but before any life is lost. The attacker
// therefore gets these effects even if the hit is then absorbed entirely or turned back on it.
void reactBeforeDamage(Fighter& defender, Fighter& attacker)
{
    passOnDebuffs(burnsPassedOn, defender, attacker);
    checkLavaShield(defender, attacker);
    checkCapture(defender, attacker);
    passOnDebuffs(hindrancesPassedOn, defender, attacker);
    checkFreezeAttacker(defender, attacker);
    passOnDebuffs(lifeLossPassedOn, defender, attacker);
}

void checkDamageToCP(Fighter& defender, int damage)
{
    constexpr const char* label = "Recover CP +";
    // One roll serves all the records. With chances of 30 and 50, a roll of 40 lets only the
    // second one pay out, and a roll of 20 lets both.
    const int roll = defender.fight.dice.roll();
    for (const Effect& record : gearFxAmong(defender, {u"absorb_damage_to_cp", u"convert_damage_taken_cp"}))
        if (record.number("chance") >= roll)
            defender.health_manager.addCP(record.amountOf(damage), label);
    // The share from passives comes on top of the gear's and doesn't depend on the roll above.
    // Both are taken from the damage as it stands before checkAbsorbDamage lessens it.
    if (const int share = passiveShareOf(defender, u"damage_taken_to_cp", damage); share > 0)
        defender.health_manager.addCP(share, label);
}

void reactToCriticalHit(Fighter& defender, Fighter& attacker)
{
    checkBurnAfterCritical(defender, attacker);
    checkStunAfterCritical(defender, attacker);
    checkRecoverHPAfterCritical(attacker);
    checkConcentrationAfterCritical(attacker);
}

// Returns what is left of the damage after the gear has turned part of it into life. The caller
// must go on with the result, since the healing has already been given.
int checkAbsorbDamage(Fighter& defender, int damage)
{
    if (damage < 0)
        return 0;
    // As in checkDamageToCP, one roll is held against the chance of each record.
    const int roll = defender.fight.dice.roll();
    double absorbed = 0;
    for (const Effect& record : gearFx(defender, u"absorb_damage_to_hp"))
        if (record.number("chance") >= roll) {
            // Each share is taken from the full damage, not from what earlier records left. Of 200
            // damage, two records of 60 each heal 120 and leave 80; shares that add up to more
            // than the damage leave 0.
            const int part = record.amountOf(damage);
            absorbed += part;
            defender.health_manager.addHealth(part, Cause::absorption());
        }
    return std::max(0, cut(damage - absorbed));
}

// Every item rolls until it succeeds, whatever the others have done.
bool checkSereneMind(Fighter& defender)
{
    const auto succeeds = [&](const Effect& record) { return defender.fight.dice.chance(record.number("chance")); };
    bool isSerene = defender.hadEffect(u"serene_mind");
    // The |= matters: it evaluates its right side even when the fighter is already serene, so the
    // items of each slot get their rolls. With || the dice would stop at the first success and
    // later rolls in the battle would shift.
    for (const GearSlot slot : {GearSlot::Weapon, GearSlot::BackItem, GearSlot::Accessory})
        isSerene |= std::ranges::any_of(gearFx(defender, u"serene_mind_item", slot), succeeds);
    return isSerene;
}

// The defender pays chakra for being hit. At 50 percent, 200 damage costs 100; an amount that
// isn't a percent costs the same however hard the hit was.
void handlingTransform(Fighter& defender, int damage)
{
    if (const Effect transform = defender.getEffect(u"transform"))
        defender.health_manager.reduceCP(
            cut(transform.isPercent() ? damage * transform.amount() / 100 : transform.amount()), "Transform -");
}

// The attacker pays once in an attack, and everyone that it hits gains.
void checkTheft(Fighter& defender, Fighter& attacker)
{
    // The chance is rolled anew for each defender, while the amount comes from the attacker's
    // maximum life, whatever the damage.
    const Effect theft = attacker.getEffect(u"theft");
    if (!theft || !attacker.fight.dice.chance(theft.number("chance")))
        return;
    const int amount = theft.amountOf(attacker.health_manager.getMaxHP());
    // exchange sets the flag and returns its old value, so only the first success charges the
    // attacker. With an amount of 100 and three successes, the attacker loses 100 and each
    // defender gains 100. The flag has to be false when an attack begins.
    if (!std::exchange(attacker.theft_mode, true))
        attacker.health_manager.reduceHealth(amount, "Theft -");
    defender.health_manager.addHealth(amount, "Theft +");
}

// The last reactions of a plain hit, after the defender has lost the life. A hit that was turned
// back on the attacker doesn't get here.
void checkPassiveEffectsAfterBeingHit(Fighter& defender, Fighter& attacker)
{
    // Other fighters have no gear records in any case, but this also keeps them from the steps
    // that don't depend on gear.
    if (!defender.isCharacter())
        return;
    tfOnHitTaken(defender, attacker);
    if (const Effect stubborn = defender.getEffect(u"pet_stubborn_recover_cp"))
        checkPassiveEffectToActiveAfterBeingHit(attacker, {.chance = chanceOrCertain(stubborn),
                                                           .duration = stubborn.duration(),
                                                           .amount = stubborn.whole("amount"),
                                                           .calc_type = stubborn.text("calc_type"),
                                                           .effect = "instant_cp_recover",
                                                           .name = "Stubborn"});
    answerByGear(defender, attacker);
}

} // namespace combat
