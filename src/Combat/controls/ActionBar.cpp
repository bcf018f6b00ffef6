#include "Combat/controls/ActionBar.h"

#include "Combat/Battle.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"

#include <QtMath>

using combat::ActionsManager;
using combat::Trigger;

namespace {

constexpr int slotsOnAPage = 8, passiveSlots = 12;

} // namespace

ActionBar::ActionBar(Battle& battle, combat::CharacterModel& character, Clip art, BattleTooltip& tooltip)
    : clip(std::move(art)), battle(battle), character(character), actions(character.actions_manager), tooltip(tooltip),
      hasSagePage(clip["btn_senjutsu"].isVisible()), eventHandler(battle.main.runtime.sound), icons(battle.main)
{
    for (int place = 0; place < slotsOnAPage; ++place) {
        const Clip slot = clip.numbered("senjutsu_", place);
        sageSlotPlaces.emplace_back(slot.position(), QSizeF(slot.width(), slot.height()));
    }
    for (int enemy = 0; enemy < combat::slotsPerTeam; ++enemy)
        clip.numbered("enemyMcInfo_", enemy).hide();
    hideSenjutsu();
    addButtonListeners();

    fillSlots(actions.character_skills_mc, "skill", &ActionsManager::onUseSkill);
    fillSlots(actions.character_talent_skills_mc, "talent", &ActionsManager::useTalentSkill);
    fillSlots(actions.senjutsu_icons, "senjutsu", &ActionsManager::useSenjutsuSkill);
    fillSlot(actions.specialclass_icon, "special-class", [this] { actions.onUseClassSkill(Trigger::Click); });
    clip["btnClassSkill_1"].setVisible(bool(actions.specialclass_icon));
    fillPassiveBoard();
    fadeEmptySlots();
    hideBareShelf();
}

// ---- Choosing.

void ActionBar::onClick(const Clip& button, Scope::Action handler)
{
    eventHandler.addListener(button, Event::Click, [handler = std::move(handler)](Event&) { handler(); });
}

void ActionBar::addButtonListeners()
{
    const auto wire = [this](const char* name, void (ActionBar::*handler)()) {
        onClick(clip[name], [this, button = clip[name], handler] {
            if (isEnabled(button))
                (this->*handler)();
        });
    };
    wire("btnAttack", &ActionBar::onWeaponAttack);
    wire("btnCharge", &ActionBar::onChargeUsed);
    wire("btn_senjutsu", &ActionBar::toggleSenjutsu);
    wire("btn_ninjutsu", &ActionBar::toggleSenjutsu);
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
    if (controls.whoMayAct() != &character)
        return;
    action();
    if (controls.whoMayAct())
        return;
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
    if (!skill || skill->slot.isEmpty())
        return;
    const Clip slot = clip[skill->slot];
    skills.push_back(skill);
    showIcon(slot, skill->id);
    tooltip.explain(slot, character, skill->id,
                    kind == u"talent"          ? BattleTooltip::Talent
                    : kind == u"senjutsu"      ? BattleTooltip::Sage
                    : kind == u"special-class" ? BattleTooltip::Class
                                               : BattleTooltip::Plain);
    onClick(slot, [this, skill, kind, use] {
        if (actions.isEnabled(*skill))
            choose(kind, skill->id, use);
    });
}

void ActionBar::fillPassiveBoard()
{
    const auto place = [this](const std::vector<ActionsManager::Passive>& learned, BattleTooltip::Kind kind) {
        for (const ActionsManager::Passive& passive : learned) {
            if (passives.size() == passiveSlots)
                return;
            const Clip slot = clip.numbered("pass_", int(passives.size()));
            passives << passive.item_id;
            showIcon(slot, passive.item_id);
            tooltip.explain(slot, character, passive.item_id, kind);
        }
    };
    place(actions.character_talent_passive_skills_mc, BattleTooltip::PassiveTalent);
    place(actions.character_senjutsu_passive_skills_mc, BattleTooltip::Sage);

    for (int unused = int(passives.size()); unused < passiveSlots; ++unused)
        clip.numbered("pass_", unused).hide();
    clip["starMC"].setVisible(!passives.isEmpty());
    clip["boardMC"].setVisible(!passives.isEmpty());
    clip["boardMC"].gotoAndStop(int(passives.size()));
    if (const QString bloodline = character.character_manager.getTalentType(1); !bloodline.isEmpty())
        icons.loadIconSWF("game", bloodline + "_logo", clip["bloodline_Logo"], bloodline + "_logo");
}

