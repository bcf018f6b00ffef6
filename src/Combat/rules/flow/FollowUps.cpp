/*
 * Decides what follows an attack and plays it, one follow-up at a time. afterAttackChecks marks in
 * fight.vars what is due, takes the first of it and schedules copySkill, which loads the skill and
 * plays it; the end of that skill leads back to afterAttackChecks. The JUST_USED flags last from
 * step to step and keep a mode from coming round again, which is what brings the chain to an end.
 * When nothing is due, endChain clears the flags and starts the next run. A follow-up that cannot
 * be played must go through giveUpFollowUp, or the battle would stand still.
 */
#include "Combat/rules/flow/FollowUps.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/Titans.h"

namespace combat {
namespace {

constexpr int followUpDelay = 250;
constexpr Key counterSkills[] = {u"skill_7038", u"skill_7039"};
constexpr Key hellboundStrikes[] = {u"skill_7042", u"skill_7043"};

bool isReviveTalent(Key skillId)
{
    return skillId == EYE_OF_MIRROR || skillId == UNYIELDING_SAINT;
}

// ---- What is due.

// Only an attack that deals damage is followed up. Notes it in `base_damage`.
bool hasBaseDamage(CharacterModel& attacker, const QString& skillId)
{
    Fight& fight = attacker.fight;
    Value damage;
    if (fight.vars.isWeaponAttack()) {
        damage = fight.tables.Library.getItemInfo(attacker.character_manager.getWeapon())["item_damage"];
    } else {
        Value record = fight.tables.SkillLibrary.getSkillInfo(skillId);
        if (record["skill_type"].toInt() == TalentType)
            record = attacker.talent(skillId);
        // The surprise attack works out its damage at the hit, from level and HP, so a 1 here
        // merely says that there is some. A talent's own damage goes before the plain skill
        // damage.
        damage = skillId == SURPRISE_ATTACK_CLASS ? 1 : record["talent_skill_damage"].orElse(record["skill_damage"]);
    }
    fight.base_damage = damage.toInt();
    return fight.base_damage != 0;
}

bool checkTitanMode(CharacterModel& attacker, const QString& skillId)
{
    Fight& fight = attacker.fight;
    // Needs a defender, which checkModes has made sure of. One who was revived gets no titan.
    return !fight.defender_model->IS_DODGED && !nextTitan(fight, skillId).isEmpty() &&
           !fight.vars.revived(attacker.place) && hasBaseDamage(attacker, skillId);
}

bool checkEmberstepDemonic(CharacterModel& attacker, const QString& skillId)
{
    BattleVars& vars = attacker.fight.vars;
    // A hellbound strike does not set off the emberstep itself. It leaves its id in
    // EMBERSTEP_USED, and a later damaging blow or skill, other than the strikes and the two
    // reviving talents, is followed by it.
    const bool isHellbound = isAmong(skillId, hellboundStrikes);
    if (isHellbound)
        vars.EMBERSTEP_USED = skillId;
    // hasBaseDamage stands first so that it runs on each pass and base_damage belongs to the
    // attack that has just ended.
    return hasBaseDamage(attacker, skillId) && (vars.isWeaponAttack() || (!isHellbound && !isReviveTalent(skillId)));
}

void checkUltimateStringActive(Fighter* fighter)
{
    // The amount is taken out as it is used, so the steps of a chain that follow do not heal with
    // it again.
    if (CharacterModel* character = fighter ? fighter->asCharacter() : nullptr; character && character->ultimate_string)
        character->health_manager.addHealth(*std::exchange(character->ultimate_string, {}), "Recover HP +");
}

// The counter, the copy and the theft, which answer the attack.
void checkAnswers(Fighter& attacker, const Attack& attack)
{
    Fight& fight = attacker.fight;
    BattleVars& vars = fight.vars;
    Fighter* defender = fight.defender_model;
    const bool wasHit = defender && !defender->IS_DODGED;
    const bool mayAnswer = wasHit && defender->isCharacter() && !vars.IS_SELF_SKILL;

    // The counter is settled first, because it rules out both the copy and the theft: all three
    // play the one id in COPY_SKILL_ID_SAVE. The defender must be in fight.struck, and a follow-up
    // that never began cannot be countered.
    if (attack.ended && mayAnswer && std::ranges::count(fight.struck, defender) > 0)
        vars.COUNTER_SKILL = dealCounterSkill(*defender);
    if (attack.ended && attack.skillId.isEmpty() && !vars.COUNTER_SKILL)
        fight.agility_bar_manager.checkForBattleStatus();
    checkUltimateStringActive(&attacker);
    checkUltimateStringActive(defender);
    if (attack.copyAllowed && mayAnswer && !vars.COUNTER_SKILL && !vars.STEAL_JUTSU && !vars.GENJUTSU_REBOUND)
        vars.COPY_SKILL = checkCopySkill(*defender, attack.skillId);
    if (attack.skillId == u"skill_3005" && wasHit && !vars.COUNTER_SKILL)
        vars.STEAL_JUTSU = checkStealJutsu(attacker);
}

// The titans, the emberstep and the overload cannon, which carry the attack on.
void checkModes(Fighter& attacker, const QString& skillId)
{
    Fight& fight = attacker.fight;
    BattleVars& vars = fight.vars;
    const Fighter* defender = fight.defender_model;
    // The titan and the emberstep need a character, a skill id and a living defender. Where these
    // are missing, both stay false, as afterAttackChecks has set them. The overload is looked at
    // for any attacker.
    if (attacker.isCharacter() && !skillId.isEmpty() && defender && !defender->isDead()) {
        CharacterModel& character = *attacker.asCharacter();
        vars.TITAN_MODE = checkTitanMode(character, skillId);
        vars.EMBERSTEP = checkEmberstepDemonic(character, skillId) && attacker.hadEffect(u"emberstep_demonic") &&
                         !vars.EMBERSTEP_USED.isEmpty();
    }
    vars.OVERLOAD_MODE = attacker.hadEffect(u"overload");
    // Once the overload buff is gone its mark goes too, so that a new overload can fire again.
    vars.JUST_USED_OVERLOAD &= vars.OVERLOAD_MODE;
}

void forgetModes(Fight& fight)
{
    BattleVars& vars = fight.vars;
    resetTitans(fight);
    vars.TITAN_MODE = vars.OVERLOAD_MODE = vars.EMBERSTEP = false;
    vars.JUST_USED_TITAN = vars.JUST_USED_OVERLOAD = vars.JUST_USED_EMBERSTEP = false;
}

// Nothing follows a death, and each mode follows once in a chain.
void dropWhatIsOver(Fighter& attacker, const QString& skillId)
{
    Fight& fight = attacker.fight;
    BattleVars& vars = fight.vars;
    if (attacker.isDead() || (fight.defender_model && fight.defender_model->isDead())) {
        vars.COPY_SKILL = vars.COUNTER_SKILL = vars.STEAL_JUTSU = false;
        vars.TITAN_MODE = vars.EMBERSTEP = vars.OVERLOAD_MODE = false;
    }
    // A defender's death leaves the noted hellbound strike in place for a later attack; the
    // attacker's own death clears it.
    if (attacker.isDead())
        vars.EMBERSTEP_USED.clear();

    // Titans may follow one another for as long as nextTitan names one. The other two modes are
    // over after a single use.
    vars.TITAN_MODE &= !vars.JUST_USED_TITAN || !nextTitan(fight, skillId).isEmpty();
    vars.OVERLOAD_MODE &= !vars.JUST_USED_OVERLOAD;
    vars.EMBERSTEP &= !vars.JUST_USED_EMBERSTEP;
    // With no mode left, the marks are forgotten at once, even if a counter, a copy or a theft is
    // still to come.
    if (!vars.TITAN_MODE && !vars.OVERLOAD_MODE && !vars.EMBERSTEP)
        forgetModes(fight);
}

// What is still due when a chain breaks off would otherwise follow the next attack, whoever's it is.
void endChain(Fight& fight)
{
    forgetModes(fight);
    fight.vars.COPY_SKILL = fight.vars.COUNTER_SKILL = fight.vars.STEAL_JUTSU = false;
    fight.startRun();
}

// What is to be played and by whom. copySkill makes that fighter the attacker if they are not so
// already.
struct FollowUp {
    QString skillId;
    Fighter* by;
};

std::optional<FollowUp> takeFirstDue(Fight& fight, const QString& usedId)
{
    // One is taken per step: titan, emberstep, overload, counter or copy, theft. An answer that
    // has to wait behind a mode keeps its flag, whereas the modes are worked out afresh at the
    // next step.
    BattleVars& vars = fight.vars;
    if (vars.TITAN_MODE) {
        vars.JUST_USED_TITAN = true;
        return FollowUp{takeTitan(fight, usedId), fight.attacker_model};
    }
    if (vars.EMBERSTEP) {
        vars.JUST_USED_EMBERSTEP = true;
        return FollowUp{std::exchange(vars.EMBERSTEP_USED, {}), fight.attacker_model};
    }
    if (vars.OVERLOAD_MODE) {
        vars.JUST_USED_OVERLOAD = true;
        return FollowUp{OVERLOAD_CANNON.toString(), fight.attacker_model};
    }
    // The defender plays these, and the former attacker becomes their target. The theft below
    // stays with the attacker.
    if (std::exchange(vars.COUNTER_SKILL, false) || std::exchange(vars.COPY_SKILL, false))
        return FollowUp{vars.COPY_SKILL_ID_SAVE, fight.defender_model};
    if (std::exchange(vars.STEAL_JUTSU, false))
        return FollowUp{vars.COPY_SKILL_ID_SAVE, fight.attacker_model};
    return {};
}

// ---- Playing it.

void playLater(Fight& fight, FollowUp followUp)
{
    // The follow-up is copied into the callback, but the fight is held by reference and has to
    // outlive the delay.
    fight.scene.after(followUpDelay, [&fight, followUp] { copySkill(fight, followUp.skillId, followUp.by); });
}

void giveUpFollowUp(Fight& fight)
{
    // With ended false and no skill id, this step starts no counter, copy, titan or emberstep of
    // its own. What can still come is an overload or an answer that was already waiting; otherwise
    // the turn passes.
    afterAttackChecks(fight, {.ended = false});
}

QString followUpText(const Fight& fight, const QString& skillId)
{
    if (skillId == UNYIELDING_SAINT)
        return "Unyielding Saint";
    if (skillId == titanSkill(fight))
        return "Titan Mode";
    if (skillId == SAGE_MODE_SKILL)
        return "Sage Mode";
    if (skillId == OVERLOAD_CANNON)
        return "Overload Cannon";
    if (isAmong(skillId, hellboundStrikes))
        return "Hellbound Strike";
    return fight.tables.SkillLibrary.getSkillInfo(skillId)["skill_name"].toString();
}

// A talent or sage skill is played at the caster's own level of it.
Value followUpRecord(const CharacterModel& caster, const QString& skillId)
{
    // An id numbered 1023 is looked up among the caster's talents and 3001 among the sage skills,
    // while 3000 lies outside both ranges. If the caster has no record of the skill, as may happen
    // with a copied one, the library's record is used.
    const int number = skillNumberOf(skillId);
    Value level;
    if (number >= 3001 && number <= 3500)
        level = caster.senjutsu(skillId);
    else if ((number >= 1000 && number <= 1200) || skillId == titanSkill(caster.fight))
        level = caster.talent(skillId);
    return level.isRecord() ? level : caster.fight.tables.SkillLibrary.getSkillInfo(skillId);
}

// Most follow-ups are free. One that was copied or stolen is paid for like any skill.
bool payForFollowUp(CharacterModel& caster, const Skill& skill)
{
    Fight& fight = caster.fight;
    const bool isTitan = skill.id == titanSkill(fight);
    if (isTitan || skill.id == OVERLOAD_CANNON || skill.id == EYE_OF_MIRROR || isAmong(skill.id, hellboundStrikes) ||
        isAmong(skill.id, counterSkills)) {
        // The free follow-ups clear the dodge left from the attack before. A pending rebound
        // survives for a titan but not for the others.
        fight.vars.GENJUTSU_REBOUND &= isTitan;
        fight.defender_model->IS_DODGED = false;
        return true;
    }
    HealthManager& pools = caster.health_manager;
    // Nothing has been taken yet when this fails, and the caller gives the follow-up up.
    if (!pools.hasEnoughCPForSkill(skill.skill_info))
        return false;
    pools.reduceCP(pools.getSkillCpAmount(skill.skill_info), Cause::skill());
    return true;
}

void playFollowUp(CharacterModel& caster, const QString& skillId, const QString& text)
{
    Fight& fight = caster.fight;
    const auto skill = std::make_shared<Skill>(skillId, followUpRecord(caster, skillId));
    if (!fight.defender_model)
        fight.aimAtTarget(caster.place.team);
    // The defender has to be tested first, since payForFollowUp writes to it. Aiming may have
    // found nobody.
    if (!fight.defender_model || !payForFollowUp(caster, *skill))
        return giveUpFollowUp(fight);
    fight.field.playTheSkillAnimation(caster, skill);
    fight.showEffectInfo(caster.place, text, false);
}

} // namespace

void afterAttackChecks(Fight& fight, const Attack& attack)
{
    // A counter closes the chain, so it is not itself countered or copied, and two fighters cannot
    // answer each other without end.
    if (!fight.attacker_model || isAmong(attack.skillId, counterSkills))
        return endChain(fight);

    // Cleared first, because checkModes sets the titan and the emberstep for some attacks only and
    // would leave old values standing for the others.
    fight.vars.TITAN_MODE = fight.vars.EMBERSTEP = fight.vars.OVERLOAD_MODE = false;
    checkAnswers(*fight.attacker_model, attack);
    checkModes(*fight.attacker_model, attack.skillId);
    dropWhatIsOver(*fight.attacker_model, attack.skillId);
    if (const std::optional<FollowUp> followUp = takeFirstDue(fight, attack.skillId))
        playLater(fight, *followUp);
    else
        endChain(fight);
}

void copySkill(Fight& fight, const QString& skillId, Fighter* fighter)
{
    if (!fight.vars.MATCH_RUNNING)
        return;
    // Emptied so that the next check for a counter sees just those whom this follow-up strikes.
    fight.struck.clear();
    fight.hit_damage = 0;
    if (fighter && fighter != fight.attacker_model) {
        // The two change roles: the fighter who answers becomes the attacker, and the former
        // attacker the defender. The target slot has to follow, because the hit aims anew from it.
        fight.defender_model = std::exchange(fight.attacker_model, fighter);
        fight.vars.targetOf(fighter->place.team) = fight.defender_model->place.slot; // a pet's master answers for it
    }

    const bool isAnyDead = fight.attacker_model->isDead() || (fight.defender_model && fight.defender_model->isDead());
    // Tested here rather than when the titan was chosen, since a fighter may have died during the
    // delay.
    const bool isIdleTitan = skillId == titanSkill(fight) && (fight.base_damage <= 0 || isAnyDead);
    if (skillId == INTELLIGENCE_CLASS || isIdleTitan)
        return endChain(fight);

    // A creature cannot play a skill, and an empty id names none; both let the chain go on without
    // it.
    CharacterModel* caster = fight.attacker_model->asCharacter();
    if (!caster || skillId.isEmpty())
        return giveUpFollowUp(fight);
    // Loading may end later, so the match is tested again in the callback. The caster is held by
    // pointer and has to live until then; the text is settled now.
    fight.field.loadFollowUp(skillId, [caster, skillId, text = followUpText(fight, skillId)](bool isLoaded) {
        if (isLoaded && caster->fight.vars.MATCH_RUNNING)
            playFollowUp(*caster, skillId, text);
        else
            giveUpFollowUp(caster->fight);
    });
}

void revivePlayer(Fighter& fighter)
{
    // This mark also bars the fighter from titan mode in checkTitanMode.
    fighter.fight.vars.revived(fighter.place) = true;
    // As the attacker already, the fighter is not exchanged with the defender in copySkill, and
    // the defender stays as it is.
    fighter.fight.attacker_model = &fighter;
    playLater(fighter.fight, {EYE_OF_MIRROR.toString(), &fighter});
}

void activateUnyielding(Fighter& fighter)
{
    fighter.unyielding_mode = true;
    fighter.fight.attacker_model = &fighter;
    playLater(fighter.fight, {UNYIELDING_SAINT.toString(), &fighter});
}

} // namespace combat
