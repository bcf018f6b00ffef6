/*
 * Turns a skill that lands into an AttackResult and has it resolved. skillHit chooses one of four
 * ways by the kind of skill; each begins with beginHit, which notes the skill in fight.vars and
 * aims, then builds damage, effects and targets from the records, and ends in resolveHit. What the
 * resolving code reads from fight.vars must be set before that last call. skillFinished comes
 * after the hit and leads on to the follow-ups. getElementalEffects adds what the attacker's buffs
 * and the skill's type bring, and is also used while the attack is resolved.
 */
#include "Combat/rules/flow/SkillHits.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/Attack.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/flow/Titans.h"
#include "Combat/rules/reactions/Damage.h"

namespace combat {
namespace {

using AttackType = BattleVars::AttackType;

// False if nobody stands where the caster aims.
bool beginHit(CharacterModel& caster, AttackType type, const QString& skillId)
{
    Fight& fight = caster.fight;
    // The type and the id are noted even if nobody is found; the callers then stop without
    // resolving anything.
    fight.vars.ATTACK_TYPE = type;
    fight.vars.SKILL_USED_ID = skillId;
    fight.aimAtTarget(caster.place.team);
    return fight.defender_model;
}

void resolveHit(CharacterModel& caster, AttackResult attack)
{
    // Stored on the caster because handleDamageAndEffects and the accuracy and critical checks
    // read it from there.
    caster.attack_result = std::move(attack);
    handleDamageAndEffects(caster.fight);
}

EffectList freshEffectsOf(const Fight& fight, const QString& skillId)
{
    // Copied, since the hits change amounts in place. Without the copy such a change would stay in
    // the tables and grow with the next use.
    return effectsIn(fight.tables.SkillBuffs.getSkillBuff(skillId)["skill_effect"].copy());
}

// Talents and a sage skill shorten the cooldown of the skill that the caster chose last.
void cutCooldown(CharacterModel& caster, const QString& skillId)
{
    Skill* lastUsed = caster.actions_manager.last_used_skill_mc.get();
    const int byTalent = getCooldownDecreaseForSkills(caster);
    const bool isHalved = getCooldownReduceFromTalent(caster, skillId) && skillId != SAGE_MODE_SKILL;
    // A cooldown of 10 is cut by 4, while one of 1 gives -1, which the test below ignores. It is
    // worked out before the other cuts, so with 2 from the sage skill and 1 from talents, 10 ends
    // at 3.
    const int byHalving = isHalved && lastUsed ? floorOf(lastUsed->cooldown / 2.0 - 1) : 0;
    const int bySage = getCooldownReduceFromSenjutsu(caster, skillId);
    for (const int turns : {bySage, byTalent, byHalving})
        if (lastUsed && turns > 0)
            lastUsed->cooldown = cut(double(lastUsed->cooldown) - turns);
}

// The caster is left with 1 HP, for a damage of 101 and up. One whom the cost of the skill has felled stays down.
int stakeLife(CharacterModel& caster, int range)
{
    // With a range of 2900, a random value of 0.5 gives 1450 and so a damage of 1551.
    const int damage = floorOf(caster.fight.dice.random() * range) + 101;
    if (!caster.isDead())
        caster.health_manager.setCurrentHP(1);
    caster.health_manager.updateHealthBar();
    return damage;
}

void applySkillsOwnRule(CharacterModel& caster, const QString& skillId, AttackResult& attack)
{
    Fight& fight = caster.fight;
    if (skillId == u"skill_576") {
        attack.damage = stakeLife(caster, 2900);
    } else if (skillId == u"skill_2010") {
        // One roll serves all the effects, so it is enough that one of them has a chance as high
        // as the roll. Otherwise the damage stays as it was.
        const int roll = fight.dice.roll();
        const auto triggers = [=](const Effect& effect) {
            return effect.is(u"sacrifice_self_health_chance") && effect.number("chance") >= roll;
        };
        if (std::ranges::any_of(attack.effects, triggers))
            attack.damage = stakeLife(caster, 3900);
    } else if (skillId == OVERLOAD_CANNON) {
        fight.vars.JUST_USED_OVERLOAD = true;
        if (caster.hadEffect(u"overload"))
            fight.defender_model->IS_DODGED = false;
        else if (!fight.defender_model->IS_DODGED)
            handlingEffect(fight, attack.effects);
    }
}

void playHitAnimation(CharacterModel& caster, const QString& skillId)
{
    Fight& fight = caster.fight;
    BattleVars& vars = fight.vars;
    if (!beginHit(caster, AttackType::Skill, skillId))
        return;
    Fighter& defender = *fight.defender_model;
    cutCooldown(caster, skillId);

    const Value skill = fight.tables.SkillLibrary.getSkillInfo(skillId);
    // Noted in fight.vars as well, since the gear that lengthens Lightning effects looks for it
    // there.
    const int type = vars.SKILL_USED_TYPE = skill["skill_type"].toInt();
    AttackResult attack{.multi_hit = skill["multi_hit"].toBool(), .self_target = skill["skill_target"] == "Self"};
    vars.IS_SELF_SKILL = attack.self_target;
    if (defender.isCharacter() && !attack.self_target && type == Genjutsu)
        vars.GENJUTSU_REBOUND = checkReboundEffects(defender);

    int& damageTaken = caster.health_manager.temp_damage_taken;
    // The damage taken is given back up to 1000: 1400 taken adds 1000, and 300 adds 300. It is
    // added before the element has its say.
    const int overload = caster.hadEffect(u"overload") && vars.OVERLOAD_MODE ? std::min(damageTaken, 1000) : 0;
    attack.damage = addElementalDamage(cut(skill["skill_damage"].toNumber() + overload), type, defender);

    attack.effects = getElementalEffects(caster, freshEffectsOf(fight, skillId), type);
    vars.REDUCED_HP_AS_DAMAGE = std::ranges::any_of(attack.effects, [](const Effect& effect) {
        return isAmong(effect.key(), {u"reduce_hp_as_damage", u"insta_reduce_curr_hp"});
    });
    // Comes after the elemental damage, which a staked life replaces altogether.
    applySkillsOwnRule(caster, skillId, attack);
    // Looks at the first effect alone, and overrules the critical roll made before.
    if (!attack.effects.empty() && attack.effects.front().is(u"critical_on_heavy_voltage") &&
        caster.hadEffect(u"heavy_voltage"))
        vars.IS_CRITICAL = true;
    // While the caster holds the overload the count is kept, so that the cannon can still use it.
    if (!caster.hadEffect(u"overload"))
        damageTaken = 0;
    resolveHit(caster, std::move(attack));
}

// Three talents grow against a defender that bears their mark.
void exploitMark(const QString& talentId, const Fighter& defender, AttackResult& attack)
{
    // Here the damage is tripled. For skill_1037 it is the amount of the third effect instead,
    // hence the test for more than two effects.
    if (talentId == u"skill_1038" && defender.hadEffect(u"capture"))
        attack.damage = cut(attack.damage * 3.0);
    else if (talentId == u"skill_1037" && defender.hadEffect(u"silhouette") && attack.effects.size() > 2)
        attack.effects[2].set("amount", floorOf(attack.effects[2].amount() * 3));
    else if (talentId == u"skill_1041")
        attack.damage =
            cut(double(attack.damage) + percentOf(attack.damage, defender.getEffect(u"fire_faint").amount()));
}

void hitByTalentSkill(CharacterModel& caster, const QString& skillId)
{
    Fight& fight = caster.fight;
    if (!beginHit(caster, AttackType::Talent, skillId))
        return;
    const Value level = caster.talent(skillId);
    // A talent's damage is a factor on the caster's level: 2.5 at level 61 gives 152. The effects
    // are copied because exploitMark may change them.
    AttackResult attack{.damage = floorOf(level["talent_skill_damage"].toNumber() * caster.getLevel()),
                        .effects = effectsIn(level["effects"].copy()),
                        .multi_hit = level["target"] == "All" || level["multi_hit"].toBool(),
                        .self_target = level["skill_target"] == "Self"};

    // markTitan stands first so that it is called for each talent hit, whatever the second test
    // would say.
    const bool isTitan = markTitan(fight, skillId) || skillId == titanSkill(fight);
    fight.vars.JUST_USED_TITAN |= isTitan;
    // A titan's blow under titan_mode gains nothing from a mark; any other talent hit goes through
    // exploitMark.
    if (isTitan && caster.hadEffect(u"titan_mode"))
        fight.defender_model->IS_DODGED = false;
    else
        exploitMark(skillId, *fight.defender_model, attack);
    resolveHit(caster, std::move(attack));
}

void hitBySenjutsuSkill(CharacterModel& caster, const QString& skillId)
{
    Fight& fight = caster.fight;
    if (!beginHit(caster, AttackType::Senjutsu, skillId))
        return;
    const Value level = caster.senjutsu(skillId);
    fight.vars.SKILL_USED_TYPE = fight.tables.SkillLibrary.getSkillInfo(skillId)["skill_type"].toInt();
    // Unlike a talent's, this damage is taken from the level's record as it stands, without the
    // caster's level.
    resolveHit(caster, {.damage = level["damage"].toInt(),
                        .effects = effectsIn(level["effects"].copy()),
                        .multi_hit = level["target"] == "All" || level["multi_hit"].toBool(),
                        .self_target = level["target"] == "Self"});
}

void hitBySpecialSkill(CharacterModel& caster, const QString& skillId)
{
    Fight& fight = caster.fight;
    BattleVars& vars = fight.vars;
    if (!beginHit(caster, AttackType::ClassSkill, skillId))
        return;
    const Value skill = fight.tables.SkillLibrary.getSkillInfo(skillId);
    AttackResult attack{.damage = skill["skill_damage"].toInt(),
                        .effects = freshEffectsOf(fight, skillId),
                        .multi_hit = skill["skill_target"] == "All" || skill["multi_hit"].toBool(),
                        .self_target = skill["skill_target"] == "Self"};
    vars.SKILL_USED_TYPE = skill["skill_type"].toInt();
    vars.IS_SELF_SKILL = attack.self_target;

    if (skillId == SURPRISE_ATTACK_CLASS) {
        // Replaces the damage of the record. The bar on dodging is set before resolveHit, because
        // the dodges are rolled in there.
        attack.damage = surpriseAttackDamage(caster.getLevel(), *fight.defender_model);
        vars.CAN_NOT_DODGE = true;
    }
    for (const Effect& effect : attack.effects)
        if (effect.is(u"heal") && effect.has("recalc_amount_formula"))
            effect.set("amount", double(cut(effect.amount())) * caster.getLevel() - 3200);
    resolveHit(caster, std::move(attack));
}

} // namespace

void skillHit(CharacterModel& caster, const Skill& skill)
{
    // Comes before the hit, and is left out in duels.
    if (!caster.fight.setup.is_duel)
        natureRecovery(caster, skill.id);
    switch (skill.kind()) {
    case Skill::Kind::Plain: playHitAnimation(caster, skill.id); break;
    case Skill::Kind::Talent: hitByTalentSkill(caster, skill.id); break;
    case Skill::Kind::Senjutsu: hitBySenjutsuSkill(caster, skill.id); break;
    case Skill::Kind::Class: hitBySpecialSkill(caster, skill.id); break;
    }
}

void skillFinished(CharacterModel& caster, const Skill& skill)
{
    // This class skill does not end the turn: the action bar comes back if the match still runs,
    // and no follow-up is looked for.
    if (skill.kind() == Skill::Kind::Class && skill.id == INTELLIGENCE_CLASS)
        caster.actions_manager.setActionBarVisible(caster.fight.vars.MATCH_RUNNING); // the turn goes on
    else
        afterAttackChecks(caster.fight, {.skillId = skill.id, .copyAllowed = skill.kind() == Skill::Kind::Plain});
}

int surpriseAttackDamage(int level, const Fighter& target)
{
    const HealthManager& pools = target.health_manager;
    // Weaker the more the target has lost: level 70 gives 1340 at full HP and 670 at half. The
    // 60.0 makes the whole sum a floating one, so the division by the maximum does not cut it to
    // 0.
    return floorOf((64 * (level - 60.0) + 700) * pools.current_hp / pools.getMaxHP());
}

EffectList getElementalEffects(Fighter& attacker, EffectList effects, int skillType)
{
    Fight& fight = attacker.fight;
    // The amount of the voltage becomes the duration of the stun. It is added at the end, so that
    // effects picked by position, such as the first, keep their place.
    if (const Effect voltage = attacker.getEffect(u"heavy_voltage"); voltage && skillType == Lightning)
        effects.push_back(Effect::of({{"passive", false},
                                      {"type", "Debuff"},
                                      {"target", "enemy"},
                                      {"effect", "stun"},
                                      {"calc_type", "number"},
                                      {"duration", voltage.amount()},
                                      {"amount", 0}}));

    // It protects fully until its holder's next turn.
    if (const Effect protection = attacker.getEffect(u"plus_protection"); protection && skillType == Earth) {
        // Written into the effect that the attacker holds, not into a copy. The list notes it with
        // the holder's place so that the value can be taken back.
        protection.set("new_amount", 100);
        fight.reset_new_amount_objects.push_back({protection, attacker.place});
    }

    if (skillType == Earth || skillType == Water) {
        const auto [chance, amount] = getChanceToRecoverPercentHPCP(attacker);
        // The roll is drawn even for a chance of 0, and the chance must be above the roll, not
        // equal to it.
        if (chance > fight.dice.roll())
            attacker.effects_manager.addBuff(Effect::of(
                {{"effect", "recover_hp_cp"}, {"calc_type", "percent"}, {"amount", amount}, {"chance", 100}}));
    }
    return effects;
}

} // namespace combat