void ActionBar::showIcon(const Clip& slot, const QString& skillId)
{
    slot.setProperty("item_id", skillId);
    if (const Clip icon = battle.figures().iconOf(skillId))
        slot["holder"].add(icon);
}

void ActionBar::fadeEmptySlots()
{
    for (const Clip& slot : clip.children())
        if (slot.find("cdTxt") && slot.property("item_id").isMissing())
            slot.setAlpha(0.22);
}

// The upper row appears with the first talent, class or sage mode.
void ActionBar::hideBareShelf()
{
    const auto isOnShelf = [](const QString& slot) {
        return slot.startsWith(u"bl_") || slot.startsWith(u"se_") || slot == u"btnClassSkill_1";
    };
    if (hasSagePage || std::ranges::any_of(skills, isOnShelf, &combat::Skill::slot))
        return;
    for (const Clip& part : clip.children())
        if (part.name() == u"shelf" || isOnShelf(part.name()))
            part.hide();
}

void ActionBar::refresh()
{
    for (const auto& skill : skills) {
        const Clip slot = clip[skill->slot];
        const int turns = actions.shownCooldown(*skill);
        const bool isDimmed = actions.isDimmed(*skill);
        enableButton(slot["holder"], !isDimmed);
        slot["wash"].setVisible(isDimmed); // many talents are nearly grey as they are
        slot["cdTxt"].setText(turns > 0 ? QString::number(turns) : QString());
    }
    for (int place = 0; place < passives.size(); ++place)
        enableButton(clip.numbered("pass_", place)["holder"], !actions.isPassiveDimmed(passives[place]));
    for (const char* button : {"btnAttack", "btnCharge"})
        enableButton(clip[button], actions.areWeaponAndChargeEnabled());
    for (const char* button : {"btn_senjutsu", "btn_ninjutsu"})
        enableButton(clip[button], actions.areSageButtonsEnabled());
}

// ---- The page of sage skills, which lies on the back of the others.

void ActionBar::toggleSenjutsu()
{
    clip["senjutsu_1"].isVisible() ? hideSenjutsu() : showSenjutsu();
}

void ActionBar::hideSenjutsu()
{
    turning.stop();
    showPage(false);
}

void ActionBar::showSenjutsu()
{
    showPage(true);
    if (Character.senjutsu_animation)
        battle.clip.add(battle.clip["senjutsuTransition"]).gotoAndPlay(2);
    turning = scope.tween(180, 0, 1000, Ease::QuadOut, [this](double degrees) { turnSageSlots(degrees); });
}

void ActionBar::showPage(bool ofSageSkills)
{
    clip["btn_senjutsu"].setVisible(hasSagePage && !ofSageSkills);
    clip["btn_ninjutsu"].setVisible(ofSageSkills);
    for (int place = 0; place < slotsOnAPage; ++place) {
        clip.numbered("skill_", place).setVisible(!ofSageSkills);
        clip.numbered("senjutsu_", place).setVisible(ofSageSkills);
    }
}

// Each about its own upright axis.
void ActionBar::turnSageSlots(double degrees)
{
    const double share = std::cos(qDegreesToRadians(degrees));
    for (int place = 0; place < slotsOnAPage; ++place) {
        const QRectF& rest = sageSlotPlaces[place];
        clip.numbered("senjutsu_", place)
            .setMatrix({share, 0, 0, 1, rest.x() + rest.width() * (1 - share) / 2, rest.y()});
    }
}
