/*
 * Resolves one attack from the result stored on the attacker. handleDamageAndEffects purifies,
 * rolls the dodges, strikes those who did not dodge, lets the attacker's gear act, and at last
 * hands the remaining effects to handlingEffect. The steps speak to one another through IS_DODGED
 * and IS_BLOCK_DAMAGE on the fighters and through fight.vars, so the dodges must be rolled before
 * anything that reads them. An Effect is a handle on a shared record: set works even on a const
 * one, and is seen by whoever else holds it.
 */
#include "Combat/rules/flow/Attack.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/flow/Rolls.h"
#include "Combat/rules/flow/SkillHits.h"
#include "Combat/rules/reactions/Damage.h"

namespace combat {
namespace {

// Four skills do more while their user holds a certain buff. They take their numbers from their own first effect.
struct ExtraEffect {
    Key skill, whileHolding;
    const char *effect, *name;
    // Without hasAmount the debuff gets no calc_type and no amount. Without lasts it gets a
    // duration of 0 and a reduce_type of MAX.
    bool hasAmount = true, lasts = true;
};
constexpr ExtraEffect extraEffects[] = {
    {u"skill_236", u"attention", "instant_reduce_hp", "Instant Reduce HP", true, false},
    {u"skill_270", u"plus_extra_hp", "weaken", "Weaken"},
    {u"skill_253", u"plus_protection", "internal_injury", "Internal Injury", false, true},
    {u"skill_287", u"reduce_wind_cd", "bleeding", "Bleeding"},
};

bool isDispersal(const Effect& effect)
{
    return isAmong(effect.key(), {u"disperse", u"disperse_all"});
}

void removeAllBut(EffectList& held, bool (*stays)(Key))
{
    std::erase_if(held, [=](const Effect& effect) { return !stays(effect.key()); });
}

void purifyByAttack(Fighter& fighter)
{
    HealthManager& pools = fighter.health_manager;
    // This check and the one for the maximum CP run while the debuffs are still held; the removal
    // has to stay last.
    fighter.effects_manager.checkRecoverHPAfterPurified();
    for (const Effect& relief : gearFx(fighter, u"debuff_clear_restore_hp_cp_sp")) {
        // CP and SP have amounts of their own where the record sets those fields; otherwise the HP
        // amount is used for them too.
        const auto amountOr = [&](const char* field) {
            return cut(relief.flag(field) ? relief.number(field) : relief.amount());
        };
        pools.addHealth(cut(relief.amount()), "HP +");
        pools.addCP(amountOr("amount_cp"), "CP +");
        pools.addSP(amountOr("amount_sp"));
    }
    checkDecreaseMaxCPFinish(fighter);
    fighter.createDisplay("Purify");
    removeAllBut(fighter.effects_manager.dataDebuff, Effects::doesEffectCannotPurified);
}

void handlePurify(const EffectList& effects, Fighter& attacker)
{
    // A negated attacker purifies nothing, unless sensation stands first in the list. The first
    // effect alone decides this.
    if (effects.empty() || (attacker.hadEffect(u"negate") && !effects.front().is(u"sensation")))
        return;
    Fighter* fighter = &attacker;
    for (const Effect& effect : effects) {
        if (!isAmong(effect.key(), {u"purify", u"sensation", u"debuff_clear"}))
            continue;
        if (effect.flag("is_master_buff") || effect.text("target") == u"master")
            fighter = attacker.fight.master_model;
        if (fighter)
            purifyByAttack(*fighter);
    }
}

void handlingDodge(Fight& fight)
{
    // The whole defending team rolls, even when one fighter is aimed at, because a spreading
    // dispersal and effects on the whole team look at IS_DODGED of the others later. An attack
    // without a skill id takes nothing off the dodge.
    const int hitChance = fight.vars.SKILL_USED_ID.isEmpty()
                              ? 0
                              : fight.tables.SkillLibrary.getExtremeHitChance(fight.vars.SKILL_USED_ID);
    for (Fighter* defender : fight.defender_models)
        calculateDodge(*defender, *fight.attacker_model, hitChance);
}

// The fallen roll like all the others, but stay where they lie.
void displayDodge(Fighter& fighter)
{
    if (fighter.isDead())
        return;
    fighter.playAnimation("dodge");
    checkAddHPAfterDodge(fighter);
    checkStrengthenAfterDodgedTheAttack(fighter);
    fighter.fight.showEffectInfo(fighter.place.master(), "Dodge", false);
}

// The first roll that fails ends it, and then it counts as failed as a whole.
bool handleDisperse(const EffectList& effects, Fighter& target)
{
    bool dispersed = false;
    for (const Effect& effect : effects) {
        if (!isDispersal(effect))
            continue;
        // An effect without a chance succeeds without a roll. When a later roll fails, the buffs
        // that an earlier effect removed stay removed, though the answer is false.
        if (effect.has("chance") && !target.fight.dice.chance(effect.number("chance")))
            return false;
        dispersed = true;
        target.createDisplay("Disperse");
        removeAllBut(target.effects_manager.dataBuff, Effects::doesEffectCannotDisperse);
        if (effect.is(u"disperse_all")) {
            checkDecreaseMaxCPFinish(target);
            removeAllBut(target.effects_manager.dataDebuff, Effects::doesEffectCannotPurified);
        }
    }
    return dispersed;
}

void handleDisperseSpread(const EffectList& effects, Fighter& alreadyHit)
{
    // Used after an attack on a single target: dispersals marked multi_hit reach the rest of the
    // team, each fighter with rolls of their own. The one already struck is left out, or they
    // would be rolled for twice.
    EffectList spreading = effects;
    std::erase_if(spreading, [](const Effect& effect) { return !isDispersal(effect) || !effect.flag("multi_hit"); });
    for (Fighter* other : alreadyHit.fight.defender_models)
        if (other != &alreadyHit && !other->isDead() && !other->IS_DODGED)
            handleDisperse(spreading, *other);
}

// It lands before the damage, and without a roll.
void addInternalInjury(const EffectList& effects, Fighter& target)
{
    for (const Effect& effect : effects)
        if (effect.is(u"internal_injury") && !effect.flag("is_passive"))
            target.effects_manager.addDebuff(effect);
}

void handlingExtraEffects(Fighter& attacker, Fighter& target)
{
    const Tables& tables = attacker.fight.tables;
    const QString skillId = attacker.fight.vars.SKILL_USED_ID;
    if (skillId.isEmpty())
        return;
    // More than a lookup: for Earth and Water skills getElementalEffects draws a roll and may buff
    // the attacker. Moving it behind the test in the loop would change which rolls are drawn.
    const EffectList effects =
        getElementalEffects(attacker, effectsIn(tables.SkillBuffs.getSkillBuff(skillId)["skill_effect"]),
                            tables.SkillLibrary.getSkillInfo(skillId)["skill_type"].toInt());

    for (const ExtraEffect& extra : extraEffects) {
        // For example, skill_270 used by a holder of plus_extra_hp, with a first effect of amount
        // 10 and duration 2, adds a weaken of 10 percent with duration 2.
        if (skillId != extra.skill || effects.empty() || !attacker.hadEffect(extra.whileHolding))
            continue;
        const Effect debuff = Effect::of({{"effect", extra.effect},
                                          {"effect_name", extra.name},
                                          {"type", "Debuff"},
                                          {"target", "enemy"},
                                          {"passive", false},
                                          {"duration", extra.lasts ? effects.front().duration() : 0}});
        if (extra.hasAmount)
            debuff.set("calc_type", "percent").set("amount", effects.front().amount());
        if (!extra.lasts)
            debuff.set("reduce_type", "MAX");
        target.effects_manager.addDebuff(debuff);
    }
}

bool thornsBlock(Fighter& target)
{
    const Effect thorns = target.getEffect(u"thorns");
    // The amount of the thorns serves as the chance. Without thorns no roll is drawn.
    return thorns && target.fight.dice.chance(cut(thorns.amount()));
}

void strike(Fighter& attacker, const AttackResult& attack, Fighter& target)
{
    // Dispersal comes first, so that the buffs it removes are gone before the damage is worked
    // out. If it succeeds, it also breaks a parry that was rolled earlier.
    const bool dispersed = handleDisperse(attack.effects, target);
    // The code called from here on finds the target through the fight. After an attack on a whole
    // team this leaves the last one struck as the defender, and the gear effects and the effects
    // on a single enemy then go to that one.
    attacker.fight.defender_model = &target;
    if (dispersed)
        target.IS_BLOCK_DAMAGE = false;
    else
        getDebuffResistByTalent(target);
    addInternalInjury(attack.effects, target);
    handlingExtraEffects(attacker, target);

    // Thorns block this hit alone; a parry lasts until the next is rolled.
    const bool parries = target.IS_BLOCK_DAMAGE;
    target.IS_BLOCK_DAMAGE |= thornsBlock(target);
    handlingDamage(target, attack.damage);
    customAfterHit(attack.effects, target);
    target.IS_BLOCK_DAMAGE = parries;
}

// The gear's own record is changed, for the rest of the battle and for all who carry the item.
void handlePassiveToActiveEffect(Fighter& attacker, const Effect& record)
{
    Fighter& defender = *attacker.fight.defender_model;
    if (record.is(u"kill_instant_under")) {
        const HealthManager& pools = defender.health_manager;
        // With a maximum of 1000 HP and an amount of 10, a defender at 101 HP is spared and one at
        // 100 is not. Returning here leaves the record unchanged, so it can be tried again at the
        // next attack.
        if (pools.current_hp > percentOf(pools.getMaxHP(), record.amount()))
            return;
        // The old key is kept in prev_effect because the conversion below overwrites the effect
        // field.
        record.set("calc_type", "percent").set("prev_effect", "kill_instant_under").set("reduce_type", "MAX");
    }
    record.set("effect", Effects::convertPassiveToActiveEffect(record.key()));

    const QString type = record.text("type");
    // A dodge keeps the debuff off the defender, but the attacker's own buff comes regardless.
    if (type == u"Debuff" && !defender.IS_DODGED)
        defender.effects_manager.addDebuff(record);
    else if (type == u"Buff")
        attacker.effects_manager.addBuff(record);
}

void handlingWeaponAttackEffect(Fighter& attacker)
{
    Fight& fight = attacker.fight;
    if (attacker.hadEffect(u"disable_weapon_effect"))
        return;
    const auto shouldActivateEffect = [&](const Effect& record) {
        // A record with a chance can act on weapon attacks alone, and for other attacks its roll
        // is not even drawn. A record without one acts on any attack.
        return !record.has("chance") || (fight.vars.isWeaponAttack() && fight.dice.chance(record.number("chance")));
    };
    for (const Effect& record : getAllCharacterSetEffects(attacker))
        if (Effects::doesEffectGoesToActiveAfterPassive(record.key()) && shouldActivateEffect(record))
            handlePassiveToActiveEffect(attacker, record);
}

// Some gear makes what its wearer inflicts last longer.
Effect gearAdjustEffect(Fighter& attacker, const Effect& effect)
{
    if (!effect.isActive())
        return effect;
    double extra = 0;
    if (attacker.fight.vars.SKILL_USED_TYPE == Lightning)
        for (const Effect& record : gearFx(attacker, u"increase_buff_debuff_lightning"))
            extra += record.amount();
    if (effect.is(u"frozen"))
        for (const Effect& record : gearFx(attacker, u"frozen_increase_duration"))
            extra += record.amount();
    // The copy keeps the extra from piling up in the shared record with each use. A frozen of
    // duration 2 from a Lightning skill, with gear that adds 1 in both lists, gets 4.
    return extra == 0 ? effect : effect.shallowCopy().set("duration", effect.number("duration") + extra);
}

Fighters aimedAtBy(Fight& fight, const Effect& effect)
{
    // The list may hold a null, as when there is no master, so the caller tests each entry. An
    // unknown target gives an empty list.
    const QString target = effect.text("target");
    const bool isOnAll = effect.flag("multi_hit");
    if (target == u"self")
        return isOnAll ? fight.attacker_models : Fighters{fight.attacker_model};
    if (target == u"enemy")
        return isOnAll ? fight.defender_models : Fighters{fight.defender_model};
    return target == u"master" ? Fighters{fight.master_model} : Fighters{};
}

void applyEffect(Fighter& target, const Effect& effect)
{
    Fight& fight = target.fight;
    const QString type = effect.text("type");
    Fighter* receiver = &target;
    if (type == u"Debuff") {
        if (target.isDead() || target.IS_DODGED)
            return;
        // On a rebound the attacker receives the debuff, yet it is still the target who must be
        // alive and must not have dodged.
        if (fight.vars.GENJUTSU_REBOUND) {
            target.createDisplay("Genjutsu Rebound");
            receiver = fight.attacker_model;
        } else {
            target.playAnimation("hit");
        }
    }
    // Rolled after the display above, so a debuff that fails here has still shown its rebound or
    // its hit animation.
    if (effect.has("chance") && !fight.dice.chance(effect.number("chance")))
        return;
    if (type == u"Debuff")
        receiver->effects_manager.addDebuff(effect);
    else if (type == u"Buff")
        receiver->effects_manager.addBuff(effect);
}

} // namespace

void handleDamageAndEffects(Fight& fight)
{
    if (!fight.attacker_model || !fight.defender_model)
        return;
    Fighter& attacker = *fight.attacker_model;
    Fighter& defender = *fight.defender_model;
    // A copy, so that the attack stays the same should the attacker's stored result be replaced
    // while it is being resolved.
    const AttackResult attack = attacker.attack_result;
    fight.defender_models = fight.team(otherThan(attacker.place.team));
    fight.attacker_models = fight.team(otherThan(defender.place.team));

    checkFullCritical(attacker);
    handlePurify(attack.effects, attacker);
    // A self-targeted attack skips the dodges, the strikes, the gear and the curse, and goes
    // straight to its effects.
    if (!attack.self_target) {
        const Fighters targets = attack.multi_hit ? fight.defender_models : Fighters{&defender};
        handlingDodge(fight);
        fight.hit_damage = 0;
        for (Fighter* target : targets) {
            if (target->IS_DODGED)
                displayDodge(*target);
            else
                strike(attacker, attack, *target);
        }
        if (!attack.multi_hit)
            handleDisperseSpread(attack.effects, defender);
        handlingWeaponAttackEffect(attacker);
        recoilCurse(attacker, targets);
    }
    handlingEffect(fight, attack.effects);
    attacker.theft_mode = false;
}

void handlingEffect(Fight& fight, const EffectList& effects)
{
    for (const Effect& given : effects) {
        // strike has already given internal injury ahead of the damage; one aimed at self is still
        // to be handed out here.
        if (given.flag("passive") || (given.is(u"internal_injury") && given.text("target") != u"self"))
            continue;
        // Lengthened once for each effect, while the chance in applyEffect is rolled for each
        // target separately.
        const Effect effect = gearAdjustEffect(*fight.attacker_model, given);
        for (Fighter* target : aimedAtBy(fight, effect))
            if (target)
                applyEffect(*target, effect);
    }
}

} // namespace combat
