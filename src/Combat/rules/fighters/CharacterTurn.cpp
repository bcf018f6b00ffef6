// The turn of a character that nobody steers.
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {

namespace {

enum class ActionKind { Weapon = 1, Skill, Talent, Senjutsu, ClassSkill };

constexpr int retriesOfOneKind = 4, retriesBeforeWeapon = 10;

ActionKind drawActionKind(const ActionsManager& actions, Dice& dice)
{
    if (actions.character_skills_mc.empty())
        return ActionKind::Weapon;
    if (actions.character_talent_skills_mc.empty())
        return ActionKind::Skill;
    return ActionKind(int(ActionKind::Skill) + dice.randomInt(0, 3));
}

using SkillUse = bool (ActionsManager::*)(int index, Trigger trigger, bool selfOnly);

// A try costs a die even where there is nothing to draw from. Nobody uses what would kill them.
bool usesOneOf(const Skills& skills, SkillUse use, CharacterModel& character, bool selfOnly)
{
    const int index = character.fight.dice.indexIn(std::max<size_t>(skills.size(), 1));
    return !skills.empty() && skills[index] && skills[index]->isReady() &&
           character.actions_manager.lifeCostOf(*skills[index]) < character.health_manager.current_hp &&
           (character.actions_manager.*use)(index, Trigger::Plain, selfOnly);
}

// True if the turn has been used. A sleeping target is left to sleep.
bool triesAction(CharacterModel& character, ActionKind kind)
{
    ActionsManager& actions = character.actions_manager;
    const bool sleeping = character.targetIsSleeping();
    switch (kind) {
    case ActionKind::Weapon: break;
    case ActionKind::Skill:
        return usesOneOf(actions.character_skills_mc, &ActionsManager::onUseSkill, character, sleeping);
    case ActionKind::Talent:
        return usesOneOf(actions.character_talent_skills_mc, &ActionsManager::useTalentSkill, character, sleeping);
    case ActionKind::Senjutsu:
        return usesOneOf(actions.character_senjutsu_skills_mc, &ActionsManager::useSenjutsuSkill, character, sleeping);
    case ActionKind::ClassSkill:
        return actions.class_skill && actions.class_skill->isReady() && actions.onUseClassSkill(Trigger::Plain);
    }
    if (sleeping)
        actions.onChargeUsed(Trigger::Plain);
    else
        actions.onWeaponAttack(Trigger::Plain);
    return true;
}

} // namespace

// It keeps to the kind of action that it drew for a few tries, then draws afresh, and at last takes its weapon.
void CharacterModel::getAttack()
{
    std::optional<ActionKind> forced;
    for (int retries = 0;;) {
        ActionKind kind = drawActionKind(actions_manager, fight.dice);
        if (forced && retries <= retriesOfOneKind)
            kind = *forced;
        if (retries > retriesBeforeWeapon)
            kind = ActionKind::Weapon;

        getRandomTarget(fight, place.team);
        if (triesAction(*this, kind))
            return;

        const bool wasClassSkill = kind == ActionKind::ClassSkill;
        forced = wasClassSkill ? ActionKind::Weapon : kind;
        retries = wasClassSkill ? 0 : retries + 1;
    }
}

} // namespace combat
