// One hit on one defender, with the reactions of both sides in their order.
#include "Combat/rules/Tables.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// Both are rolled even for a hit that is blocked.
void rollLightAndDarkMatter(Fighter& attacker, Fighter& defender)
{
    constexpr auto debuff = EffectsManager::Type::Debuff;
    EffectsManager& effects = defender.effects_manager;
    // The call stands before the test for a block so that it is made either way. The other way
    // round, && would skip it for a blocked hit.
    if (handleLightMatter(attacker) && !defender.IS_BLOCK_DAMAGE)
        effects.addEffect(debuff, "internal_injury", "Internal Injury", 0, "", 2);
    if (handleDarkMatter(attacker) && !defender.IS_BLOCK_DAMAGE)
        effects.addEffect(debuff, "disable_weapon_effect", "Disable Weapon Effect", 0, "", 2);
}

// Whatever becomes of the damage: a shield may swallow it, and the attacker may have to take it back.
void noteHit(Fighter& defender, int damage)
{
    // customAfterHit reads this figure to work out its extras, so it has to be called before
    // another hit overwrites it. A hit of 0 is noted, but doesn't count the defender among the
    // struck.
    defender.fight.hit_damage = damage;
    if (damage > 0)
        defender.fight.struck.push_back(&defender);
}

// Some damage goes past the pipeline, and past all that lessens a plain hit.
void dealDirectDamage(Fighter& attacker, Fighter& defender, int damage, const char* label)
{
    // calculateDamage, the absorption by gear, serene mind and confinement have no say here, so
    // the defender loses exactly the damage passed in. The transform's cost and the rebound that
    // follows a loss of life still apply.
    defender.health_manager.reduceHealth(damage, label);
    defender.playAnimation("hit");
    defender.effects_manager.wakePlayer();
    defender.health_manager.addSPOfHit(damage);
    handlingTransform(defender, damage);
    noteHit(defender, damage);
    checkReboundAfterHPDeduct(defender, attacker, damage);
}

// Whether the skill takes a share of the fighter's life as damage. It does so to one fighter in an attack: the first
// that the attack hits and that doesn't resist.
bool takesHpAsDamage(const Fighter& defender)
{
    return defender.fight.vars.REDUCED_HP_AS_DAMAGE && !defender.debuff_resist && !defender.hadEffect(u"debuff_resist");
}

// The share of its current life that the skill takes on top of its damage.
double handleReduceHpAsDamage(const Fighter& defender)
{
    Fight& fight = defender.fight;
    // Clearing the flag is what limits this to one fighter. One that resists never gets here, so
    // the flag stays up for the next that is hit.
    fight.vars.REDUCED_HP_AS_DAMAGE = false;
    double bonus = 0;
    // Each matching effect is measured against the same current life, because nothing is deducted
    // until the sum is returned. At 500 life, effects of 10 and 20 percent add 50 and 100.
    for (const Effect& effect :
         effectsIn(fight.tables.SkillBuffs.getSkillBuff(fight.vars.SKILL_USED_ID)["skill_effect"]))
        if (effect.is(u"reduce_hp_as_damage"))
            bonus += roundOf(defender.health_manager.current_hp * effect.amount() / 100);
    return bonus;
}

// Wind gets both checks, lightning only the weakening and water only the freezing.
void rollElementalTalents(Fighter& attacker, Fighter& defender)
{
    const int type = attacker.fight.vars.SKILL_USED_TYPE;
    if (type == Wind || type == Lightning)
        checkWeakenEnemy(defender, attacker);
    if (type == Wind || type == Water)
        checkFreezeEnemy(defender, attacker);
}

// The attacker loses the life, yet the defender plays the animation and is noted as hit, so
// customAfterHit still works with this damage.
void reboundDamage(Fighter& attacker, Fighter& defender, int damage, const char* label)
{
    attacker.health_manager.reduceHealth(damage, label);
    defender.playAnimation("hit");
    noteHit(defender, damage);
}

// True if the attacker has taken the hit instead, which it may do twice.
bool checkForReboundDamage(Fighter& attacker, Fighter& defender, int damage)
{
    // Both causes are checked before returning, so neither hides the other: with both, a hit of 80
    // costs the attacker 160.
    const bool isSerene = checkSereneMind(defender);
    if (isSerene)
        reboundDamage(attacker, defender, damage, "Serene Mind -");
    const bool isConfined = attacker.hadEffect(u"confinement");
    if (isConfined)
        reboundDamage(attacker, defender, damage, "Confinement -");
    return isSerene || isConfined;
}

void dealPlainHit(Fighter& attacker, Fighter& defender, int damage)
{
    Fight& fight = defender.fight;
    // Read before calculateDamage, so the reactions below go by the value that stood when the hit
    // came in.
    const bool isCritical = fight.vars.IS_CRITICAL;
    if (fight.vars.ATTACKER_TYPE != BattleVars::AttackerType::Pet && !fight.vars.IS_SELF_SKILL)
        checkRandomLock(defender, attacker);

    damage = calculateDamage(attacker, damage, defender);
    calculateChanceFromTalent_Wolfram(defender, damage);
    reactBeforeDamage(defender, attacker);
    checkDamageToCP(defender, damage);
    if (isCritical && damage > 0)
        reactToCriticalHit(defender, attacker);
    // From here on the damage is what the gear has left: the SP, the rebound, the life lost and
    // the theft of later steps all follow this point, and only the reactions above saw the full
    // figure.
    damage = checkAbsorbDamage(defender, damage);
    rollElementalTalents(attacker, defender);
    defender.health_manager.addSPOfHit(damage);
    // Leaving here spares the defender the loss of life and the transform's cost, but also denies
    // it the theft, the conversion and the reactions of its gear. reboundDamage has already noted
    // the hit.
    if (checkForReboundDamage(attacker, defender, damage))
        return;

    defender.playAnimation("hit");
    defender.health_manager.reduceHealth(damage);
    handlingTransform(defender, damage);
    checkTheft(defender, attacker);
    if (defender.checkConvertDamage())
        defender.health_manager.addHealth(damage, "Damage Converted HP +");
    checkReboundAfterHPDeduct(defender, attacker, damage);
    checkPassiveEffectsAfterBeingHit(defender, attacker);
    noteHit(defender, damage);
}

