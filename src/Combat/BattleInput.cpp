// What the player can do on the scene itself: keys, the choice of a target, and the buttons around the field.
#include "Combat/Battle.h"

#include "Combat/Hooks.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/flow/Rolls.h"
#include "platform/display/Stage.h"
#include "village/UI_Option.h"

using combat::Place;
using combat::slotsPerTeam;
using combat::Team;

void Battle::wireInput()
{
    for (int slot = 0; slot < slotsPerTeam; ++slot)
        onClick(getObjectHolder({Team::Enemy, slot}), &Battle::onTargetChange, slot);
    onClick(clip["btn_WorldChat"], [this] { openPanel(world_chat, "Panels.WorldChat"); });
    onClick(clip["btn_UI_Gear"], &Battle::onOpenGear);
    onClick(clip["btnOption"], &Battle::openSettings);
    onClick(clip["logo"], &Battle::hideUI);
    scope.on(Stage::current().root, Event::KeyDown, [this](Event& key) { onKeyDown(key); });
}

// Whoever has the chat open is writing, also where the cursor has left its field. An ambush run keeps its last battle,
// off the stage.
void Battle::onKeyDown(const Event& key)
{
    const bool isChatOpen = world_chat && !world_chat->isClosed();
    if (isChatOpen || SenjutsuInfo::typingKey(key) || !clip.isOnStage())
        return;
    switch (key.key) {
    case Qt::Key_H: return field->toggleHpText();
    case Qt::Key_C: return hideUI();
    case Qt::Key_Tab: return combat::cycleTarget(*match);
    default: return playerControls->onKeyDown(key.key);
    }
}

void Battle::onTargetChange(int slot)
{
    if (match->isMainPlayerOrControllable(match->agility_bar_manager.ambush))
        combat::chooseTarget(*match, slot);
}

// The target comes forward, but not in front of whoever is acting.
void Battle::targetChanged()
{
    for (int slot = 0; slot < slotsPerTeam; ++slot)
        getObjectHolder({Team::Enemy, slot})["targetArrow"].gotoAndStop("idle");
    if (!match->vars.MATCH_RUNNING)
        return;
    const Place target{Team::Enemy, match->vars.MASTER_PLAYER_TARGET};
    getObjectHolder(target)["targetArrow"].gotoAndPlay("show");
    handleObjectLayers(target);
    if (match->attacker_model)
        handleObjectLayers(match->attacker_model->place);
}

Clip Battle::getObjectHolder(Place place) const
{
    const QString side = place.team == Team::Player ? "char" : "enemy";
    return clip.numbered(side + (place.isPet ? "PetMc_" : "Mc_"), place.slot);
}

std::vector<Clip> Battle::slotHolders() const
{
    std::vector<Clip> holders;
    for (const Team team : {Team::Player, Team::Enemy})
        for (int slot = 0; slot < slotsPerTeam; ++slot)
            for (const bool isPet : {false, true})
                holders.push_back(getObjectHolder({team, slot, isPet}));
    std::ranges::sort(holders, {}, [this](const Clip& holder) { return clip.indexOf(holder); });
    return holders;
}

// A pet stands nearer to the player than its master, who would hide it.
void Battle::handleObjectLayers(Place place)
{
    raiseHolder(getObjectHolder(place));
    raiseHolder(getObjectHolder(place.pet()));
}

void Battle::raiseHolder(const Clip& holder)
{
    clip.addAt(holder, clip.indexOf(slotHolders().back()));
}

// The item button comes back only in a turn in which an item can be used.
void Battle::hideUI()
{
    showGUI = !showGUI;
    for (const char* part : {"char_hpcp", "atbBar", "teamMc", "teamTxt", "rekrut", "woodFrame", "btn_WorldChat",
                             "btnOption", "versionTxt"})
        clip[part].setVisible(showGUI);
    for (int slot = 0; slot < slotsPerTeam; ++slot)
        getObjectHolder({Team::Enemy, slot})["targetArrow"].setVisible(showGUI);
    field->showPlates(showGUI);
    clip["btn_UI_Gear"].setVisible(showGUI && playerControls->offersItems());
}

void Battle::openPanel(std::shared_ptr<Screen>& panel, const QString& name)
{
    if (panel)
        panel->destroy();
    panel = main.loadPanel(name, true);
}

void Battle::onOpenGear()
{
    openPanel(gear, "Panels.Battle_UI_Gear");
}

void Battle::openSettings()
{
    openPanel(option, "Panels.UI_Option");
    if (const auto options = std::dynamic_pointer_cast<UI_Option>(option)) {
        options->panel["btn_change"].hide();
        options->setOnBattle();
    }
}
