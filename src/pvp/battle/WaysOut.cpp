// The rest of PvPBattleHandler: how a live battle ends, and what opens over it.
#include "Combat/controls/Battle_UI_Gear.h"
#include "Storage/Character.h"
#include "app/CatchUp.h"
#include "app/popups/Notices.h"
#include "pvp/Hub.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPActionBar.h"
#include "pvp/battle/PvPBattleHandler.h"
#include "pvp/battle/PvPBattleLoader.h"
#include "pvp/battle/PvPBattleManager.h"
#include "village/UI_Option.h"

namespace pvp {

// ---- The end.

void PvPBattleHandler::onBattleEnded(const Value& record)
{
    // A record without an id is taken to mean this battle; one that names another is ignored.
    // While the result is open, a second report changes nothing.
    const QString id = record["battle_id"].toString();
    if (result.lock() || (!id.isEmpty() && id != battle.vars.battleId))
        return;
    // Set before anything is closed or shown: from here on leave() no longer tells the server of a
    // flight, and onBattleGone() stays silent.
    hasEnded = true;
    battle.vars.matchRunning = false;
    battle.hub.spectatorMode = false;
    battle.loader().stopWaiting();
    clearPending();
    flush();
    stopTurnTimer();
    // Before the result opens, so that no question about leaving and no item panel is left beside
    // it.
    closePopups();
    if (PvPActionBar* bar = battle.actionBar())
        bar->hideActionBar();
    if (Fighter* winner = battle.fighterWithId(record["id"]))
        winner->model.act("win");
    result = battle.main.openPopup("Popups.PvPBattleResult", record);
    if (record["level_up"].toBool())
        battle.main.levelUp();
}

void PvPBattleHandler::onBattleGone(const Value& notice)
{
    // After a regular end the result stays, and the player leaves by himself. Only a battle that
    // vanishes without one is closed here, with the server's message or the default text.
    if (std::exchange(hasEnded, true))
        return;
    const QString message = notice["message"].toString();
    battle.main.showMessage(message.isEmpty() ? "Battle sudah selesai." : message);
    PvPBattleManager.endBattle();
}

void PvPBattleHandler::confirmLeave()
{
    // A second click while the question is open doesn't stack another.
    if (!confirmation.lock())
        confirmation =
            showScreen<Confirmation>(battle.main.loader, battle.main, "Are you sure you want to leave the battle?",
                                     scope.guard([this] { leave(); }));
}

void PvPBattleHandler::leave()
{
    // Three ways out: a spectator of a running battle goes through the hub, a fighter in one first
    // sends that he runs, and after the end the battle is just closed. The message has to go out
    // before endBattle().
    if (battle.isSpectator && !hasEnded)
        return battle.hub.leaveSpectatorMode();
    if (!hasEnded)
        battle.send("Battle.action.run");
    PvPBattleManager.endBattle();
}

void PvPBattleHandler::closePopups()
{
    // Popups that were never opened or are already gone don't lock and are passed over.
    for (const auto& popup : {confirmation, gear, options})
        if (const auto open = popup.lock())
            open->destroy();
}

// ---- Items. The server of the battle takes what is used; a refusal leaves the player the item.

bool PvPBattleHandler::mayChoose() const
{
    // A player may choose only with a bar that is visible, in his own turn and with a live
    // connection. A true result also promises that actionBar() isn't null, which useItem() relies
    // on.
    const PvPActionBar* bar = battle.actionBar();
    return bar && turnOwner == battle.ownId && bar->clip.isVisible() && PvPSocket.connected();
}

void PvPBattleHandler::openItems()
{
    if (!mayChoose())
        return;
    if (const auto open = gear.lock())
        open->destroy();
    const auto panel = std::dynamic_pointer_cast<Battle_UI_Gear>(battle.main.loadPanel("Panels.Battle_UI_Gear", true));
    gear = panel;
    if (panel)
        panel->onItemUse = scope.guard([this](const BattleAnimationEvent& event) { useItem(event.id); });
}

void PvPBattleHandler::useItem(const QString& itemId)
{
    // Asked again, because the turn may have passed since the panel was opened.
    if (!mayChoose())
        return battle.main.showMessage("You can not use an item now.");
    // Only remembered here. The item leaves the storage in takeUsedItem(), or askForUsedItem()
    // clears the note.
    usedItem = itemId;
    battle.send("Battle.action.scroll", Value::record({{"scroll_id", itemId}}));
    battle.actionBar()->hideActionBar();
    pauseTurnTimer();
    awaitServer();
}

void PvPBattleHandler::takeUsedItem()
{
    // Emptied as it is read, so a second call can't remove another item.
    const QString item = std::exchange(usedItem, {});
    if (item.isEmpty())
        return;
    Character.removeConsumables(item, 1);
    Call{.request = {"CharacterService.useBattleItem", asPlayerKeyFirst(item)},
         .isChange = true,
         .cover = CatchUp::Unseen}
        .send(battle.main);
}

// The answer is lost, so nobody here knows whether it has been taken.
void PvPBattleHandler::askForUsedItem()
{
    // Clearing the note also keeps a later takeUsedItem() from removing the item on a guess.
    if (!std::exchange(usedItem, {}).isEmpty())
        battle.main.catchUp().ask();
}

void PvPBattleHandler::openOptions()
{
    const auto panel = std::dynamic_pointer_cast<UI_Option>(battle.main.loadPanel("Panels.UI_Option", true));
    options = panel;
    if (!panel)
        return;
    panel->setOnBattle();
    for (const char* button : {"btn_change", "btn_logout", "btn_ManageData"})
        panel->panel[button].hide();
}

} // namespace pvp
