/*
 * Lands the effect of an action on the target of a blow. land() reads the effect from the action,
 * lets gear stop burns, and then finds the handler for the effect's type in a table. Handlers
 * change the fighters directly, note losses on blow.entry, or write the outcome into the effect's
 * record. A few also change the damage of the blow, so land() has to run while that damage can
 * still change. Most harmful effects go through afflict(), which stores the answer of EffectRules
 * as the action's effect.
 */
#include "legacy/client/battle/rules/damage/OnHitEffects.h"

#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

// Several effects may share one handler, so a new effect that behaves like a known one needs only
// its name in a list.
struct OnHitEffects::Landing {
    QStringList effects;
    void (OnHitEffects::*land)(Blow& blow, Value effect);
};

void OnHitEffects::land(Blow& blow)
{
    // Built once and shared by all objects of the class; it holds pointers to methods and nothing
    // that belongs to one battle.
    static const Landing landings[] = {
        {{BattleData::EFFECT_BLEEDING,
          BattleData::EFFECT_BLEEDING_FIX_NUM,
          BattleData::EFFECT_BURN_FIX_NUM,
          BattleData::EFFECT_DAMAGE_HP_FIX_NUM,
          BattleData::EFFECT_BUNDLE,
          BattleData::EFFECT_POISON,
          BattleData::EFFECT_FEAR,
          BattleData::EFFECT_FEAR_WEAKEN,
          BattleData::EFFECT_PARASITE,
          BattleData::EFFECT_BURNING,
          BattleData::EFFECT_DODGE_REDUCTION,
          BattleData::EFFECT_MERIDIANS_SEAL,
          BattleData::EFFECT_CUBE_ILLUSION,
          BattleData::EFFECT_HAMSTRING,
          BattleData::EFFECT_PET_BLIND,
          BattleData::EFFECT_PET_BURN,
          BattleData::EFFECT_PET_WEAKEN,
          BattleData::EFFECT_PET_WEAKEN_FIX_NUM,
          BattleData::EFFECT_COLLIDING_WAVE,
          BattleData::EFFECT_REDUCE_HP_CP,
          BattleData::EFFECT_CLEARBUFF_REDUCE_HP_CP,
          BattleData::EFFECT_CLEARBUFF_REDUCE_HP,
          BattleData::EFFECT_CLEARBUFF_REDUCE_CP,
          BattleData::SKILL_342},
         &OnHitEffects::afflict},
        {{BattleData::EFFECT_DAMAGE_BONUS, BattleData::EFFECT_DAMAGE_BONUS_FIX_NUM, BattleData::EFFECT_DAMAGE_REDUCTION,
          BattleData::EFFECT_SERENE_MIND, BattleData::EFFECT_WIND_PEACE, BattleData::EFFECT_WIND_PEACE_2,
          BattleData::EFFECT_WIND_PEACE_3, BattleData::EFFECT_WIND_PEACE_4},
         &OnHitEffects::strengthen},
        {{BattleData::EFFECT_TRANSFORM}, &OnHitEffects::transform},
        {{BattleData::EFFECT_STUN}, &OnHitEffects::stun},
        {{BattleData::EFFECT_BURN}, &OnHitEffects::burn},
        {{BattleData::EFFECT_BLIND, BattleData::EFFECT_ALL_CP_BLIND}, &OnHitEffects::blind},

        {{BattleData::EFFECT_DRAIN_HP}, &OnHitEffects::drainHp},
        {{BattleData::EFFECT_DRAIN_CHAKRA}, &OnHitEffects::drainCp},
        {{BattleData::SKILL_336}, &OnHitEffects::drainCpAndConfuse},
        {{BattleData::EFFECT_DRAIN_HP_CP}, &OnHitEffects::drainHpAndCp},
        {{BattleData::EFFECT_CHAKRA_SUCKER}, &OnHitEffects::suckCp},
        {{BattleData::SKILL_359}, &OnHitEffects::frightenAwayCp},

        {{BattleData::EFFECT_INTERNAL_INJURY_FEAR_WEAKEN}, &OnHitEffects::injureAndFrighten},
        {{BattleData::EFFECT_INTERNAL_INJURY_DARKNESS}, &OnHitEffects::injureAndDarken},
        {{BattleData::EFFECT_INTERNAL_INJURY_BLEEDING}, &OnHitEffects::injureAndBleed},
        {{BattleData::EFFECT_HEAL_OVER_TIME, BattleData::EFFECT_HEAL_OVER_TIME_NPC,
          BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM, BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM_DARKNESS},
         &OnHitEffects::healInDarkness},

        {{BattleData::SKILL_236}, &OnHitEffects::hinderWind},
        {{BattleData::SKILL_287}, &OnHitEffects::hinderLightning},
        {{BattleData::SKILL_270}, &OnHitEffects::hinderFire},
        {{BattleData::SKILL_304}, &OnHitEffects::hinderEarth},

        {{BattleData::SKILL_307}, &OnHitEffects::clearDebuffs},
        {{BattleData::EFFECT_CLEARBUFF_STUN}, &OnHitEffects::clearAndStun},
        {{BattleData::EFFECT_CLEARBUFF}, &OnHitEffects::clearBuffs},
        {{BattleData::EFFECT_CLEAR_SELF_DEBUFF_DEFENDER_BUFF}, &OnHitEffects::clearOneAnother},
        {{BattleData::EFFECT_BURN_CP_CLEAR_BUFF}, &OnHitEffects::clearAllAndBurnCp},
        {{BattleData::EFFECT_BURN_CP_CLEAR_BUFF_WEAK}, &OnHitEffects::clearPickedAndBurnCp},
        {{BattleData::EFFECT_BURN_CP}, &OnHitEffects::burnCp},
        {{BattleData::EFFECT_COOLDOWN_REDUCTION}, &OnHitEffects::refresh},
        {{BattleData::EFFECT_FINAL_ATTACK}, &OnHitEffects::strikeFinally},
        {{BattleData::EFFECT_DAMAGE_DELAY}, &OnHitEffects::delayDamage},
    };
    static const QStringList burns{BattleData::EFFECT_BURN, BattleData::EFFECT_BURNING, BattleData::EFFECT_PET_BURN,
                                   BattleData::EFFECT_BURN_FIX_NUM, BattleData::EFFECT_DEFENDER_BURNING};

    const Value effect = blow.action[Key::effect];
    const QString type = effect["type"].toString();
    // The type is checked first, so that gear rolls only against burns.
    if (burns.contains(type) && isFireproof(*blow.target)) {
        // The effect is removed from the action, not just skipped, so that nothing later takes it
        // for one that landed.
        blow.action.set(Key::effect, nullptr);
        return;
    }
    // The search doesn't stop at a match, so a type listed in two rows would land twice. A type in
    // no row does nothing.
    for (const Landing& landing : landings)
        if (landing.effects.contains(type))
            (this->*landing.land)(blow, effect);
}

