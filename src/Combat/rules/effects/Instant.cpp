// The effects that act once, at the moment at which they are added, and are never held.
#include "Combat/rules/effects/Drains.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/Maxima.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace instant {
namespace {

// For this target alone: the record goes on to the next, and whoever gave the effect uses it again.
Effect changedOnce(const Effect& effect, const char* field, Value value)
{
    // set() would reach all holders of a shared record, so it is called on a new record with the
    // same fields. Only the top level is new: a record inside a field is still shared.
    return effect.shallowCopy().set(field, std::move(value));
}

// ---- Recoveries.

void recoverAsBuffed(Fighter& target)
{
    // hastenSkills() and hastenGenjutsu() add no buff to the list, so they ask for these
    // recoveries themselves once they have done their work.
    checkAddHealthAfterGotBuff(target);
    checkAddCPAfterGotBuff(target);
}

// Each point of water heals one percent more.
int withWaterBonus(Fighter& target, double amount)
{
    const CharacterModel* character = target.asCharacter();
    const int water = character ? character->character_manager.getWaterAttributes() : 0;
    // An amount of 200 with 15 points of water gives 200 + 30 = 230. A target that isn't a
    // character has no water and gets the plain amount.
    return cut(amount + (water > 0 ? roundOf(amount * water / 100) : 0));
}

void heal(Fighter& target, const Effect& effect)
{
    double amount = effect.amountOf(target.health_manager.getMaxHP());
    // The extra is a percentage of this healing, not of the maximum, and water then counts on top
    // of both. Ten percent of 1000 is 100, an extra of 20 makes it 120, and 10 points of water
    // make it 132. Without plus_extra_hp the amount read is 0.
    amount += percentOf(amount, target.getEffect(u"plus_extra_hp").amount());
    target.health_manager.addHealth(withWaterBonus(target, amount), "HealMC ");
}

void recoverHPAndCP(Fighter& target, const Effect& given)
{
    const bool isSage = given.has("checkSageMode") && target.hadEffect(u"sage_mode");
    // In sage mode 15 is added to the amount itself: 10 percent becomes 25 percent, and a fixed 10
    // becomes 25.
    const Effect effect = isSage ? changedOnce(given, "amount", given.amount() + 15) : given;
    HealthManager& health = target.health_manager;
    const int hp = withWaterBonus(target, effect.amountOf(health.getMaxHP()));
    // Water raises the HP alone; CP is the plain share of its own maximum.
    const int cp = effect.amountOf(health.max_cp);
    health.addHealth(hp, "Recover HP +");
    health.addCP(cp, "Recover CP +");
}

// The field only has to be present, whatever its value. The master may be null, so callers test
// the result.
Fighter* recipientOf(Fighter& target, const Effect& recovery)
{
    return recovery.has("is_master_buff") ? target.fight.master_model : &target;
}

// Of these two, servers tell the kind by the record's name. It is a key like any other: no player reads it.
void recoverHP(Fighter& target, const Effect& effect)
{
    if (Fighter* recipient = recipientOf(target, effect)) {
        HealthManager& health = recipient->health_manager;
        // A percentage is taken of the recipient's maximum, so a master is healed by the size of
        // its own pool and not of its pet's.
        health.addHealth(withWaterBonus(target, effect.amountOf(health.getMaxHP())),
                         effect.name() == u"Attack Recover HP" ? "HP +" : "Insta Recover HP +");
    }
}

void recoverCP(Fighter& target, const Effect& effect)
{
    Fighter* recipient = recipientOf(target, effect);
    if (!recipient)
        return;
    HealthManager& health = recipient->health_manager;
    // The name chooses the base of a percentage. Here it is 0, so only a fixed amount restores
    // anything; for the stubborn kind it is the hit's damage, so 10 percent of a hit of 300 gives
    // 30; otherwise it is the recipient's maximum CP.
    if (effect.name() == u"Attack Recover CP")
        health.addCP(effect.amountOf(0), "CP +");
    else if (effect.name() == u"Stubborn Recover CP")
        health.addCP(effect.amountOf(target.fight.hit_damage), "Stubborn Recover CP +");
    else
        health.addCP(effect.amountOf(health.max_cp), "Insta Recover CP +");
}

// The amount is read as a percentage whatever the calc_type: 25 with a hit of 400 heals 100. A
// defender that dodged stops it, but a missing defender doesn't.
void convertDamageToHP(Fighter& target, const Effect& effect)
{
    const Fight& fight = target.fight;
    if (!fight.defender_model || !fight.defender_model->IS_DODGED)
        target.health_manager.addHealth(percentOf(fight.hit_damage, effect.amount()), "Convert +");
}

// It replaces what is left of the last one.
void raiseShield(Fighter& target, const Effect& effect)
{
    const int amount = effect.whole("amount");
    target.createDisplay((effect.is(u"senju_mark") ? "Shield of Senju: " : "Shield: ") + QString::number(amount));
    // The shield is kept as this number and not as a record among the buffs, so the effect's
    // duration plays no part here.
    target.health_manager.amount_shield = amount;
}

void bringBack(Fighter& fallen, int percent)
{
    HealthManager& health = fallen.health_manager;
    // Only the player's team is purified, and before the recovery, so that HP and CP go to a
    // fighter already rid of its debuffs. The empty label takes the place of "Purify".
    if (fallen.place.team == Team::Player)
        fallen.effects_manager.purifyPlayer("");
    health.addHealth(percentOf(health.getMaxHP(), percent), Cause::revival());
    health.addCP(percentOf(health.max_cp, percent), "Revived CP +");
    health.play_dead_animation = health.played_dead_animation = false;
    fallen.playAnimation("standby");
}

// The caster pays once, even if no teammate is dead, and living teammates are left alone. A pet
// can't cast it.
void reviveTeammates(Fighter& caster, const Effect& effect)
{
    if (caster.place.isPet)
        return;
    HealthManager& health = caster.health_manager;
    for (Fighter* member : caster.fight.team(caster.place.team)) {
        if (member == &caster) {
            caster.fight.vars.teamRevived(caster.place) = true;
            // The price is a share of the HP the caster has now, not of its maximum: at 500 HP a
            // sacrifice of 40 percent costs 200. The revived get a share of their own maximum
            // instead.
            health.reduceHealth(percentOf(health.current_hp, effect.whole("revive_sacrifice_prc")), "Revive HP -");
        } else if (member->isDead()) {
            bringBack(*member, effect.whole("revive_prc"));
        }
    }
}

// ---- Losses.

void loseHP(Fighter& target, const Effect& effect)
{
    target.health_manager.reduceHpFromDebuff(effect, "Reduce HP -");
}

void loseCP(Fighter& target, const Effect& effect)
{
    // The talent belongs to whoever burns the CP, so it is given the attacker and not the target.
    // Of the losses here only this and loseHPAndCP() call it; plague() and toadFire() take CP
    // without it.
    recoverByDrainTalent(target.fight.attacker_model);
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void loseHPAndCP(Fighter& target, const Effect& effect)
{
    recoverByDrainTalent(target.fight.attacker_model);
    loseHP(target, effect);
    // loseCP() isn't used here because it would call the talent a second time for one effect.
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void loseAllCP(Fighter& target, const Effect&)
{
    // The record isn't read, so an amount in it has no say: the loss is the full maximum, however
    // much CP is left.
    target.health_manager.reduceCP(target.health_manager.max_cp);
}

void plague(Fighter& target, const Effect& effect)
{
    target.health_manager.reduceHpFromDebuff(effect, "Plague HP -");
    target.health_manager.reduceCPFromDebuff(effect, "Plague CP -");
}

// It burns hotter on one that is slowed by oil, and uses the oil up.
void toadFire(Fighter& target, const Effect& given)
{
    // This is a second handle on the same record, not a copy. If the oil counts, the handle is
    // moved to a changed copy and `given` stays as it was for the next target.
    Effect effect = given;
    // Both sides must have the mark: the slow must come from oil, and the fire must carry the
    // amount to use on it.
    if (target.getEffect(u"slow").flag("oil_increase") && effect.has("oil_increase")) {
        // The other amount replaces the usual one and isn't added to it: with an amount of 10 and
        // an oil_increase of 15 the fire counts as 15.
        effect = changedOnce(given, "amount", given["oil_increase"]);
        target.effects_manager.removeEffect(u"slow");
    }
    loseHP(target, effect);
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void eatFlames(Fighter& target, const Effect& effect)
{
    // Without an active burn the record is used as it is and nothing is shown; with one, the burn
    // is spent for a loss worked out from a marked copy.
    if (!target.effects_manager.hadAny({u"burn", u"pet_burn"}))
        return target.health_manager.reduceHpFromDebuff(effect, "HP -");
    // Only one of the two may be held; setting the duration of the other, an empty effect, does
    // nothing.
    target.getEffect(u"burn").set("duration", 0);
    target.getEffect(u"pet_burn").set("duration", 0);
    target.health_manager.reduceHpFromDebuff(changedOnce(effect, "new_amount_percent", true), "HP -");
    target.fight.showEffectInfo(target.place, "Flame Eater", false);
}

void killOutright(Fighter& target, const Effect&)
{
    target.health_manager.reduceHealth(target.health_manager.current_hp, Cause::instantKill());
    target.createDisplay("EZ");
}

void killIfWeak(Fighter& target, const Effect& effect)
{
    HealthManager& health = target.health_manager;
    // The limit itself is spared: with a maximum of 1000 and an amount of 20 a target at 199 HP
    // dies and one at 200 lives.
    if (health.current_hp < percentOf(health.getMaxHP(), effect.amount()))
        health.reduceHealth(health.current_hp, Cause::instantKill());
}

void sacrificeAllButOneHP(Fighter& target, const Effect&)
{
    // Without this test a target at 0 HP would be given a loss of -1. At 1 HP the loss is 0.
    if (!target.isDead())
        target.health_manager.reduceHealth(target.health_manager.current_hp - 1, "Sacrifice -");
}

// ---- Cooldowns.

template <SkillType element>
void delayElement(Fighter& target, const Effect& effect)
{
    // The element is a template argument because a row holds a plain function pointer, which can't
    // carry a value along. Targets that aren't characters are left alone.
    if (CharacterModel* character = target.asCharacter())
        character->actions_manager.increaseSkillTypeCds(effect.whole("amount"), element);
}

void delaySkills(Fighter& target, const Effect& effect)
{
    // The delay is one more than the amount in the record: 2 gives 3.
    target.viceRapidCooldown(cut(effect.amount() + 1), "Cooldown + ");
}

void delaySkillsOfCharacter(Fighter& target, const Effect& effect)
{
    if (target.isCharacter())
        delaySkills(target, effect);
}

void delayRandomSkill(Fighter& target, const Effect& effect)
{
    // The keys that share this function differ only in the label: "oblivion" has its own, and the
    // others show "Add Cooldown".
    target.randomOblivion(effect.whole("amount"), effect.is(u"oblivion") ? "Oblivion" : "Add Cooldown");
}

void delayEveryAction(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter())
        character->actions_manager.setCooldownFromEffect(effect.whole("amount"), "Add Cooldown");
}

void delayRandomAction(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter())
        character->actions_manager.setSingleCooldownFromEffect(effect.whole("amount"), "Add Cooldown");
}

void hastenSkills(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter()) {
        character->actions_manager.rewindCooldown(effect.whole("amount"));
        recoverAsBuffed(target);
    }
}

void hastenGenjutsu(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter()) {
        character->actions_manager.rapidGenjutusuCooldown(effect.whole("amount"));
        recoverAsBuffed(target);
    }
}