// ---- After the hit.

// A skill's passive effects each wait for one buff of the attacker.
void applyPassiveOfAttack(const Effect& effect, const Fighter& attacker, Fighter& defender, int damage)
{
    // An effect takes at most one branch. The first takes a percent of the defender's maximum life
    // and works even if the hit did no damage; the last takes a percent of the damage, so 25
    // percent of 200 costs 50 more.
    HealthManager& health = defender.health_manager;
    const int turns = turnsIn(effect, "duration", 4);
    if (effect.is(u"reduce_hp_on_attention") && attacker.hadEffect(u"attention"))
        health.reduceHealth(percentOf(health.getMaxHP(), effect.amount()), "Reduce HP -");
    else if (effect.is(u"internal_injury_on_plus_protection") && attacker.hadEffect(u"plus_protection"))
        defender.effects_manager.addDebuff(rolledDebuff("internal_injury", "Internal Injury", "", 0, turns));
    else if (effect.is(u"weaken_on_plus_extra_hp") && attacker.hadEffect(u"plus_extra_hp"))
        defender.effects_manager.addDebuff(rolledDebuff("weaken", "Weaken", "percent", effect.whole("amount"), turns));
    else if (effect.is(u"bleeding_on_reduce_wind_cd") && attacker.hadEffect(u"reduce_wind_cd") && damage > 0)
        health.reduceHealth(percentOf(damage, effect.amount()), "Extra Damage -");
}

void addArmanentDamage(const Fighter& attacker, Fighter& defender, int damage)
{
    if (const Effect armanent = attacker.getEffect(u"armanent"); armanent && attacker.fight.vars.isWeaponAttack())
        defender.health_manager.reduceHealth(percentOf(damage, armanent.amount()), "Armanent -");
}

void addHanamiDamage(const Fighter& attacker, Fighter& defender)
{
    const BattleVars& vars = attacker.fight.vars;
    if (!vars.isWeaponAttack() && (vars.SKILL_USED_TYPE < Wind || vars.SKILL_USED_TYPE > Taijutsu))
        return;
    // Without the buff there is no range, and the size check returns before any number is drawn.
    const Value range = attacker.getEffect(u"hanami_mode")["extraData"]["damage"];
    if (range.size() < 2)
        return;
    if (const int extra = attacker.fight.dice.randomInt(range[0].toInt(), range[1].toInt()); extra > 0)
        defender.health_manager.reduceHealth(extra, "Hanami -");
}

} // namespace

void handlingDamage(Fighter& defender, int damage)
{
    Fight& fight = defender.fight;
    if (!fight.attacker_model || defender.isDead() || damage <= 0)
        return;
    Fighter& attacker = *fight.attacker_model;

    if (checkForShedding(defender))
        return defender.createDisplay("Shedding");
    checkForPowerofToad(attacker, defender);
    rollLightAndDarkMatter(attacker, defender);
    // Stands before the test for a block, so a block doesn't stop this skill's damage. The matter
    // rolls above have been made by then for each kind of hit.
    if (fight.vars.SKILL_USED_ID == SURPRISE_ATTACK_CLASS)
        return dealDirectDamage(attacker, defender, damage, "HP -");
    if (defender.IS_BLOCK_DAMAGE)
        return fight.showEffectInfo(defender.place.master(), "Damage Blocked", false);
    defender.effects_manager.wakePlayer();

    // The direct way adds the share of life to the damage and skips the whole pipeline, so this
    // one fighter's hit isn't raised by the attacker's bonuses either.
    if (takesHpAsDamage(defender))
        dealDirectDamage(attacker, defender, cut(damage + handleReduceHpAsDamage(defender)), "HP-");
    else
        dealPlainHit(attacker, defender, damage);
}

// Has to follow handlingDamage for the same defender, whose noted damage it uses. The gear's part
// at the end runs even when that damage is 0.
void customAfterHit(const EffectList& effects, Fighter& defender)
{
    Fight& fight = defender.fight;
    if (!fight.attacker_model || defender.IS_BLOCK_DAMAGE || defender.isDead())
        return;
    Fighter& attacker = *fight.attacker_model;
    // Taken once, so the extras are all shares of the same hit and don't build on one another.
    const int damage = fight.hit_damage;

    for (const Effect& effect : effects)
        if (effect.flag("passive"))
            applyPassiveOfAttack(effect, attacker, defender, damage);
    if (damage > 0) {
        addArmanentDamage(attacker, defender, damage);
        addHanamiDamage(attacker, defender);
    }
    gearAfterAttack(attacker, defender, fight.vars.isWeaponAttack());
}

} // namespace combat
