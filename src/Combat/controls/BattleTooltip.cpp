/*
 * Shows a card for the slot under the pointer, or panels about the enemies for the Intelligence
 * class. explain ties a slot's roll over to showTooltip and its roll out to hideTooltip. The card
 * is built anew at each roll over from the owner's level, costs and target, so it is current when
 * it opens. showsText and enemyPanels record what is open, and hideTooltip closes just that.
 */
#include "Combat/controls/BattleTooltip.h"

#include "Combat/Battle.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ToolTip.h"
#include "multiplayer/battle/CharacterModelBase.h"
#include "multiplayer/battle/SkillCards.h"
#include "platform/display/Stage.h"

using combat::CharacterModel;

namespace {

constexpr int skillsGivenAway = 4;

QString talentCard(CharacterModel& owner, const Value& talent)
{
    return skillCards::talent(talent, owner.health_manager.getSkillCpAmount(talent));
}

QString classCard(CharacterModel& owner, const QString& id)
{
    // Stays empty when there is no enemy to target, and the card is then made without one's life.
    std::optional<skillCards::Target> target;
    if (const combat::Fighter* enemy = owner.fight.targetOf(combat::Team::Player))
        target = {enemy->health_manager.current_hp, enemy->health_manager.getMaxHP()};
    return skillCards::specialClass(id, owner.getLevel(), target);
}

QString cardOf(CharacterModel& owner, const QString& id, BattleTooltip::Kind kind)
{
    switch (kind) {
    case BattleTooltip::Talent: return talentCard(owner, combat::talentAtLevel(owner.talent(id), owner.getLevel()));
    case BattleTooltip::PassiveTalent: return skillCards::passiveTalent(owner.talent(id));
    case BattleTooltip::Class: return classCard(owner, id);
    case BattleTooltip::Sage: return skillCards::sage(owner.senjutsu(id));
    case BattleTooltip::Plain: break;
    }
    const Value skill = SkillLibrary.getSkillInfo(id);
    return skillCards::plain(skill, skillCards::damageLine(skill["skill_damage"]),
                             owner.health_manager.getSkillCpAmount(skill));
}

} // namespace

BattleTooltip::BattleTooltip(Battle& battle) : battle(battle)
{
    // A click that reaches the root closes the tooltip without waiting for the pointer to leave
    // the slot.
    scope.on(Stage::current().root, Event::Click, [this](Event&) { hideTooltip(); });
}

void BattleTooltip::explain(const Clip& slot, CharacterModel& owner, const QString& skillId, Kind kind)
{
    // The owner is held by reference and must outlive the listener; the id and the kind are
    // copied.
    scope.on(slot, Event::RollOver,
             [this, &owner, skillId, kind](Event& event) { showTooltip(event.current, owner, skillId, kind); });
    scope.on(slot, Event::RollOut, [this](Event&) { hideTooltip(); });
}

void BattleTooltip::showTooltip(const Clip& slot, CharacterModel& owner, const QString& skillId, Kind kind)
{
    // No text opens on this path, so showsText isn't set and the panels alone need hiding.
    if (kind == Class && skillId == combat::INTELLIGENCE_CLASS) {
        for (combat::Fighter* enemy : owner.fight.enemy_team_players)
            showEnemy(slot.parent().numbered("enemyMcInfo_", enemy->place.slot), *enemy);
        return;
    }
    showsText = true;
    battle.main.tooltip().show(cardOf(owner, skillId, kind), {.fixedWidth = 350, .isTitled = true}, slot);
}

void BattleTooltip::hideTooltip()
{
    // The list is emptied as it is taken, so a roll out that follows a click finds nothing left to
    // hide.
    for (const Clip& panel : std::exchange(enemyPanels, {}))
        panel.hide();
    // The main tooltip is hidden only if this object opened it.
    if (std::exchange(showsText, false))
        battle.main.tooltip().hide();
}

void BattleTooltip::showEnemy(const Clip& panel, combat::Fighter& enemy)
{
    const combat::HealthManager& pools = enemy.health_manager;
    enemyPanels.push_back(panel);
    panel["txt_name"].setText(battle.clip.numbered("enemyMc_", enemy.place.slot)["nameTxt"].text());
    skillCards::showPools(panel, pools.current_hp, pools.getMaxHP(), pools.current_cp, pools.max_cp);
    for (int place = 0; place < skillsGivenAway; ++place) {
        const Clip slot = panel.numbered("skill_", place + 1);
        // Hidden first because the panel is used again: handleRandomSkill shows just the slots it
        // fills, and an enemy that is no character fills none.
        slot.hide();
        if (enemy.isCharacter())
            handleRandomSkill(*enemy.asCharacter(), slot, place);
    }
    // Places are filled from the first, so skill_1 tells whether there are any.
    panel["plate"].gotoAndStop(panel["skill_1"].isVisible() ? "skills" : "pools");
}

// Which skills an enemy gives away is drawn once a battle.
void BattleTooltip::handleRandomSkill(CharacterModel& enemy, const Clip& slot, int place)
{
    const combat::Skills& skills = enemy.actions_manager.character_skills_mc;
    std::vector<int>& order = random_skills[enemy.place.slot];
    if (order.empty())
        order = CharacterModelBase::getRandomSequence(0, int(skills.size()) - 1);
    // An order of three places leaves skill_4 hidden.
    if (place >= std::ssize(order))
        return;

    const combat::Skill& skill = *skills[order[place]];
    slot.show();
    slot["cdTxt"].setText(skill.isReady() ? QString() : QString::number(skill.cooldown));
    // An icon is looked up only for an empty holder, so later looks reuse the one already there.
    if (const Clip icon = slot["holder"].childCount() == 0 ? battle.figures().iconOf(skill.id) : Clip())
        slot["holder"].add(icon);
}
