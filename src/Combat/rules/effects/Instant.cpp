#include "Combat/rules/effects/Instant.h"

#include "Combat/rules/effects/Drains.h"
#include "Combat/rules/effects/Maxima.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace instant {
namespace {

// For this target alone: the record goes on to the next, and a creature uses it again at its next such attack.
Effect changedOnce(const Effect& effect, const char* field, Value value)
{
    return effect.shallowCopy().set(field, std::move(value));
}

// ---- Recoveries.

void recoverAsBuffed(Fighter& target)
{
    checkAddHealthAfterGotBuff(target);
    checkAddCPAfterGotBuff(target);
}

// Each point of water heals one percent more.
int withWaterBonus(Fighter& target, double amount)
{
    const CharacterModel* character = target.asCharacter();
    const int water = character ? character->character_manager.getWaterAttributes() : 0;
    return cut(amount + (water > 0 ? roundOf(amount * water / 100) : 0));
}

void heal(Fighter& target, const Effect& effect)
{
    double amount = effect.amountOf(target.health_manager.getMaxHP());
    amount += percentOf(amount, target.getEffect(u"plus_extra_hp").amount());
    target.health_manager.addHealth(withWaterBonus(target, amount), "HealMC ");
}

void recoverHPAndCP(Fighter& target, const Effect& given)
{
    const bool isSage = given.has("checkSageMode") && target.hadEffect(u"sage_mode");
    const Effect effect = isSage ? changedOnce(given, "amount", given.amount() + 15) : given;
    HealthManager& health = target.health_manager;
    const int hp = withWaterBonus(target, effect.amountOf(health.getMaxHP()));
    const int cp = effect.amountOf(health.max_cp);
    health.addHealth(hp, "Recover HP +");
    health.addCP(cp, "Recover CP +");
}

Fighter* recipientOf(Fighter& target, const Effect& recovery)
{
    return recovery.has("is_master_buff") ? target.fight.master_model : &target;
}

void recoverHP(Fighter& target, const Effect& effect)
{
    if (Fighter* recipient = recipientOf(target, effect)) {
        HealthManager& health = recipient->health_manager;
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
    if (effect.name() == u"Attack Recover CP")
        health.addCP(effect.amountOf(0), "CP +");
    else if (effect.name() == u"Stubborn Recover CP")
        health.addCP(effect.amountOf(target.fight.total_damage), "Stubborn Recover CP +");
    else
        health.addCP(effect.amountOf(health.max_cp), "Insta Recover CP +");
}

void convertDamageToHP(Fighter& target, const Effect& effect)
{
    const Fight& fight = target.fight;
    if (!fight.defender_model || !fight.defender_model->IS_DODGED)
        target.health_manager.addHealth(percentOf(fight.total_damage, effect.amount()), "Convert +");
}

// It replaces what is left of the last one.
void raiseShield(Fighter& target, const Effect& effect)
{
    const int amount = effect.whole("amount");
    target.createDisplay((effect.is(u"senju_mark") ? "Shield of Senju: " : "Shield: ") + QString::number(amount));
    target.health_manager.amount_shield = amount;
}

void bringBack(Fighter& fallen, int percent)
{
    HealthManager& health = fallen.health_manager;
    if (fallen.place.team == Team::Player)
        fallen.effects_manager.purifyPlayer("");
    health.addHealth(percentOf(health.getMaxHP(), percent), "Revived HP +");
    health.addCP(percentOf(health.max_cp, percent), "Revived CP +");
    health.play_dead_animation = health.played_dead_animation = false;
    fallen.playAnimation("standby");
}

void reviveTeammates(Fighter& caster, const Effect& effect)
{
    if (caster.place.isPet)
        return;
    HealthManager& health = caster.health_manager;
    for (Fighter* member : caster.fight.team(caster.place.team)) {
        if (member == &caster) {
            caster.fight.vars.teamRevived(caster.place) = true;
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
    recoverByDrainTalent(target.fight.attacker_model);
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void loseHPAndCP(Fighter& target, const Effect& effect)
{
    recoverByDrainTalent(target.fight.attacker_model);
    loseHP(target, effect);
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void loseAllCP(Fighter& target, const Effect&)
{
    target.health_manager.reduceCP(target.health_manager.max_cp, "CP -");
}

void plague(Fighter& target, const Effect& effect)
{
    target.health_manager.reduceHpFromDebuff(effect, "Plague HP -");
    target.health_manager.reduceCPFromDebuff(effect, "Plague CP -");
}

// It burns hotter on one that is slowed by oil, and uses the oil up.
void toadFire(Fighter& target, const Effect& given)
{
    Effect effect = given;
    if (target.getEffect(u"slow").flag("oil_increase") && effect.has("oil_increase")) {
        effect = changedOnce(given, "amount", given["oil_increase"]);
        target.effects_manager.removeEffect(u"slow");
    }
    loseHP(target, effect);
    target.health_manager.reduceCPFromDebuff(effect, "Reduce CP -");
}

void eatFlames(Fighter& target, const Effect& effect)
{
    if (!target.effects_manager.hadAny({u"burn", u"pet_burn"}))
        return target.health_manager.reduceHpFromDebuff(effect, "HP -");
    target.getEffect(u"burn").set("duration", 0);
    target.getEffect(u"pet_burn").set("duration", 0);
    target.health_manager.reduceHpFromDebuff(changedOnce(effect, "new_amount_percent", true), "HP -");
    target.fight.showEffectInfo(target.place, "Flame Eater", false);
}

void killOutright(Fighter& target, const Effect&)
{
    target.health_manager.reduceHealth(target.health_manager.current_hp, "Instant Kill -");
    target.createDisplay("EZ");
}

void killIfWeak(Fighter& target, const Effect& effect)
{
    HealthManager& health = target.health_manager;
    if (health.current_hp < percentOf(health.getMaxHP(), effect.amount()))
        health.reduceHealth(health.current_hp, "Instant Kill -");
}

void sacrificeAllButOneHP(Fighter& target, const Effect&)
{
    if (!target.isDead())
        target.health_manager.reduceHealth(target.health_manager.current_hp - 1, "Sacrifice -");
}

// ---- Cooldowns.

template <SkillType element>
void delayElement(Fighter& target, const Effect& effect)
{
    if (CharacterModel* character = target.asCharacter())
        character->actions_manager.increaseSkillTypeCds(effect.whole("amount"), element);
}

void delaySkills(Fighter& target, const Effect& effect)
{
    target.viceRapidCooldown(cut(effect.amount() + 1), "Cooldown + ");
}

void delaySkillsOfCharacter(Fighter& target, const Effect& effect)
{
    if (target.isCharacter())
        delaySkills(target, effect);
}

void delayRandomSkill(Fighter& target, const Effect& effect)
{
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
    target.effects_manager.absorbBuffs(effect.flag("from_all") ? fight.defender_models : Fighters{fight.defender_model},
                                       std::max(1, effect.whole("amount")));
}

void stealBuffs(Fighter& target, const Effect&)
{
    Fighter* thief = target.fight.attacker_model;
    if (!thief)
        return;
    for (const Effect& buff : std::exchange(target.effects_manager.dataBuff, {}))
        thief->effects_manager.dataBuff.push_back(buff);
    target.fight.showEffectInfo(target.place, "Steal Buff");
}

void disperseOwnEffects(Fighter& target, const Effect&)
{
    target.effects_manager.clearAllEffect();
    target.createDisplay("Purify");
    restoreMaxima(target);
    target.health_manager.updateHealthBar();
    checkBackgroundChangeFinish(target);
}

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
    lengthen(target.effects_manager.dataBuff, effect.amount());
    target.fight.field.showEffectName(target.place, effect.name().isEmpty() ? effect.key() : effect.name(), true);
}

// ---- Those that become another effect.

void becomeOceanAtmosphere(Fighter& target, const Effect& effect)
{
    target.effects_manager.addBuff(effect.set("effect", "ocean_atmosphere"));
    recoverAsBuffed(target);
}

void becomeCPCost(Fighter& target, const Effect& effect)
{
    target.effects_manager.addDebuff(effect.set("effect", "cp_cost"));
}

// Only one that has lost more than half its life is locked; any other is weakened.
void becomeLockOrWeaken(Fighter& target, const Effect& effect)
{
    if (target.health_manager.current_hp >= ceilOf(target.health_manager.getMaxHP() / 2.0))
        effect.set("effect", "weaken").set("calc_type", "percent");
    else
        effect.set("effect", "locked").set("add_in_array", true);
    target.effects_manager.addDebuff(effect);
}

struct Rule {
    Key effect;
    void (*act)(Fighter& target, const Effect& effect);
};

constexpr Rule rules[] = {
    {u"heal", heal},
    {u"pet_heal", heal},
    {u"kira_kuin", heal},
    {u"recover_hp_cp", recoverHPAndCP},
    {u"hpcp_up", recoverHPAndCP},
    {u"instant_hp_recover", recoverHP},
    {u"instant_cp_recover", recoverCP},
    {u"damage_to_hp", convertDamageToHP},
    {u"shield", raiseShield},
    {u"senju_mark", raiseShield},
    {u"revive_teammates", reviveTeammates},

    {u"instant_reduce_hp", loseHP},
    {u"insta_reduce_max_hp", loseHP},
    {u"instant_reduce_cp", loseCP},
    {u"insta_reduce_max_cp", loseCP},
    {u"drain_cp_injury", loseCP},
    {u"insta_reduce_max_hpcp", loseHPAndCP},
    {u"insta_consume_all_cp", loseAllCP},
    {u"plague", plague},
    {u"toad_fire", toadFire},
    {u"pet_flame_eater", eatFlames},
    {u"instant_kill", killOutright},
    {u"kill_instant_under", killIfWeak},
    {u"sacrifice_self_health", sacrificeAllButOneHP},

    {u"hp_drain", drainHP},
    {u"insta_drain_hp", drainHP},
    {u"drain_hp_with_attack", drainHP},
    {u"current_hp_drain", drainHP},
    {u"pet_hp_drain", drainHP},
    {u"cp_drain", drainCP},
    {u"drain_cp_with_attack", drainCP},
    {u"current_cp_drain", drainCP},
    {u"drain_cp_stun", drainCP},
    {u"pet_cp_drain", drainCP},
    {u"drain_HpCp", drainHPAndCP},
    {u"pet_drain_HpCp", drainHPAndCP},
    {u"instant_drain_sp", drainSP},
    {u"pet_sp_drain", drainSPForMaster},
    {u"absorb_hp_to_sp", absorbHpToSP},

    {u"increase_wind_cd", delayElement<Wind>},
    {u"increase_fire_cd", delayElement<Fire>},
    {u"increase_lightning_cd", delayElement<Lightning>},
    {u"increase_earth_cd", delayElement<Earth>},
    {u"increase_water_cd", delayElement<Water>},
    {u"add_cooldown", delaySkills},
    {u"add_cooldown_player", delaySkillsOfCharacter},
    {u"oblivion", delayRandomSkill},
    {u"random_add_cooldown", delayRandomSkill},
    {u"pet_random_add_cooldown", delayRandomSkill},
    {u"set_all_cooldown", delayEveryAction},
    {u"set_single_cooldown", delayRandomAction},
    {u"reduce_cd", hastenSkills},
    {u"rapid_cooldown", hastenSkills},
    {u"attack_reduce_gen_cooldown", hastenGenjutsu},
    {u"pet_reduce_cd_random", hastenRandomSkill},
    {u"pet_oil_bottle", resetCooldowns},

    {u"absorb_buff", absorbBuffs},
    {u"steal_buff", stealBuffs},
    {u"self_disperse_all", disperseOwnEffects},
    {u"add_debuff_duration", handleAddDebuffDuration},
    {u"add_buff_duration", handleAddBuffDuration},
    {u"increase_buff_duration", lengthenEveryBuff},

    {u"pet_ocean_atmosphere", becomeOceanAtmosphere},
    {u"double_cp_consumption", becomeCPCost},
    {u"lock", becomeLockOrWeaken},
};

} // namespace
} // namespace instant

void handleInstantEffect(Fighter& target, const Effect& effect)
{
    const QString key = effect.key();
    const auto rule = std::ranges::find(instant::rules, Key(key), &instant::Rule::effect);
    if (rule != std::end(instant::rules))
        rule->act(target, effect);
}

} // namespace combat