void hastenRandomSkill(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter()) {
        character->actions_manager.reduceRandomSkillCoolDown(effect.whole("amount"));
        target.fight.showEffectInfo(target.place, "Reduce Cooldown", false);
    }
}

void resetCooldowns(Fighter& target, const Effect&)
{
    target.resetCooldowns();
    target.fight.showEffectInfo(target.place, "Reset Cooldown");
}

// ---- What is held.

void absorbBuffs(Fighter& target, const Effect& effect)
{
    const Fight& fight = target.fight;
    // Here the target gains and the defenders lose. A missing amount reads as 0 and is raised to
    // 1, so at least one buff is asked of each source. A null defender may go into the list, since
    // absorbBuffs() skips it.
    target.effects_manager.absorbBuffs(effect.flag("from_all") ? fight.defender_models : Fighters{fight.defender_model},
                                       std::max(1, effect.whole("amount")));
}

void stealBuffs(Fighter& target, const Effect&)
{
    // The roles are the reverse of absorbBuffs(): the target loses and the attacker gains. Without
    // an attacker the function leaves before the list is touched, so the target keeps its buffs.
    Fighter* thief = target.fight.attacker_model;
    if (!thief)
        return;
    // All buffs go, with those that can't be dispersed. The list is emptied before the loop, so an
    // attacker that is its own target gets its buffs back, instead of adding to a list while it is
    // being read.
    for (const Effect& buff : std::exchange(target.effects_manager.dataBuff, {}))
        thief->effects_manager.dataBuff.push_back(buff);
    target.fight.showEffectInfo(target.place, "Steal Buff");
}

