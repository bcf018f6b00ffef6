// What is open to a character in this turn, and what its class does when the turn begins.
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"

#include <QDebug>

namespace combat {

int talentNumberOf(Key talentId)
{
    // Ids without the prefix, or with something other than a number behind it, give 0, which lies
    // outside the ranges tested below. "skill_1005" gives 5.
    constexpr Key prefix = u"skill_10";
    return talentId.startsWith(prefix) ? talentId.sliced(prefix.size()).toInt() : 0;
}

bool isOfEyeOfMirror(Key talentId)
{
    const int number = talentNumberOf(talentId);
    return number >= 18 && number <= 23;
}

// Two bloodlines end with a revive: the Eye of Mirror with its own, Orochi with that of the teammates.
bool ActionsManager::isSealedByRevive(const QString& talentId) const
{
    // Numbers 18 to 23 depend on this character's own revive, 24 to 29 on the team's. Other ids
    // are not sealed by either.
    const int number = talentNumberOf(talentId);
    return isOfEyeOfMirror(talentId) ? fight.vars.revived(model.place)
                                     : number >= 24 && number <= 29 && fight.vars.teamRevived(model.place);
}

bool ActionsManager::isBloodlineSealed() const
{
    // One sealed talent with a slot is enough to seal the whole bloodline; empty places and
    // talents without a slot don't count.
    return std::ranges::any_of(character_talent_skills_mc, [&](const auto& talent) {
        return talent && !talent->slot.isEmpty() && isSealedByRevive(talent->id);
    });
}

bool ActionsManager::isPassiveDimmed(const QString& skillId) const
{
    // Passive talents are kept in a list of their own, so a passive is dimmed only if a talent
    // with a slot is sealed too.
    return isSealedByRevive(skillId) && isBloodlineSealed();
}

bool ActionsManager::isHeavyAttackCoolingDown() const
{
    return class_skill_id == HEAVY_ATTACK_CLASS && class_skill && can_use_class_skill && !class_skill->isReady();
}

bool ActionsManager::isBlocked(const Skill& skill) const
{
    return !model.effects_manager.restrictionOn(skill.type()).isEmpty();
}

bool ActionsManager::isEnabled(const Skill& skill) const
{
    // The class skill is recognised by its address, so callers must pass the manager's own object;
    // a copy would be judged by its slot instead.
    if (&skill == class_skill.get())
        return !isHeavyAttackCoolingDown() && (!greyedOut || class_skill_id == SENSOR_CLASS);
    if (skill.slot.startsWith(u"senjutsu_"))
        return true; // it is their page that is shut while the bar is greyed out
    if (skill.slot.startsWith(u"bl_") && isBloodlineSealed())
        return false;
    // Cooldown matters here only in an exceptional turn. In other turns a skill that is cooling
    // down stays enabled, and isDimmed() shows its state.
    return !greyedOut || (skill.id == EXCEPTIONAL_TALENT && skill.isReady());
}

bool ActionsManager::isDimmed(const Skill& skill) const
{
    if (&skill == class_skill.get())
        return !isEnabled(skill) || (!can_use_class_skill && class_skill_id != INTELLIGENCE_CLASS);
    // Restrictions by effects dim only slots that begin with "skill_", not talents or sage skills.
    return !isEnabled(skill) || !skill.isReady() || (skill.slot.startsWith(u"skill_") && isBlocked(skill));
}

int ActionsManager::shownCooldown(const Skill& skill) const
{
    // The class skill shows a number only while the heavy attack class is cooling down, whatever
    // its cooldown field holds otherwise.
    return &skill == class_skill.get() && !isHeavyAttackCoolingDown() ? 0 : std::max(0, skill.cooldown);
}

bool ActionsManager::areWeaponAndChargeEnabled() const
{
    return !greyedOut || model.IS_CHAOS;
}

bool ActionsManager::areSageButtonsEnabled() const
{
    return !greyedOut || model.character_manager.getRank() <= 7;
}

bool ActionsManager::canUseExceptionalSkill() const
{
    // can_use_talent_skill is refreshed by updateTalentSkillsCooldownDisplay(), so the answer is
    // as recent as the last count of the talents.
    return fight.isMainPlayer(model.place) &&
           ((class_skill_id == SENSOR_CLASS && can_use_class_skill) ||
            (model.character_manager.hasTalentSkill(EXCEPTIONAL_TALENT) && can_use_talent_skill));
}

void ActionsManager::greyOutActions(bool grey)
{
    greyedOut = grey;
    fight.controls.actionsChanged(model);
}

// In the arena the leading squad fights with a handicap, and whoever challenges it with a bonus.
void ActionsManager::checkEffectForShadowWar()
{
    // The flag is set before anything is looked up, so a later call returns here. It stays set
    // when neither side is first, as with ranks 3 and 2.
    if (std::exchange(shadow_war_effect_applied, true))
        return;
    const Value battle = fight.setup.shadow_war_battle_data;
    if (battle["ranks"][0].toInt() > 1 && battle["ranks"][1].toInt() > 1)
        return;

    const Value squad = fight.tables.ArenaBuffs.getArenaBuff(fight.setup.leadingSquad);
    const auto leads = [&](const char* side) { return battle[side].toInt() == battle["rank_1"].toInt(); };
    // The leading player gets the debuff. If the enemy leads, the player's side is the challenger
    // and gets the buff.
    const Effect effect(squad[leads("player") ? "debuff" : "buff"]["effect"].copy());
    if (effect && leads("player")) {
        model.effects_manager.addDebuff(effect);
    } else if (effect && leads("enemy")) {
        model.effects_manager.addBuff(effect);
    } else {
        // Without a usable effect or a leader the flag is taken back, so that the next call tries
        // again.
        shadow_war_effect_applied = false;
        qWarning("sw:effect");
    }
}

// It plays by itself at the first turn, which then goes on.
void ActionsManager::checkUseIntelligenceClass()
{
    // With the animation switched off in the setup, it counts as already played. The exchange
    // stands last in the condition, so a character that fails an earlier test doesn't use up its
    // one showing.
    intelligence_class_used |= !fight.setup.intel_class_animation;
    if (model.place != mainPlayer || class_skill_id != INTELLIGENCE_CLASS || !class_skill ||
        std::exchange(intelligence_class_used, true))
        return;
    setActionBarVisible(false);
    fight.field.playTheSkillAnimation(model, class_skill);
}

void ActionsManager::reduceCooldownToHeavyAttackClass()
{
    // countCooldownsDown() leaves the class skill alone, so its cooldown runs down here, one turn
    // a call, until it is ready.
    if (!isHeavyAttackCoolingDown())
        return;
    --class_skill->cooldown;
    fight.controls.actionsChanged(model);
}

} // namespace combat