bool OnHitEffects::isFireproof(const CharacterBase& target) const
{
    // Every protecting effect on either piece gets a roll of its own. Two that each hold three
    // times in ten stop 51 of 100 burns, as 1 - 0.7 * 0.7 = 0.51.
    for (const Value& gear : {backItemOf(target), accessoryOf(target)})
        for (const Value& effect : gear["effect"])
            if (effect["type"].toString() == BattleData::EFFECT_BURN_PROTECTION &&
                succeeds(effect["chance"].toNumber()))
                return true;
    return false;
}

// ---- A debuff.

void OnHitEffects::afflict(Blow& blow, Value effect)
{
    // What setDebuff returns takes the place of the action's effect, and with it the note whether
    // the target resisted. Handlers that call setBattleDebuff on the target directly leave no such
    // note.
    blow.action.set(Key::effect, the<EffectRules>().setDebuff(blow.target, effect));
}

void OnHitEffects::stun(Blow& blow, Value effect)
{
    // No roll here: whether the blow stuns must stand on the action before land() is called.
    if (blow.action[Key::stun].toBool())
        afflict(blow, effect);
}

void OnHitEffects::burn(Blow& blow, Value effect)
{
    // Turns the amount from a percentage into points before the debuff is set: 5 at 2000 maxHP
    // becomes 100.
    afflict(blow, effect.set("amount", shareOf(blow.target->maxHP(), effect["amount"].toNumber())));
}

void OnHitEffects::blind(Blow& blow, Value effect)
{
    // An effect that names no strength, or a negative one, blinds with 70.
    if (effect["amount"].toInt() <= 0)
        effect.set("amount", 70);
    afflict(blow, effect);
}

// ---- Pools.

void OnHitEffects::takeCp(const Blow& blow, Value effect, int amount)
{
    blow.target->updateCP(-amount, true, attacker);
    // Notes the amount asked for, whatever updateCP made of it.
    effect.set("damageCp", amount);
}

void OnHitEffects::drainHp(Blow& blow, Value effect)
{
    // Always 15 percent of the current HP; the effect's own amount plays no part. The attacker
    // gains what updateHP reports, not what was asked for.
    const int taken = std::abs(the<EffectRules>().updateHP(blow.target, -shareOf(blow.target->hp(), 15)));
    attacker->updateHP(taken);
    effect.set("damageHp", taken);
}