void disperseOwnEffects(Fighter& target, const Effect&)
{
    // Buffs go as well as debuffs, whether or not they can be purified or dispersed. This comes
    // first so that the steps below find a fighter that holds nothing, and the bar is updated
    // after the maxima so that it shows the restored ones.
    target.effects_manager.clearAllEffect();
    target.createDisplay("Purify");
    restoreMaxima(target);
    target.health_manager.updateHealthBar();
    checkBackgroundChangeFinish(target);
}

// The records are shared, so the new duration reaches the fighter even when the list passed in is
// a copy, as those of getActiveBuff() and getActiveDebuff() are.
void lengthen(const EffectList& held, double turns)
{
    for (const Effect& effect : held)
        effect.set("duration", effect.number("duration") + turns);
}

void handleAddDebuffDuration(Fighter& target, const Effect& effect)
{
    if (target.fight.dice.chance(effect.number("chance")))
        lengthen(target.effects_manager.getActiveDebuff(), effect.amount());
}

void handleAddBuffDuration(Fighter& target, const Effect& effect)
{
    if (target.fight.dice.chance(effect.number("chance")))
        lengthen(target.effects_manager.getActiveBuff(), effect.amount());
}

void lengthenEveryBuff(Fighter& target, const Effect& effect)
{
    // This takes the whole list, while handleAddBuffDuration() leaves out records whose key the
    // catalogue doesn't type as a buff.
    lengthen(target.effects_manager.dataBuff, effect.amount());
    target.fight.field.showEffectName(target.place, effect.name().isEmpty() ? effect.key() : effect.name(), true);
}

