/*
 * Turns clicks on one character's bar into actions of that character. The constructor wires the
 * fixed buttons and fills the slots with skills and passives. Weapon, charge, skip and skills all
 * go through choose, which checks whose turn it is, lets the ActionsManager act and notes what was
 * accepted. refresh then brings cooldowns and buttons into line with the state of the
 * ActionsManager, which holds the rules; the bar keeps just the lists of what it has placed.
 */
#include "Combat/controls/ActionBar.h"

#include "Combat/Battle.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"

using combat::ActionsManager;
using combat::Trigger;

namespace {

// The scene takes the page's button from a player who is no sage yet. A friend has a page if there is anything on it.
bool hasSagePage(const combat::CharacterModel& character, const Clip& art)
{
    return character.place == combat::mainPlayer ? art["btn_senjutsu"].isVisible()
                                                 : !character.actions_manager.senjutsu_icons.empty();
}

} // namespace

ActionBar::ActionBar(Battle& battle, combat::CharacterModel& character, const Clip& art, BattleTooltip& tooltip)
    : clip(art), battle(battle), character(character), actions(character.actions_manager), tooltip(tooltip),
      board(art, battle.clip, hasSagePage(character, art)), eventHandler(battle.main.runtime.sound), icons(battle.main)
{
    addButtonListeners();
    fillSlots(actions.character_skills_mc, "skill", &ActionsManager::onUseSkill);
    fillSlots(actions.character_talent_skills_mc, "talent", &ActionsManager::useTalentSkill);
    fillSlots(actions.senjutsu_icons, "senjutsu", &ActionsManager::useSenjutsuSkill);
    // There is a single class skill, so its action takes no index as the lists do.
    fillSlot(actions.specialclass_icon, "special-class", [this] { actions.onUseClassSkill(Trigger::Click); });
    fillPassiveBoard();
}

// ---- Choosing.

void ActionBar::onClick(const Clip& button, Scope::Action handler)
{
    eventHandler.addListener(button, Event::Click, [handler = std::move(handler)](Event&) { handler(); });
}

void ActionBar::addButtonListeners()
{
    const auto wire = [this](const char* name, const Scope::Action& handler) {
        // Whether the button is enabled is asked at the click and not here, since refresh changes
        // it during the battle.
        onClick(clip[name], [button = clip[name], handler] {
            if (isEnabled(button))
                handler();
        });
    };
    wire("btnAttack", [this] { onWeaponAttack(); });
    wire("btnCharge", [this] { onChargeUsed(); });
    // Both buttons turn the same page over, one on either side.
    wire("btn_senjutsu", [this] { board.toggleSenjutsu(); });
    wire("btn_ninjutsu", [this] { board.toggleSenjutsu(); });
    // Passing is wired without the test for an enabled button, so it stays possible while the
    // others are greyed out. That it is this character's turn is still checked in choose.
    onClick(clip["btnDodge"], [this] { choose("skip", {}, [this] { actions.onDodgeTurn(Trigger::Click); }); });
}

void ActionBar::onWeaponAttack()
{
    choose("weapon", {}, [this] { actions.onWeaponAttack(Trigger::Click); });
}

void ActionBar::onChargeUsed()
{
    choose("charge", {}, [this] { actions.onChargeUsed(Trigger::Click); });
}

// An action that is refused leaves the turn open, and isn't noted.
void ActionBar::choose(const QString& kind, const QString& skillId, const Scope::Action& action)
{
    const PlayerControls& controls = battle.controls();
    // A click on the bar of somebody whose turn it isn't does nothing.
    if (controls.whoMayAct() != &character)
        return;
    action();
    // Whether the action was accepted shows in the turn: if somebody may still act, it was
    // refused. An attack that goes through closes the turn and is noted as "weapon".
    if (controls.whoMayAct())
        return;
    // A skill adds its id under a second key; weapon, charge and skip have the kind alone.
    Value entry = Value::record({{"_", kind}});
    if (!skillId.isEmpty())
        entry.set("__", skillId);
    Character.battle_logs.push(entry);
}

// ---- The slots.

void ActionBar::fillSlots(const combat::Skills& list, const QString& kind, Use use)
{
    for (int index = 0; index < std::ssize(list); ++index)
        fillSlot(list[index], kind, [this, use, index] { (actions.*use)(index, Trigger::Click, false); });
}

void ActionBar::fillSlot(const std::shared_ptr<combat::Skill>& skill, const QString& kind, Scope::Action use)
{
    // Neither an empty entry nor a skill without a slot gets a button, and refresh doesn't see it
    // either, because it isn't added to the list.
    if (!skill || skill->slot.isEmpty())
        return;
    const Clip slot = board.fill(skill->slot, skill->id, battle.figures().iconOf(skill->id));
    skills.push_back(skill);
    tooltip.explain(slot, character, skill->id,
                    kind == u"talent"          ? BattleTooltip::Talent
                    : kind == u"senjutsu"      ? BattleTooltip::Sage
                    : kind == u"special-class" ? BattleTooltip::Class
                                               : BattleTooltip::Plain);
    // The skill is held by the handler, so it lives as long as the click can come. Whether it can
    // be used is asked at the click, as cooldowns change from turn to turn.
    onClick(slot, [this, skill, kind, use] {
        if (actions.isEnabled(*skill))
            choose(kind, skill->id, use);
    });
}

void ActionBar::fillPassiveBoard()
{
    const auto place = [this](const std::vector<ActionsManager::Passive>& learned, BattleTooltip::Kind kind) {
        for (const ActionsManager::Passive& passive : learned) {
            const Clip slot = board.addPassive(passive.item_id, battle.figures().iconOf(passive.item_id));
            // No slot means that the rest of this list is left out. The other list is still tried.
            if (!slot)
                return;
            // Noted in the order of placing, because refresh takes the entry at n for the clip
            // "pass_n". A passive without a slot must not get in.
            passives << passive.item_id;
            tooltip.explain(slot, character, passive.item_id, kind);
        }
    };
    place(actions.character_talent_passive_skills_mc, BattleTooltip::PassiveTalent);
    place(actions.character_senjutsu_passive_skills_mc, BattleTooltip::Sage);
    board.showBloodline(icons, character.character_manager.getTalentType(1));
}

// Changes looks only and uses nothing up, so it can be repeated. Weapon and charge share one
// answer and the two page buttons another; the button for passing isn't touched.
void ActionBar::refresh()
{
    for (const auto& skill : skills)
        SkillBoard::showCooldown(clip[skill->slot], actions.shownCooldown(*skill), actions.isDimmed(*skill));
    for (int place = 0; place < passives.size(); ++place)
        enableButton(clip.numbered("pass_", place)["holder"], !actions.isPassiveDimmed(passives[place]));
    for (const char* button : {"btnAttack", "btnCharge"})
        enableButton(clip[button], actions.areWeaponAndChargeEnabled());
    for (const char* button : {"btn_senjutsu", "btn_ninjutsu"})
        enableButton(clip[button], actions.areSageButtonsEnabled());
}
