/*
 * Explains what the pointer rests on in a battle. explain() ties a slot to a skill; rolling over
 * it leads to showTooltip(), which shows either a text card from cardOf() or, for one class skill,
 * the panel on the enemy. hideTooltip() takes away both, on rolling out or on a click on the
 * stage.
 */
#include "pvp/battle/PvPBattleTooltip.h"

#include "Combat/rules/actions/ActionsManager.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ToolTip.h"
#include "multiplayer/battle/SkillCards.h"
#include "platform/display/Stage.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"

namespace pvp {
namespace {

constexpr int skillsInSight = 4;

// "MAX" heals all there is.
QString effectLine(const Value& skill, int maxHp)
{
    // A skill with both fields shows its healing and not its damage. With maxHp 1200, "MAX" reads
    // as a heal of 1200.
    if (const Value heal = skill["skill_heal"]; !heal.isNone())
        return skillCards::healLine(heal == "MAX" ? Value(maxHp) : heal);
    return skill["skill_damage"].isNone() ? QString() : skillCards::damageLine(skill["skill_damage"]);
}

} // namespace

PvPBattleTooltip::PvPBattleTooltip(Battle& battle) : battle(battle)
{
    scope.on(Stage::current().root, Event::Click, [this](Event&) { hideTooltip(); });
}

void PvPBattleTooltip::explain(const Clip& slot, const QString& skillId, Kind kind)
{
    // skillId and kind are copied into the listener, since the caller's string may be gone when
    // the pointer comes.
    scope.on(slot, Event::RollOver, [=, this](Event& event) { showTooltip(event.current, skillId, kind); });
    scope.on(slot, Event::RollOut, [this](Event&) { hideTooltip(); });
}

void PvPBattleTooltip::showTooltip(const Clip& slot, const QString& skillId, Kind kind)
{
    const Fighter* owner = battle.fighter(combat::Team::Player);
    const Fighter* enemy = battle.fighter(combat::Team::Enemy);
    if (kind == Class && skillId == combat::INTELLIGENCE_CLASS) {
        if (enemy)
            showEnemy(*enemy);
    } else if (owner) {
        // The text tooltip is shared through battle.main, so this flag lets hideTooltip() close it
        // only after a card was shown from here.
        showsText = true;
        battle.main.tooltip().show(cardOf(*owner, skillId, kind), {.fixedWidth = 350, .isTitled = true}, slot);
    }
}

void PvPBattleTooltip::hideTooltip()
{
    battle.clip["actionBar.enemyMcInfo_0"].hide();
    if (std::exchange(showsText, false))
        battle.main.tooltip().hide();
}

// What a skill costs now is the server's to say. Until it has, the card shows what the record says.
QString PvPBattleTooltip::cardOf(const Fighter& owner, const QString& skillId, Kind kind) const
{
    const CharacterManager& manager = owner.character_manager;
    // None until the server has sent a cost; orElse() below then falls back to the record's, for a
    // talent the one at the fighter's level.
    const Value cost = owner.actions.getCooldownInfo(skillId)["cost"];
    const Value talent = TalentSkillLevel.getCopy(skillId, manager.getTalentLevel(skillId));
    switch (kind) {
    case Talent: {
        const Value atLevel = combat::talentAtLevel(talent, manager.getLevel());
        return skillCards::talent(atLevel, cost.orElse(atLevel["talent_skill_cp_cost"]));
    }
    case PassiveTalent: return skillCards::passiveTalent(talent);
    case Sage: return skillCards::sage(SenjutsuSkillLevel.getCopy(skillId, manager.getSenjutsuLevel(skillId)));
    case Class: {
        // Without an enemy the card is made with no target, so no HP is read.
        const Fighter* enemy = battle.fighter(combat::Team::Enemy);
        return skillCards::specialClass(skillId, manager.getLevel(),
                                        enemy
                                            ? std::optional(skillCards::Target{enemy->character_manager.getCurrentHP(),
                                                                               enemy->character_manager.getMaxHP()})
                                            : std::nullopt);
    }
    case Plain: break;
    }
    const Value skill = SkillLibrary.getSkillInfo(skillId);
    return skillCards::plain(skill, effectLine(skill, manager.getMaxHP()), cost.orElse(skill["skill_cp_cost"]));
}

// Of its skills it shows those that the server gives away.
void PvPBattleTooltip::showEnemy(const Fighter& enemy)
{
    const CharacterManager& manager = enemy.character_manager;
    const Clip panel = battle.clip["actionBar.enemyMcInfo_0"];
    const Value skills = manager.getEnemyRandomSkills();
    const QStringList ids = skills.keys();
    panel["txt_name"].setText(manager.getName());
    skillCards::showPools(panel, manager.getCurrentHP(), manager.getMaxHP(), manager.getCurrentCP(),
                          manager.getMaxCP());
    panel["plate"].gotoAndStop(ids.isEmpty() ? "pools" : "skills");
    // With two skills, skill_1 and skill_2 show and the other two are hidden; a fifth skill would
    // have no slot.
    for (int place = 0; place < skillsInSight; ++place) {
        const Clip slot = panel.numbered("skill_", place + 1);
        slot.setVisible(place < ids.size());
        if (!slot.isVisible())
            continue;
        const QString& id = ids[place];
        const int turns = skills[id].toInt();
        slot["cdTxt"].setText(turns > 0 ? QString::number(turns) : QString());
        // The icon loads only when the slot's skill changes. The turns above are written before
        // this test, since they change while the skill stays.
        if (slot.property("item_id").toString() == id)
            continue;
        slot.setProperty("item_id", id);
        battle.icons.loadIconSWF("skills", id, slot["holder"]);
    }
}

} // namespace pvp
