/*
 * Carries out the effect that an action brings along, by looking its type up in one table and
 * calling the method of that row. Some methods change the fighters at once, through EffectRules or
 * directly; others add an entry to one of the action's lists, such as attackerBuff or
 * defenderDebuff, where it waits. The effect record is shared with the action, so a mark like
 * activated that a method sets on it can be read from the action afterwards. A type that stands in
 * no row has no effect here.
 */
#include "legacy/client/battle/rules/action/ActionEffects.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SkillData.h"

namespace legacy {

// One row of the table: the types it answers to and the method that handles them all. The method
// is called on this object, so it works with the current attacker and defender.
struct ActionEffects::Landing {
    QStringList effects;
    void (ActionEffects::*land)(Value action, Value effect);
};

void ActionEffects::land(Value action)
{
    // Built on the first call and then shared by all objects of this class, so a row may hold
    // nothing that belongs to one battle or one fighter.
    static const Landing landings[] = {
        {{BattleData::EFFECT_SLEEP,
          BattleData::EFFECT_PET_FEAR_WEAKEN,
          BattleData::EFFECT_ECSTATIC_SOUND,
          BattleData::EFFECT_DISMANTLE,
          BattleData::SKILL_341,
          BattleData::EFFECT_INTERNAL_INJURY,
          BattleData::EFFECT_RESTRICT_CHARGE,
          BattleData::EFFECT_CHAOS,
          BattleData::EFFECT_LIGHTING_BUNDLE,
          BattleData::EFFECT_LIGHTING_BUNDLE_2,
          BattleData::EFFECT_LIGHTING_BUNDLE_3,
          BattleData::EFFECT_LIGHTING_BUNDLE_4,
          BattleData::EFFECT_DARK_CURSE,
          BattleData::EFFECT_BLOOD_DRINKER,
          BattleData::EFFECT_PETRIFICATION,
          BattleData::EFFECT_DARKNESS,
          BattleData::SKILL_311,
          BattleData::SKILL_312,
          BattleData::EFFECT_PET_DISORIENTED,
          BattleData::EFFECT_SOUL_CHAINS_BUNDLE,
          BattleData::EFFECT_LIGHT_IMPLUSE,
          BattleData::SKILL_377,
          BattleData::EFFECT_DOT_HP,
          BattleData::EFFECT_DAMAGE_DELAY_INJURY},
         &ActionEffects::afflict},
        {{BattleData::EFFECT_PET_FREEZE}, &ActionEffects::freeze},
        {{BattleData::EFFECT_PET_BLEEDING}, &ActionEffects::bleed},
        {{BattleData::EFFECT_STUN_RANDOM, BattleData::EFFECT_INTERNAL_INJURY_RANDOM, BattleData::EFFECT_RANDOM_SLEEP},
         &ActionEffects::afflictByChance},
        {{BattleData::EFFECT_SILVER_CHAIN_BUNDLE}, &ActionEffects::chain},
        {{BattleData::EFFECT_COLLIDING_WAVE}, &ActionEffects::stunTwice},

        {{BattleData::EFFECT_CRIT_CHANCE_DMG,
          BattleData::EFFECT_AMONG_ROCKS,
          BattleData::EFFECT_ALL_CP_DRAIN_HP,
          BattleData::EFFECT_AGILITY_BONUS,
          BattleData::EFFECT_DODGE_BONUS,
          BattleData::EFFECT_ALL_CP_DODGE_BONUS,
          BattleData::EFFECT_REGENERATE_CHAKRA,
          BattleData::EFFECT_REGENERATE_HP,
          BattleData::EFFECT_MANA_SHIELD,
          BattleData::EFFECT_THUNDERSTORM_MODE,
          BattleData::EFFECT_REACTIVE_DEBUFF,
          BattleData::EFFECT_BLOOD_FEED,
          BattleData::SKILL_310,
          BattleData::EFFECT_ACCURATE,
          BattleData::SKILL_335,
          BattleData::EFFECT_GATE_OPENING,
          BattleData::EFFECT_REACTIVE_FORCE,
          BattleData::EFFECT_FRENZY,
          BattleData::EFFECT_BUNNY_FRENZY,
          BattleData::SKILL_369,
          BattleData::SKILL_501,
          BattleData::EFFECT_HALFHP_DAMAGE_REDUCTION,
          BattleData::EFFECT_HEAL_HP_N_DMG_BONUS,
          BattleData::EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE},
         &ActionEffects::buffAttacker},
        {{BattleData::SKILL_285, BattleData::SKILL_234, BattleData::SKILL_302, BattleData::SKILL_251,
          BattleData::SKILL_268, BattleData::SKILL_268_2},
         &ActionEffects::clearAndBuffAttacker},
        {{BattleData::EFFECT_BERSERKER_MODE}, &ActionEffects::goBerserk},
        {BattleData::WIND_PEACE_ARR, &ActionEffects::calmSide},
        {{BattleData::EFFECT_FIRE_ENERGY_EXCITATION}, &ActionEffects::exciteFire},

        // Whoever is helped is the defender.
        {{BattleData::EFFECT_EXTRA_CP_RECOVER,
          BattleData::EFFECT_PET_DODGE_BONUS,
          BattleData::EFFECT_CRITICAL_CHANCE_BONUS,
          BattleData::EFFECT_GUARD,
          BattleData::EFFECT_PET_ATTENTION,
          BattleData::EFFECT_PET_DAMAGE_BONUS,
          BattleData::EFFECT_COMPLETE_GUARD,
          BattleData::EFFECT_CATALYTIC_MATTER,
          BattleData::EFFECT_PET_DEBUFF_RESIST,
          BattleData::EFFECT_PET_DAMAGE_REDUCTION,
          BattleData::EFFECT_PET_HEAL,
          BattleData::EFFECT_PET_DAMAGE_TO_CP,
          BattleData::EFFECT_PET_SAVE_CP,
          BattleData::EFFECT_PET_REFLECT_ATTACK,
          BattleData::EFFECT_PET_LIGHTNING,
          BattleData::EFFECT_PET_DRAIN_HP_KEKKAI,
          BattleData::EFFECT_ATTACK_MODE,
          BattleData::EFFECT_DEFENCE_MODE,
          BattleData::EFFECT_PET_ENERGIZE,
          BattleData::EFFECT_PET_PERSEVERANCE_MASTER},
         &ActionEffects::buffDefender},
        {{BattleData::EFFECT_ALL_CP_GUARD_RESIST}, &ActionEffects::guardAndProtect},
        {{BattleData::EFFECT_BATTLE_BUNNY_FRENZY}, &ActionEffects::rage},
        {{BattleData::EFFECT_REDUCE_PURIFY_CHANCE}, &ActionEffects::weakenDefender},
        {{BattleData::SKILL_253}, &ActionEffects::hinderWater},

        {{BattleData::EFFECT_INTERNAL_INJURY_DARKNESS, BattleData::EFFECT_CLEARBUFF_REDUCE_HP_CP,
          BattleData::EFFECT_CALM_TARGET, BattleData::EFFECT_CLEARBUFF_REDUCE_HP,
          BattleData::EFFECT_CLEARBUFF_REDUCE_CP, BattleData::EFFECT_CLEAR_BUFF_NO_RANDOM},
         &ActionEffects::clearBuffs},
        {{BattleData::EFFECT_CLEAR_BUFF}, &ActionEffects::clearBuffsByChance},
        {{BattleData::EFFECT_CLEARBUFF_DODGEREDUCTION}, &ActionEffects::afflictAndClear},
        {{BattleData::EFFECT_CLEARBUFF_DAMAGEREDUCTION}, &ActionEffects::weakenAndClear},
        {{BattleData::EFFECT_PURIFY}, &ActionEffects::purify},
        {{BattleData::EFFECT_WAKE_UP}, &ActionEffects::wakeUp},
        {{BattleData::EFFECT_BURN_CP_CLEAR_BUFF_WEAK}, &ActionEffects::pickEffects},

        {{BattleData::EFFECT_BURN_HP}, &ActionEffects::burnHp},
        {{BattleData::EFFECT_BURN_CP_HP}, &ActionEffects::burnHpAndCp},
        {{BattleData::EFFECT_BURN_CP_FIX_NUM}, &ActionEffects::burnCp},
        {{BattleData::EFFECT_FLAME_EATER}, &ActionEffects::eatFlames},
        {{BattleData::EFFECT_PROFUSION_OF_GHOSTS}, &ActionEffects::haunt},
        {{BattleData::EFFECT_ADD_ALL_COOLDOWN}, &ActionEffects::slow},
        {{BattleData::EFFECT_ADD_COOLDOWN}, &ActionEffects::slowOne},
        {{BattleData::EFFECT_PET_DRAIN_HP}, &ActionEffects::drainHp},
        {{BattleData::EFFECT_PET_DRAIN_CP}, &ActionEffects::drainCp},
        {{BattleData::MONSTER_HP1}, &ActionEffects::spend},
        {{BattleData::EFFECT_RESTORE_CP}, &ActionEffects::restoreCp},
        {{BattleData::EFFECT_BLOODLUST_DEDICATION}, &ActionEffects::dedicate},
        {{BattleData::INSTANT_KILL}, &ActionEffects::kill},
        {{BattleData::INSTANT_CUT_HALF_HP}, &ActionEffects::halve},
    };
    const Value effect = action[Key::effect];
    const QString type = effect["type"].toString();
    // The first row that lists the type ends the search. A type put into two rows would reach just
    // the upper one, so an effect that needs two things done gets a method of its own, as
    // guardAndProtect does.
    for (const Landing& landing : landings)
        if (landing.effects.contains(type))
            return (this->*landing.land)(action, effect);
}

// ---- A debuff, at once.

void ActionEffects::afflict(Value action, Value effect)
{
    // What setDebuff returns takes the place of the action's effect, so that the outcome travels
    // with the action. Code that runs later should read the effect from the action again rather
    // than keep the old record.
    action.set(Key::effect, the<EffectRules>().setDebuff(defender, effect));
}

void ActionEffects::afflictBy(double percent, Value action, Value effect)
{
    const bool comes = succeeds(percent);
    // Marked before afflict, which hands this record to setDebuff and then replaces the one in the
    // action. A mark made afterwards could land on a record that the action no longer holds. A
    // failed roll is marked too, as false.
    effect.set("activated", comes);
    if (comes)
        afflict(action, effect);
}

// Another debuff lies behind the name.
void ActionEffects::afflictByChance(Value action, Value effect)
{
    // The amount serves as the chance here: 35 means 35 in 100. Internal injury takes the same
    // number along as its strength, while sleep and stun get 0.
    const int duration = effect["duration"].toInt(), percent = effect["amount"].toInt();
    const QString type = effect["type"].toString();
    // A failed roll leaves the action's effect as it was, still under its random name and without
    // an activated mark.
    if (!succeeds(percent))
        return;
    if (type == BattleData::EFFECT_INTERNAL_INJURY_RANDOM)
        afflict(action, effectEntry(BattleData::EFFECT_INTERNAL_INJURY, duration, effect["amount"]));
    else if (type == BattleData::EFFECT_RANDOM_SLEEP)
        afflict(action, effectEntry(BattleData::EFFECT_SLEEP, duration, 0));
    else if (action[Key::stun].toBool())
        afflict(action, effectEntry(BattleData::EFFECT_STUN, duration, 0));
}

// The weak can't move at all.
void ActionEffects::chain(Value action, Value effect)
{
    // Exactly half counts as strong. The division is in floating point so that odd maxima aren't
    // rounded down: with 101 maximum HP the bound is 50.5, so 50 HP is weak and gets 2, and 51 is
    // strong and gets 1.
    const bool isStrong = defender->hp() >= defender->maxHP() / 2.0;
    afflict(action, effect.set("amount", isStrong ? 1 : 2));
}

void ActionEffects::stunTwice(Value action, Value effect)
{
    // setDebuff puts the stun on at once, and its result also joins the list. The action's own
    // effect stays in place, unlike after afflict.
    appendTo(action, Key::defenderDebuff,
             the<EffectRules>().setDebuff(defender, effectEntry(BattleData::EFFECT_STUN, effect["duration"].toInt())));
}

// ---- At the end of the action.

void ActionEffects::buffAttacker(Value action, Value effect)
{
    appendTo(action, Key::attackerBuff, effect);
}

void ActionEffects::clearAndBuffAttacker(Value action, Value effect)
{
    // The buff waits in the action's list, while the debuffs go immediately. Debuffs that the
    // action itself has listed for the attacker aren't touched by this.
    buffAttacker(action, effect);
    attacker->clearAllDebuff();
}

void ActionEffects::goBerserk(Value action, Value effect)
{
    // One record goes into both lists, so the attacker gets the good and the bad side with the
    // same duration and amount.
    buffAttacker(action, effect);
    appendTo(action, Key::attackerDebuff, effect);
}

// The allies have it at once.
void ActionEffects::calmSide(Value action, Value effect)
{
    buffAttacker(action, effect);
    // The fallen are left out. Everyone alive on the attacker's side gets the buff directly,
    // without waiting for the list that buffAttacker fills.
    for (const FighterPtr& fighter : processor.characterArr)
        if (fighter->side == attacker->side && fighter->hp() > 0)
            fighter->setBattleBuff(effect);
}

void ActionEffects::exciteFire(Value action, Value effect)
{
    // One effect is split in two, and its amount is used as a duration: with amount 2 and duration
    // 3, EFFECT_EXCITATION_CP lasts 2 and EFFECT_EXCITATION_CHARGE lasts 3. While the first is
    // active, Commands::costOf brings the CP of skills to 0.
    buffAttacker(action, effectEntry(BattleData::EFFECT_EXCITATION_CP, effect["amount"].toInt()));
    buffAttacker(action, effectEntry(BattleData::EFFECT_EXCITATION_CHARGE, effect["duration"].toInt()));
}

void ActionEffects::buffDefender(Value action, Value effect)
{
    appendTo(action, Key::defenderBuff, effect);
}

void ActionEffects::guardAndProtect(Value action, Value effect)
{
    buffDefender(action, effect);
    // The resistance is at 100 whatever the guard's own amount is, and lasts as long as the guard.
    buffDefender(action, effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, effect["duration"].toInt(), 100));
}

