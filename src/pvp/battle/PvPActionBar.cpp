/*
 * Turns the player's clicks into battle actions and keeps the skill slots filled and their
 * cooldowns shown. Nearly every click ends in choose(), which sends the action, tells the handler
 * to wait for the server and hides the bar. Skills arrive one at a time as their movies load;
 * fill() puts each into its slot and remembers it in slotOf, through which later cooldowns find it
 * again. The bar's visibility doubles as the sign that a choice is still open.
 */
#include "pvp/battle/PvPActionBar.h"

#include "Combat/rules/actions/ActionsManager.h"
#include "Combat/rules/flow/FollowUps.h"
#include "app/popups/Notices.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleHandler.h"

namespace pvp {
namespace {

constexpr int equippedSlots = 8, scrollMarks = 5;

} // namespace

PvPActionBar::PvPActionBar(Fighter& fighter)
    : clip(fighter.battle.clip["actionBar"]), fighter(fighter), gearButton(fighter.battle.clip["btn_UI_Gear"]),
      sageButton(fighter.battle.clip["char_hpcp.btn_activate_senjutsu"]),
      eventHandler(fighter.battle.main.runtime.sound),
      board(clip, fighter.battle.clip, fighter.character_manager.isSage())
{
    clip.hide();
    addButtonListeners();
    board.showBloodline(fighter.battle.icons, fighter.character_manager.getTalentType(1));
    updateSageModeButton();
    updateScrollsDisplay();
}

void PvPActionBar::onClick(const Clip& button, Scope::Action handler)
{
    eventHandler.addListener(button, Event::Click, [handler = std::move(handler)](Event&) { handler(); });
}

void PvPActionBar::addButtonListeners()
{
    onClick(clip["btnAttack"], [this] { choose("weapon"); });
    onClick(clip["btnCharge"], [this] { choose("charge"); });
    onClick(clip["btnDodge"], [this] { onDodgeTurn(); });
    onClick(clip["btnRun"], [this] { onRun(); });
    for (const char* button : {"btn_senjutsu", "btn_ninjutsu"})
        onClick(clip[button], [this] { board.toggleSenjutsu(); });
    // These listeners are attached before any skill has loaded, so the id is read from the slot at
    // the click. While there is none, onUseSkill() shows a message and sends nothing.
    for (int slot = 0; slot < equippedSlots; ++slot) // a skill may still be on its way
        onClick(clip.numbered("skill_", slot),
                [this, button = clip.numbered("skill_", slot)] { onUseSkill(button.property("item_id").toString()); });
}

void PvPActionBar::showActionBar()
{
    clip.show();
    gearButton.show();
}

void PvPActionBar::hideActionBar()
{
    clip.hide();
    gearButton.hide();
    fighter.battle.clip["atk_turnTimerTxt"].hide();
    fighter.battle.tooltip().hideTooltip();
}

// ---- Choosing.

// Without a connection it would wait for one, and strike in a later turn.
void PvPActionBar::choose(const QString& action, const Value& fields)
{
    // Returning here leaves the bar visible, so the player can choose again once the connection is
    // back.
    if (!PvPSocket.connected())
        return fighter.battle.main.showMessage("The connection is lost. One moment.");
    fighter.battle.send("Battle.action." + action, fields);
    fighter.battle.handler().awaitServer();
    hideActionBar();
}

void PvPActionBar::onUseSkill(const QString& skillId)
{
    if (skillId.isEmpty())
        return fighter.battle.main.showMessage("Jutsu belum termuat, coba lagi.");
    choose("skill", Value::record({{"skill_id", skillId}}));
}

void PvPActionBar::onDodgeTurn()
{
    choose("dodge");
    // choose() hides the bar only after sending. If it is still visible, the connection was
    // missing and the turn's timer must go on.
    if (!clip.isVisible()) // it has been sent
        fighter.battle.handler().pauseTurnTimer();
}

void PvPActionBar::onRun()
{
    // The connection is checked in choose(), after the player has confirmed, not when the question
    // is opened.
    showScreen<Confirmation>(fighter.battle.clip, fighter.battle.main, "Are you sure you want to run?",
                             scope.guard([this] { choose("run"); }));
}

void PvPActionBar::useSageMode()
{
    // The sage button lies in the main panel, outside the bar's clip, and stays there when the bar
    // is hidden. Without this check it could send a skill after the choice has been made.
    if (clip.isVisible())
        onUseSkill(combat::SAGE_MODE_SKILL.toString());
}

void PvPActionBar::updateSageModeButton()
{
    const CharacterManager& manager = fighter.character_manager;
    // The button works only for a sage whose SP is full: with a maximum of 100, 99 leaves it
    // disabled. It has to be updated again whenever SP changes.
    if (manager.isSage() && manager.getCurrentSP() >= manager.getMaxSP())
        eventHandler.initButton(sageButton, [this] { useSageMode(); });
    else
        eventHandler.initButtonDisable(sageButton);
}

// ---- The slots.

void PvPActionBar::addSkill(int slot, const QString& id, const Clip& icon)
{
    // Slots run from 0 to 7; a skill with a higher number gets no place on the bar.
    if (slot < equippedSlots)
        fill("skill_" + QString::number(slot), id, icon, PvPBattleTooltip::Plain);
}

void PvPActionBar::addTalent(const QString& id, const Clip& icon, bool isSecret)
{
    // Both kinds count on through one range of eight: bl_0 to bl_3 for the ordinary talents, se_4
    // to se_7 for the secret ones.
    addToRow(isSecret ? "se_" : "bl_", isSecret ? 4 : 0, 4, id, icon, PvPBattleTooltip::Talent);
}

void PvPActionBar::addSenjutsu(const QString& id, const Clip& icon)
{
    addToRow("senjutsu_", 0, 8, id, icon, PvPBattleTooltip::Sage);
}

void PvPActionBar::addClassSkill(const QString& id, const Clip& icon)
{
    const QString slot = "btnClassSkill_1";
    fill(slot, id, icon, PvPBattleTooltip::Class);
    // The intelligence class is shown with its tooltip but gets no click, so it can't be chosen.
    if (id != combat::INTELLIGENCE_CLASS)
        onClick(clip[slot], [this, id] { onUseSkill(id); });
}

void PvPActionBar::addPassive(const QString& id, const Clip& icon, PvPBattleTooltip::Kind kind)
{
    if (const Clip slot = board.addPassive(id, icon))
        fighter.battle.tooltip().explain(slot, id, kind);
}

// One for whom the row has no room left can still be played, but not chosen.
void PvPActionBar::addToRow(const QString& prefix, int first, int count, const QString& id, const Clip& icon,
                            PvPBattleTooltip::Kind kind)
{
    // The first slot without an item_id is taken, so the row fills in the order in which the
    // movies arrive. The click is bound to the id here, as the slot is known to be filled.
    for (int place = first; place < first + count; ++place) {
        const QString slot = prefix + QString::number(place);
        if (!clip[slot].property("item_id").isMissing())
            continue;
        fill(slot, id, icon, kind);
        return onClick(clip[slot], [this, id] { onUseSkill(id); });
    }
}

void PvPActionBar::fill(const QString& slot, const QString& id, const Clip& icon, PvPBattleTooltip::Kind kind)
{
    fighter.battle.tooltip().explain(board.fill(slot, id, icon), id, kind);
    // The slot must be recorded before showCooldown(), which looks it up. The call is needed
    // because the server's cooldowns may have come before this skill's movie.
    slotOf[id] = slot;
    showCooldown(id);
}

void PvPActionBar::showCooldowns()
{
    // keys() is a copy, so the lookups in showCooldown() can't disturb the loop.
    for (const QString& id : slotOf.keys())
        showCooldown(id);
}

// A skill of which the server says nothing stays as it is.
void PvPActionBar::showCooldown(const QString& id)
{
    const Value turns = fighter.actions.getCooldownInfo(id)["cd"];
    // Any number but 0 counts as cooling down, including the -1 that has no end. A 0 is passed on
    // too, which clears the mark of a skill that is ready again.
    if (!turns.isNone())
        SkillBoard::showCooldown(clip[slotOf[id]], turns.toInt(), turns.toInt() != 0);
}

// The last one, used, still shows as used. Where none are allowed there is nothing to show.
void PvPActionBar::updateScrollsDisplay()
{
    const Clip display = fighter.battle.clip["scrollDisplayMc_0"];
    // The display is only ever shown here, never hidden, so it stays when the count falls to 0.
    if (fighter.character_manager.getScrolls() > 0)
        display.show();
    // With 3 scrolls, marks 1 to 3 stand on frame 1 and marks 4 and 5 on frame 2.
    for (int mark = 1; mark <= scrollMarks; ++mark)
        display.numbered("scroll_", mark).gotoAndStop(mark <= fighter.character_manager.getScrolls() ? 1 : 2);
}

} // namespace pvp