void OnHitEffects::drainCp(Blow& blow, Value effect)
{
    takeCp(blow, effect, shareOf(blow.target->cp(), effect["amount"].toNumber()));
    // Reads back what takeCp wrote into its own parameter, so this counts on copies of a Value
    // sharing one record.
    attacker->updateCP(effect["damageCp"].toInt());
}

void OnHitEffects::drainCpAndConfuse(Blow& blow, Value effect)
{
    drainCp(blow, effect);
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_CHAOS, effect["duration"].toInt()));
}

void OnHitEffects::drainHpAndCp(Blow& blow, Value effect)
{
    // One amount serves both pools: 10 takes 80 of 800 HP here and then 30 of 300 CP in drainCp.
    const int hp = shareOf(blow.target->hp(), effect["amount"].toNumber());
    blow.target->updateHP(-hp);
    attacker->updateHP(hp);
    effect.set("damageHp", hp);
    drainCp(blow, effect);
}

void OnHitEffects::suckCp(Blow& blow, Value effect)
{
    // Goes by maxCP, where drainCp goes by what is left, and the attacker gains nothing.
    takeCp(blow, effect, shareOf(blow.target->maxCP(), effect["amount"].toInt()));
}

void OnHitEffects::frightenAwayCp(Blow& blow, Value effect)
{
    afflict(blow, effect);
    // The CP is taken whether or not the debuff was resisted.
    takeCp(blow, effect, shareOf(blow.target->maxCP(), 75));
}

void OnHitEffects::burnCp(Blow& blow, Value effect)
{
    // Only notes the loss on the entry and replaces one noted before; the CP itself is not touched
    // here, unlike in takeCp.
    blow.entry.set(Key::defenderDamageCp, shareOf(blow.target->maxCP(), effect["amount"].toInt()));
}

// ---- Two effects in one.

void OnHitEffects::injureAndFrighten(Blow& blow, Value /*effect*/)
{
    // Duration and strength are fixed, whatever the effect's record says.
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_FEAR_WEAKEN, 5, 50));
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_INTERNAL_INJURY, 5, 0));
}

void OnHitEffects::injureAndDarken(Blow& blow, Value effect)
{
    const int duration = effect["duration"].toInt();
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_DARKNESS, duration, effect["amount"]));
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_INTERNAL_INJURY, duration, 0));
}

void OnHitEffects::injureAndBleed(Blow& blow, Value effect)
{
    const int duration = effect["duration"].toInt();
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_BLEEDING, duration, effect["amount"]));
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_INTERNAL_INJURY, duration, 100));
}

void OnHitEffects::healInDarkness(Blow& blow, Value effect)
{
    blow.target->setBattleBuff(effect);
    // The price of the healing: darkness of strength 5 that lasts as long as the buff.
    blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_DARKNESS, effect["duration"].toInt(), 5));
}

// ---- Jutsu that make those of one element wait, and do more for who has prepared.

void OnHitEffects::hinderWind(Blow& blow, Value effect)
{
    afflict(blow, effect);
    blow.target->addSkillCooldown(4, SkillData::TYPE_WIND);
    // The bonus needs the attacker's buff from another skill: 8 percent of maxHP, so 80 of 1000,
    // noted in the effect as damageHp.
    if (attacker->isBattleBuffActive(BattleData::SKILL_234)) {
        const int taken = shareOf(blow.target->maxHP(), 8);
        blow.target->updateHP(-taken);
        effect.set("damageHp", taken);
    }
}

void OnHitEffects::hinderLightning(Blow& blow, Value effect)
{
    const Value debuff =
        effectEntry(BattleData::EFFECT_DECREASE_CRITICAL_CHANCE, effect["duration"].toInt(), effect["amount"]);
    // The debuff that is set is a different one from the action's effect, so only the answer about
    // resistance is carried over and the effect itself stays.
    effect.set("resisted", the<EffectRules>().setDebuff(blow.target, debuff)["resisted"]);
    blow.target->addSkillCooldown(3, SkillData::TYPE_LIGHTNING);
    // Here the reward is a heavier blow, not a loss of HP.
    if (attacker->isBattleBuffActive(BattleData::SKILL_285))
        blow.scale(120);
}