void ActionEffects::rage(Value action, Value effect)
{
    // A new entry with nothing but the duration, so an amount in the skill's effect is dropped.
    // Like afflict, this acts at once and puts the result into the action.
    const Value buff = effectEntry(BattleData::EFFECT_BATTLE_BUNNY_FRENZY, effect["duration"].toInt());
    action.set(Key::effect, the<EffectRules>().setBuff(defender, buff));
}

void ActionEffects::weakenDefender(Value action, Value effect)
{
    appendTo(action, Key::defenderDebuff, effect);
}

// As the jutsu that hinder other elements: it does more for who has prepared.
void ActionEffects::hinderWater(Value action, Value /*effect*/)
{
    // The numbers are fixed here, and the effect record isn't consulted. While this debuff is
    // active, purify refuses to work on the defender.
    weakenDefender(action, effectEntry(BattleData::SKILL_253, 5, 20));
    // The water cooldowns grow at once, though the debuff above still waits in the action.
    defender->addSkillCooldown(4, SkillData::TYPE_WATER);
    // SKILL_251 is one of the buffs that clearAndBuffAttacker hands out, so it has to come from an
    // earlier action. The injury is set directly, without EffectRules, and leaves no trace in the
    // action.
    if (attacker->isBattleBuffActive(BattleData::SKILL_251))
        defender->setBattleDebuff(effectEntry(BattleData::EFFECT_INTERNAL_INJURY, 5, 0));
}