// ---- Those that become another effect.

void becomeOceanAtmosphere(Fighter& target, const Effect& effect)
{
    // Only the key differs in the copy; the duration, the amount and the rest carry over. From
    // then on lookups find it as "ocean_atmosphere" and not by the pet's key.
    target.effects_manager.addBuff(changedOnce(effect, "effect", "ocean_atmosphere"));
    recoverAsBuffed(target);
}

void becomeCPCost(Fighter& target, const Effect& effect)
{
    target.effects_manager.addDebuff(changedOnce(effect, "effect", "cp_cost"));
}

// Only one that has lost more than half its life is locked; any other is weakened.
void becomeLockOrWeaken(Fighter& target, const Effect& effect)
{
    // Exactly half still counts as healthy: of 1000, 500 is weakened and 499 locked. Dividing by
    // 2.0 keeps the half of an odd maximum, so of 1001 the limit is 500.5, raised to 501.
    const bool isHealthy = target.health_manager.current_hp >= ceilOf(target.health_manager.getMaxHP() / 2.0);
    // The second set() needs no copy of its own, since changedOnce() has already made a record
    // that nobody else holds. The weakening is made a percentage whatever the record said.
    target.effects_manager.addDebuff(isHealthy ? changedOnce(effect, "effect", "weaken").set("calc_type", "percent")
                                               : changedOnce(effect, "effect", "locked").set("add_in_array", true));
}