void OnHitEffects::hinderFire(Blow& blow, Value effect)
{
    afflict(blow, effect);
    blow.target->addSkillCooldown(4, SkillData::TYPE_FIRE);
    if (attacker->isBattleBuffActive(BattleData::SKILL_268)) {
        // On the target this debuff weakens the blows that it deals itself later, through
        // byAttackersDebuff.
        blow.target->setBattleDebuff(effectEntry(BattleData::EFFECT_DAMAGE_REDUCTION, 5, 50));
        effect.set("extraEffect", true);
    }
}

void OnHitEffects::hinderEarth(Blow& blow, Value effect)
{
    afflict(blow, effect);
    blow.target->addSkillCooldown(4, SkillData::TYPE_EARTH);
}

// ---- Other effects end.

void OnHitEffects::clearDebuffs(Blow& blow, Value effect)
{
    // While this buff lasts, the table of the target's buffs scales the damage it takes to 0.
    blow.target->setBattleBuff(effect);
    blow.target->clearAllDebuff();
}

void OnHitEffects::clearAndStun(Blow& blow, Value effect)
{
    // Needs no stun flag on the action, unlike stun(). The target still has its buffs when the
    // stun is tried; they go only afterwards.
    afflict(blow, effectEntry(BattleData::EFFECT_STUN, effect["duration"].toInt()));
    blow.target->clearBuff();
}

void OnHitEffects::clearBuffs(Blow& blow, Value /*effect*/)
{
    blow.target->clearBuff();
    afflict(blow, effectEntry(BattleData::EFFECT_CLEARBUFF, 0)); // a mere mark
}

void OnHitEffects::clearOneAnother(Blow& blow, Value /*effect*/)
{
    blow.target->clearBuff();
    // Each side loses something else: the target its buffs, the attacker its debuffs.
    attacker->clearAllDebuff();
}

// Between 1 and 25 percent less than it says.
void OnHitEffects::clearAllAndBurnCp(Blow& blow, Value effect)
{
    blow.target->clearBuff();
    blow.target->clearAllDebuff();
    const int less = int(std::ceil(NumberUtil::getRandom() * 25));
    // Goes by the current CP: with an amount of 50 and 10 less, a target with 500 CP loses 200.
    blow.entry.set(Key::defenderDamageCp, shareOf(blow.target->cp(), effect["amount"].toInt() - less));
}

// Between 15 and 35 percent. What goes was picked before.
void OnHitEffects::clearPickedAndBurnCp(Blow& blow, Value /*effect*/)
{
    // The random part is cut to 0 to 20, hence 21 as the factor.
    const int percent = 15 + int(NumberUtil::getRandom() * 21);
    // Multiplied in 64 bits, since at 35 percent a CP above some 61 million would overflow an int.
    blow.entry.set(Key::defenderDamageCp, int(qint64(blow.target->cp()) * percent / 100));
    // The list covers the whole action, so entries for other targets are passed over.
    for (const Value& picked : blow.action[Key::removedEffectList])
        if (picked["targetId"].toInt() == blow.target->getCharacterId()) {
            // The picked type is taken out of both buffs and debuffs, so it need not be known
            // which of them it was.
            blow.target->removeBuff(picked["type"].toString());
            blow.target->removeDebuff(picked["type"].toString());
        }
}

// ---- And the rest.

void OnHitEffects::refresh(Blow& blow, Value effect)
{
    blow.target->reduceSkillCooldown(effect["amount"].toInt(), BattleData::REDUCETYPE_SKILL);
}

// From 100 up to as many hundreds as it says.
void OnHitEffects::strikeFinally(Blow& blow, Value effect)
{
    attacker->clearAllDebuff();
    // One hundred is certain and the rest is left to chance. With an amount of 5 this is 4, and a
    // random number of 0.5 gives a damage of -300.
    const int more = wrapToInt32(effect["amount"].toNumber() - 1);
    // Replaces the damage, so whatever modifiers made of it before is lost.
    blow.become(-100 * (1 + NumberUtil::getRandom() * more));
    // The action shows the damage as a positive number, so it has to be set again after the
    // change.
    blow.action.set(Key::dmg, -blow.damage);
}

// Until the buff ends, it holds back a share of all that its holder could lose.
void OnHitEffects::delayDamage(Blow& blow, Value effect)
{
    // The count starts at zero, and the limit is fixed now: 30 percent of 1234 maxHP is 370,
    // rounded down. Later changes of maxHP don't move it.
    effect.set("intmem1", 0);
    effect.set("intmem2", std::floor(blow.target->maxHP() * effect["amount"].toNumber() / 100));
    blow.target->setBattleBuff(effect);
    // Lasts exactly as long as the delay.
    blow.target->setBattleBuff(effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, effect["duration"].toInt(), 100));
}

} // namespace legacy