// ---- Other effects end.

void ActionEffects::clearBuffs(Value /*action*/, Value /*effect*/)
{
    defender->clearBuff();
}

void ActionEffects::clearBuffsByChance(Value /*action*/, Value effect)
{
    // The amount is the chance. The record stays the action's own here, so the mark is seen there
    // whether the roll succeeds or not.
    const bool comes = succeeds(effect["amount"].toInt());
    effect.set("activated", comes);
    if (comes)
        defender->clearBuff();
}

void ActionEffects::afflictAndClear(Value action, Value effect)
{
    // The debuff goes first, so the defender still has its buffs while setDebuff decides what
    // comes of it.
    afflict(action, effect);
    defender->clearBuff();
}

void ActionEffects::weakenAndClear(Value /*action*/, Value effect)
{
    // Set on the fighter directly instead of through EffectRules as in afflictAndClear, so the
    // action's effect isn't replaced by a result.
    defender->setBattleDebuff(effect);
    defender->clearBuff();
}

void ActionEffects::purify(Value /*action*/, Value effect)
{
    // SKILL_253, which hinderWater inflicts, blocks the cleansing altogether. The mark tells the
    // two outcomes apart.
    const bool isPossible = !defender->isBattleDebuffActive(BattleData::SKILL_253);
    effect.set("activated", isPossible);
    if (isPossible)
        defender->clearAllDebuff();
}

void ActionEffects::wakeUp(Value /*action*/, Value /*effect*/)
{
    if (defender->isBattleDebuffActive(BattleData::EFFECT_SLEEP))
        defender->removeDebuff(BattleData::EFFECT_SLEEP);
}

// One buff and one debuff, which go when the blow lands.
void ActionEffects::pickEffects(Value action, Value /*effect*/)
{
    // The picks are random, so they are made just where the battle is local; elsewhere this adds
    // nothing to the list.
    if (!the<Battle>().isLocal())
        return;
    // The two lists are offered one at a time, which gives up to one pick from each; offered
    // together they would give one in all. A list with nothing to pick adds no entry. The effects
    // themselves stay on the defender for now, and the action merely notes whose they are and
    // their type.
    for (const Value& effects : {defender->getBattleBuff(), defender->getBattleDebuff()})
        if (const Value picked = the<EffectBonuses>().getOneRandomNonPassiveEffectFromLists({effects});
            !picked.isNone())
            appendTo(action, Key::removedEffectList,
                     Value::record({{"targetId", defender->getCharacterId()}, {"type", picked["type"]}}));
}

} // namespace legacy
