// What a character does with its turn: when it may, what it pays, and what it does instead.
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {
namespace {

const QString noSkills = "Cannot use any skill";
const QString noSkillsWhileUnyielding = "Cannot use any skill, under Unyielding Effect";
const QString underSnakeMark = "Cannot use Talent and Senjutsu under Snake Mark";

// Null for an index outside the list, which the callers take as nothing to use.
std::shared_ptr<Skill> skillAt(const Skills& skills, int index)
{
    return index >= 0 && index < std::ssize(skills) ? skills[index] : nullptr;
}

} // namespace

// The record gives cost and damage for one level of the character. At level 21 a cost of 2.5 makes
// 52.5 and is rounded to 53, while a damage of 2.5 is cut down to 52.
Value talentAtLevel(const Value& levelRecord, int characterLevel)
{
    return Value::recordOf(levelRecord.fields())
        .set("talent_skill_cp_cost", roundOf(levelRecord["talent_skill_cp_cost"].toNumber() * characterLevel))
        .set("talent_skill_damage", floorOf(levelRecord["talent_skill_damage"].toNumber() * characterLevel));
}

// The answer is false whatever the reason, so that a caller can return it as its own. Only a click
// is told why; other triggers fail silently.
bool ActionsManager::refuse(Trigger trigger, const QString& reason)
{
    if (trigger == Trigger::Click && !reason.isEmpty())
        fight.scene.showMessage(reason);
    return false;
}

// After a click the timer stops, and the next turn opens on the page of skills.
void ActionsManager::endChoice(Trigger trigger)
{
    if (trigger != Trigger::Click)
        return;
    fight.controls.stopTurnTimer();
    fight.controls.hideSenjutsu(model);
}

// The player may have moved the arrow while the bar was hidden.
void ActionsManager::setActionBarVisible(bool visible)
{
    // IS_CHOOSING follows the bar, so hiding the bar also ends the wait for the player.
    fight.vars.IS_CHOOSING = visible;
    if (visible)
        fight.vars.PLAYER_TARGET = fight.vars.MASTER_PLAYER_TARGET;
    fight.controls.setActionBarVisible(model, visible);
}

// ---- Weapon, charge, pass.

void ActionsManager::onWeaponAttack(Trigger trigger, bool isFallback)
{
    const bool clicked = trigger == Trigger::Click;
    // A barred weapon gives way to charging, and a barred charge to the weapon. `isFallback` says
    // that the other one has already been tried; then the turn is passed, or the two would call
    // each other forever.
    if (model.effects_manager.isUnder(Effects::Trait::NoWeapon)) {
        if (isFallback)
            onDodgeTurn(Trigger::Plain);
        else if (clicked)
            refuse(trigger, "You can not attack with weapon.");
        else
            onChargeUsed(Trigger::Forced, true);
        return;
    }
    if (clicked && !areWeaponAndChargeEnabled())
        return;
    // handleChaos comes back here with a forced trigger, which skips this test, so it can't go
    // round in circles.
    if (clicked && model.IS_CHAOS)
        return handleChaos();
    endChoice(trigger);
    if (const Fighter* target = fight.targetOf(model.place.team); target && target->isDead())
        getRandomTarget(fight, model.place.team); // a forced blow goes where the last one went
    model.attackWithWeapon();
    setActionBarVisible(false);
}

void ActionsManager::onChargeUsed(Trigger trigger, bool isFallback)
{
    endChoice(trigger);
    // A forced charge that is barred tries the weapon once. A plain one, or one that is itself the
    // fallback, passes the turn.
    const bool isAbleToUseCharge = !model.effects_manager.isUnder(Effects::Trait::NoCharge);
    if (trigger == Trigger::Click && !(isAbleToUseCharge && areWeaponAndChargeEnabled())) {
        refuse(trigger, "You can not charge.");
    } else if (isAbleToUseCharge) {
        setActionBarVisible(false);
        model.chargePlayer();
    } else if (trigger == Trigger::Forced && !isFallback) {
        onWeaponAttack(Trigger::Forced, true);
    } else {
        onDodgeTurn(Trigger::Plain);
    }
}

// Uses up the turn without an action. Weapon and charge end here when neither can be done.
void ActionsManager::onDodgeTurn(Trigger trigger)
{
    endChoice(trigger);
    setActionBarVisible(false);
    fight.startRun();
}

void ActionsManager::handleChaos()
{
    // Even odds for weapon or charge. Both are forced, so the barred one falls back on the other.
    // The timer has to be stopped here, because endChoice heeds clicks only.
    const bool strikes = fight.dice.random() < 0.5;
    fight.controls.stopTurnTimer();
    if (strikes)
        onWeaponAttack(Trigger::Forced);
    else
        onChargeUsed(Trigger::Forced);
}

// There is no choice under tease: the weapon, or a charge if the weapon is barred.
void ActionsManager::handleTease()
{
    onWeaponAttack(Trigger::Forced);
}

// ---- Skills of every kind.

// The computer charges instead, which uses its turn.
bool ActionsManager::lacksChakra(Trigger trigger)
{
    // The answer tells whether the turn is used. The computer's is, by the charge, so its skill
    // counts as done; a click gets false and nothing is spent.
    if (trigger == Trigger::Click)
        return refuse(trigger, "Not enough chakra");
    onChargeUsed(Trigger::Plain);
    return true;
}

void ActionsManager::payChakra(const Value& record, const Cause& cause)
{
    HealthManager& pools = model.health_manager;
    pools.reduceCP(pools.getSkillCpAmount(record), cause);
    pools.getSkillCpCost(record);
}

int ActionsManager::taijutsuCost() const
{
    // Without an improvement the cost is 5 percent of the maximum: 61 of 1234 HP. An improvement
    // of 20 takes off a fifth, which leaves 4 percent, or 49 HP. A negative one counts as 0, so
    // the cost never rises above 5 percent.
    const double percent = 5 - std::max(0.0, getReduceTaijutsuImprove(model)) * 5 / 100;
    return percentOf(model.health_manager.getMaxHP(), percent);
}

// Foretells what a skill takes from its user's own life: the price of taijutsu, if it is one, and
// each instant loss of HP that the skill aims at its user.
int ActionsManager::lifeCostOf(const Skill& skill) const
{
    const bool isPlain = skill.kind() == Skill::Kind::Plain;
    int cost = skill.type() == Taijutsu ? taijutsuCost() : 0;
    // The effects of a plain skill stand in SkillBuffs under its id; those of the other kinds
    // stand in their own record.
    for (const Effect& effect : effectsIn(isPlain ? fight.tables.SkillBuffs.getSkillBuff(skill.id)["skill_effect"]
                                                  : skill.skill_info["effects"]))
        if (effect.text("target") == u"self" && isAmong(effect.key(), {u"instant_reduce_hp", u"insta_reduce_max_hp"}))
            cost += model.health_manager.hpTakenBy(effect);
    return cost;
}

// The field doesn't call back from within playTheSkillAnimation, so the bar is hidden and the
// choice closed before the first hit lands.
void ActionsManager::play(const std::shared_ptr<Skill>& skill, const QString& name, Trigger trigger)
{
    fight.scene.announce(name);
    fight.field.playTheSkillAnimation(model, skill);
    setActionBarVisible(false);
    endChoice(trigger);
}

// True means that the turn is used, even if only by charging for want of chakra. False leaves the
// caller free to try something else. With `selfOnly`, a skill with another target than "Self" is
// passed over.
bool ActionsManager::onUseSkill(int index, Trigger trigger, bool selfOnly)
{
    const std::shared_ptr<Skill> skill = skillAt(character_skills_mc, index);
    if (!skill)
        return false;
    const Value& record = skill->skill_info;
    if (trigger == Trigger::Click && !isEnabled(*skill))
        return refuse(trigger, noSkills);
    if (selfOnly && record["skill_target"] != "Self")
        return false;
    if (!model.effects_manager.canPlayerUseSkill(record, trigger == Trigger::Click))
        return false;
    if (!skill->isReady())
        return refuse(trigger, "Skill is under cooldown");
    if (!model.health_manager.hasEnoughCPForSkill(record))
        return lacksChakra(trigger);

    // Nothing refuses from here on. Every test stands above the first payment, so a refused skill
    // costs neither life nor chakra.
    last_used_skill_mc = skill;
    // Taijutsu takes life besides its chakra, by the same sum that lifeCostOf foretells.
    if (skill->type() == Taijutsu)
        model.health_manager.reduceHealth(taijutsuCost(), "Taijutsu HP -");
    payChakra(record, Cause::skill());
    play(skill, record["skill_name"].toString(), trigger);
    return true;
}

// Why the talent can't be used now, if it can't; "" for a reason that isn't told.
std::optional<QString> ActionsManager::talentRefusal(const Skill& talent, Trigger trigger) const
{
    const Fighters& team = fight.team(model.place.team);
    const bool isRevival = talentNumberOf(talent.id) == talentNumberOf(REVIVAL_TALENT);
    const bool isSealed = isSealedByRevive(talent.id);
    // The first entry that applies is the one told, so their order matters. Eye of Mirror has its
    // own text above the general one for sealed talents. A revival without a click is refused
    // silently before anyone looks for a fallen teammate, so only a click can use it.
    const std::pair<bool, QString> refusals[] = {
        {trigger == Trigger::Click && greyedOut && talent.id != EXCEPTIONAL_TALENT, noSkills},
        {talent.id == REVIVAL_TALENT && model.place.slot != 0,
         QStringLiteral("This skill can be used by primary player/enemy only!")},
        {model.hadEffect(u"snake_mark"), underSnakeMark},
        {talent.id == u"skill_1005" && !model.hadEffect(u"extreme_mode"),
         QStringLiteral("This skill requires extreme mode!")},
        {model.hadEffect(u"barrier"), QStringLiteral("Under barrier!")},
        {model.hadEffect(u"tease"), QStringLiteral("Under Tease!")},
        {isSealed && isOfEyeOfMirror(talent.id),
         QStringLiteral("Died once, cannot use Eye of Mirror for this battle..")},
        {model.hadEffect(u"unyielding"), noSkillsWhileUnyielding},
        {isRevival && team.size() == 1, QStringLiteral("Cannot Revive, Teammates not found!")},
        {isRevival && trigger != Trigger::Click, QString()},
        {isRevival && std::ranges::none_of(team, &Fighter::isDead),
         QStringLiteral("A teammate needs to die in order to use this skill!")},
        {isSealed, QStringLiteral("Died once, cannot use Orochi for this battle..")},
    };
    for (const auto& [applies, reason] : refusals)
        if (applies)
            return reason;
    // No value means that none of these rules objects. Target, cooldown and chakra are left for
    // useTalentSkill to test.
    return {};
}

bool ActionsManager::useTalentSkill(int index, Trigger trigger, bool selfOnly)
{
    const std::shared_ptr<Skill> talent = skillAt(character_talent_skills_mc, index);
    if (!talent)
        return false;
    // It is the presence of a reason that refuses, not its text: an empty one refuses too.
    if (const std::optional<QString> reason = talentRefusal(*talent, trigger))
        return refuse(trigger, *reason);
    if (selfOnly && talent->skill_info["skill_target"] != "Self")
        return false;
    if (!talent->isReady())
        return refuse(trigger, "Talent skill is under cooldown");
    // The cost depends on the character's level, so both the test and the payment need this scaled
    // record. With the talent's own record they would take the cost of a single level.
    const Value record = talentAtLevel(talent->skill_info, model.getLevel());
    if (!model.health_manager.hasEnoughCPForSkill(record))
        return lacksChakra(trigger);

    payChakra(record, Cause::talent());
    play(talent, record["talent_skill_name"].toString(), trigger);
    return true;
}

bool ActionsManager::useSenjutsuSkill(int index, Trigger trigger, bool selfOnly)
{
    const std::shared_ptr<Skill> skill = skillAt(character_senjutsu_skills_mc, index);
    if (!skill)
        return false;
    const Value& record = skill->skill_info;
    HealthManager& pools = model.health_manager;
    // Whether skills are barred is judged by the SkillLibrary record of the same id; target, cost
    // and name come from the skill's own record.
    if (!model.effects_manager.canPlayerUseSkill(fight.tables.SkillLibrary.getSkillInfo(skill->id),
                                                 trigger == Trigger::Click))
        return false;
    if (model.hadEffect(u"snake_mark"))
        return refuse(trigger, underSnakeMark);
    if (selfOnly && record["target"] != "Self")
        return false;
    if (!skill->isReady())
        return refuse(trigger, "Senjutsu skill is under cooldown");
    // Without a click, too little SP leads to a forced weapon attack, not to a charge as too
    // little chakra does. It still counts as the turn used.
    if (!pools.hasEnoughSPForSkill(record)) {
        if (trigger == Trigger::Click)
            return refuse(trigger, "Not enough SP");
        onWeaponAttack(Trigger::Forced);
        return true;
    }

    pools.reduceSP(pools.getSkillSpAmount(record), "SP -");
    play(skill, record["name"].toString(), trigger);
    return true;
}

bool ActionsManager::onUseClassSkill(Trigger trigger)
{
    // This class skill can't be started from here, so it is turned away before can_use_class_skill
    // is touched.
    if (class_skill_id == EDO_TENSEI_ID) {
        fight.scene.showMessage(
            "Edo Tensei is passive: it activates automatically when your HP reaches 0 (once per battle).");
        return false;
    }
    if (!can_use_class_skill || !class_skill)
        return false;
    if (trigger == Trigger::Click && !isEnabled(*class_skill))
        return refuse(trigger, noSkills);
    if (model.hadEffect(u"unyielding"))
        return refuse(trigger, noSkillsWhileUnyielding);
    // Under chaos a class skill tried without a click gives way to the weapon or a charge.
    // SENSOR_CLASS is exempt.
    if (trigger != Trigger::Click && model.IS_CHAOS && class_skill_id != SENSOR_CLASS) {
        handleChaos();
        return false;
    }

    // Cleared as soon as nothing can refuse any more, so the skill can't be used again until the
    // flag is set anew. The controls are told afterwards and find it already changed.
    can_use_class_skill = false;
    play(class_skill, class_skill->skill_info["skill_name"].toString(), trigger);
    fight.controls.actionsChanged(model);
    return true;
}

// ---- Sage mode, which takes all of a full pool of sage energy.

bool ActionsManager::canUseSageMode() const
{
    // The rank must be 8 or higher. A character without sage energy has 0 of 0, which would pass
    // for a full pool, hence the test of the maximum.
    const HealthManager& pools = model.health_manager;
    return model.character_manager.getRank() > 7 && pools.max_sp > 0 && pools.current_sp == pools.max_sp &&
           !greyedOut && !model.hadEffect(u"unyielding");
}

void ActionsManager::useSageMode()
{
    // The character must also be the current attacker, so a request while another one acts does
    // nothing.
    if (!canUseSageMode() || fight.attacker_model != &model)
        return;
    fight.controls.stopTurnTimer();
    model.effects_manager.addBuff(Effect::of({{"effect", "sage_mode"},
                                              {"effect_name", "Sage Mode"},
                                              {"type", "Buff"},
                                              {"calc_type", "percent"},
                                              {"is_passive", false},
                                              {"duration", 5},
                                              {"amount", 5}}));
    setActionBarVisible(false);
    // The emptied pool keeps canUseSageMode false until it is full again, so the mode can't be
    // entered twice in a row.
    model.health_manager.reduceSP(model.health_manager.max_sp, "SP -");
    // The turn isn't passed here; how it goes on is left to the skill started by this call.
    copySkill(fight, SAGE_MODE_SKILL.toString());
}

} // namespace combat