// It does nothing, but its rows need it: with a null act isInstant() would answer no for them, and
// they would no longer count as effects that act once.
void doneElsewhere(Fighter&, const Effect&) {}

using namespace Effects;
using enum Deduct;
using enum Trait;
using enum ai::Kind;

// clang-format off
// key, what it does, traits, what an enemy that plans makes of it
constexpr Row rows[] = {
    {u"heal", heal, Weapon, Heal},
    {u"pet_heal", heal, _, Heal},
    {u"kira_kuin", heal, Weapon, Buff},
    {u"recover_hp_cp", recoverHPAndCP, _, Heal},
    {u"hpcp_up", recoverHPAndCP, _, _},
    {u"instant_hp_recover", recoverHP, Weapon, Heal},
    {u"instant_cp_recover", recoverCP, Weapon, Buff},
    {u"damage_to_hp", convertDamageToHP, _, _},
    Row(u"shield", raiseShield, _, _).as(Type::Buff, u"Shield", Immediately),
    Row(u"senju_mark", raiseShield, _, _).as(Type::Buff, u"Senju Mark", Immediately),
    {u"revive_teammates", reviveTeammates, _, _},

    {u"instant_reduce_hp", loseHP, Weapon, Drain},
    Row(u"insta_reduce_max_hp", loseHP, _, Drain).appliedByWeaponAs(u"instant_reduce_hp"),
    {u"instant_reduce_cp", loseCP, Weapon, Drain | Resource},
    Row(u"insta_reduce_max_cp", loseCP, _, Drain | Resource).appliedByWeaponAs(u"instant_reduce_cp"),
    {u"drain_cp_injury", loseCP, _, Drain},
    {u"insta_reduce_max_hpcp", loseHPAndCP, _, Drain | Resource},
    {u"insta_consume_all_cp", loseAllCP, _, _},
    {u"plague", plague, Weapon, Debuff},
    {u"toad_fire", toadFire, _, _},
    {u"pet_flame_eater", eatFlames, _, Debuff},
    {u"instant_kill", killOutright, Weapon, _},
    {u"kill_instant_under", killIfWeak, Weapon, _},
    {u"sacrifice_self_health", sacrificeAllButOneHP, _, _},

    {u"hp_drain", drainHP, _, Drain},
    {u"insta_drain_hp", drainHP, _, Drain},
    {u"drain_hp_with_attack", drainHP, Weapon, Drain},
    {u"current_hp_drain", drainHP, _, Drain},
    {u"pet_hp_drain", drainHP, _, Drain},
    {u"cp_drain", drainCP, _, Drain | Resource},
    {u"drain_cp_with_attack", drainCP, Weapon, Drain},
    {u"current_cp_drain", drainCP, _, Drain | Resource},
    {u"drain_cp_stun", drainCP, _, Drain},
    {u"pet_cp_drain", drainCP, _, Drain},
    {u"drain_HpCp", drainHPAndCP, _, Drain},
    {u"pet_drain_HpCp", drainHPAndCP, _, Drain},
    {u"instant_drain_sp", drainSP, _, _},
    {u"pet_sp_drain", drainSPForMaster, OnlyAsDebuff, _},
    {u"absorb_hp_to_sp", absorbHpToSP, _, _},

    {u"increase_wind_cd", delayElement<Wind>, _, _},
    {u"increase_fire_cd", delayElement<Fire>, _, _},
    {u"increase_lightning_cd", delayElement<Lightning>, _, _},
    {u"increase_earth_cd", delayElement<Earth>, _, _},
    {u"increase_water_cd", delayElement<Water>, _, _},
    Row(u"add_cooldown", delaySkills, _, Debuff | Tempo).as(Type::Debuff, u"add_cooldown", AfterAttack),
    {u"add_cooldown_player", delaySkillsOfCharacter, _, Debuff | Tempo},
    Row(u"oblivion", delayRandomSkill, _, Debuff | Tempo).as(Type::Debuff, u"Oblivion", AfterAttack),
    {u"random_add_cooldown", delayRandomSkill, _, Debuff | Tempo},
    {u"pet_random_add_cooldown", delayRandomSkill, _, Debuff | Tempo},
    {u"set_all_cooldown", delayEveryAction, _, _},
    {u"set_single_cooldown", delayRandomAction, _, _},
    Row(u"reduce_cd", hastenSkills, Weapon, _).as(Type::Buff, u"Reduce Cooldown", Immediately),
    Row(u"rapid_cooldown", hastenSkills, _, _).as(Type::Buff, u"Rapid Cooldown", Immediately),
    {u"attack_reduce_gen_cooldown", hastenGenjutsu, _, _},
    {u"pet_reduce_cd_random", hastenRandomSkill, _, Buff},
    {u"pet_oil_bottle", resetCooldowns, _, Buff},

    {u"absorb_buff", absorbBuffs, _, _},
    {u"steal_buff", stealBuffs, _, _},
    {u"self_disperse_all", disperseOwnEffects, _, Disperse},
    {u"add_debuff_duration", handleAddDebuffDuration, Weapon, _},
    {u"add_buff_duration", handleAddBuffDuration, Weapon, _},
    {u"increase_buff_duration", lengthenEveryBuff, _, _},

    Row(u"pet_ocean_atmosphere", becomeOceanAtmosphere, CpCost, _).as(Type::Buff, u"Ocean Atmosphere", AfterAttack),
    {u"double_cp_consumption", becomeCPCost, Weapon, Debuff | Tempo},
    {u"lock", becomeLockOrWeaken, _, Stun},

    // Their skill or a hook does it: flow/Attack.cpp, flow/SkillHits.cpp, hooks/Sage.cpp.
    {u"sensation", doneElsewhere, _, Purify},
    {u"sacrifice_self_health_chance", doneElsewhere, _, _},
    Row(u"debuff_clear", doneElsewhere, _, Purify).as(Type::Buff, u"Debuff Clear", Immediately),
    Row(u"purify", doneElsewhere, _, Purify).as(Type::Buff, u"Purify", Immediately),
    Row(u"disperse", doneElsewhere, Weapon, Disperse).as(Type::Debuff, u"Disperse", Immediately),
    {u"disperse_all", doneElsewhere, _, Disperse},
    {u"reduce_hp_as_damage", doneElsewhere, _, _},
    {u"insta_reduce_curr_hp", doneElsewhere, _, Drain},
    Row(u"pet_reduce_cd", doneElsewhere, _, _).as(Type::Buff, u"Reduce Cooldown", Immediately),
    Row(u"sage_sp_recover", doneElsewhere, _, _).as(Type::Buff, u"Recover SP", AfterAttack),
};
// clang-format on

} // namespace
} // namespace instant

// This table gives no type of its own, so rows that use as() keep theirs: "shield" is a buff with
// a name and is instant too. The order of the rows doesn't matter, because they are looked up by
// key, but a key may stand only once in all the tables. Constant initialization has the span ready
// before the start-up check reads it.
constinit const std::span<const Effects::Row> Effects::instantEffects = instant::rows;

} // namespace combat
