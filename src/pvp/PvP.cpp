/*
 * Ties the connection, the lobby, the room and the battle together on one screen. Server events
 * arrive through `listen`: a room's record goes to `goToRoom`, a battle's to `startBattle`, and
 * both clear the lobby away first. `goToLobby` and `comeOutOfRoom` lead back. Apart from that, the
 * statistics request fills the record board, the player's card and the news. Losing and regaining
 * the connection runs through `disconnectState`, `reconnect` and `connectedState`, which renews
 * the listeners.
 */
#include "pvp/PvP.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/CatchUp.h"
#include "pvp/BattleHistory.h"
#include "pvp/BattleRoom.h"
#include "pvp/BugReport.h"
#include "pvp/PvPSocket.h"
#include "pvp/Standing.h"
#include "pvp/battle/CharacterManager.h"
#include "pvp/battle/PvPBattleManager.h"

namespace pvp {

PvP::PvP(Main& main)
    : Hub(main, "PvP"), battleHistory(makeScreen<BattleHistory>(main, clip["battleHistoryMC"])),
      bugReport(makeScreen<BugReport>(main, clip["reportBugMC"], notice)),
      room(makeScreen<BattleRoom>(main, clip["roomMC"], *this, matchMaking))
{
    failures.errorScreen = false;
    coverHub();
    wireButtons();
    getCharacterStats();

    // This has to come before the listeners and the lobby's activation, because `PvPSocket.on`
    // ignores a listener while there is no socket.
    PvPSocket.connect();
    PvPSocket.on("connect", scope, [this](const Value&) { connectedState(); });
    PvPSocket.on("disconnect", scope, [this](const Value&) { disconnectState(); });
    PvPSocket.on("error", scope, [this](const Value&) { onConnectionFailed(); });
    listen();
    lobby.activate();
}

// What a battle has brought may have been lost on the way, or have made a level.
void PvP::onDestroy()
{
    // The battle goes first, while the connection still exists; after `PvPSocket.destroy` whatever
    // it emitted would be dropped.
    PvPBattleManager.destroyBattle();
    PvPSocket.destroy();
    if (hasFought)
        main.catchUp().ask();
}

void PvP::wireButtons()
{
    // The connection is checked at the click, whatever the button looks like at that moment.
    const auto whileConnected = [this](const char* button, Main::Action handler) {
        onClick(clip[button], [handler] {
            if (PvPSocket.connected())
                handler();
        });
    };
    whileConnected("btn_quick", [this] { matchMaking.offerModes(); });
    whileConnected("btn_create", [this] { createRoom.open(getMissionIDs()); });
    whileConnected("btn_join", [this] { joinRoom.open(); });
    onClick(clip["btn_live"], [this] { liveMatches.open(); });
    onClick(clip["btn_battleHistory"], [this] { battleHistory->open(); });
    onClick(clip["btn_news"], [this] { news.show(); });
    onClick(clip["btn_reportBug"], [this] { bugReport->open(); });
    onClick(clip["btn_close"], &PvP::destroy);
    onClick(clip["btn_PvpShop"], [this] {
        main.loadPanel("Panels.PvpShop");
        destroy();
    });
    onClick(clip["btn_Leaderboard"], [this] { main.loadExternalSwfPanel("PvpLeaderboard"); });
    for (const QString panel : {"PvpHallOfFame", "PvpLeague", "PvpLeagueShop", "PvpMilestoneRewards"})
        onClick(clip["btn_" + panel], [this, panel] { main.loadExternalSwfPanel(panel); });
}

void PvP::getCharacterStats()
{
    ask("PvPService.getCharacterStats", asPlayer(), &PvP::showStats).otherwise([this](const Value& reply) {
        reportFailure(main, reply, failures);
        askAgainForStats();
    });
}

// Without them the record board is blank. One failure is told, and no more.
void PvP::askAgainForStats()
{
    constexpr int patience = 5'000;
    // Only one further attempt is ever pending. Each failure plans the next one 5 seconds later,
    // and a success ends the chain.
    nextAttempt.stop();
    nextAttempt = after(patience, [this] {
        ask("PvPService.getCharacterStats", asPlayer(), &PvP::showStats)
            .otherwise([this](const Value&) { askAgainForStats(); })
            .unseen();
    });
}

void PvP::showStats(const Value& reply)
{
    const Value stats = reply["data"];
    Character.character_pvp_point = stats["pvp_points"].toInt64();
    showStanding(clip, icons, stats);
    if (!PvPBattleManager.getBattle())
        lobby.takeCharacter(stats["character"]); // whom the last battle may have taken a level higher
    clip["matchSelectMC.payRuleTxt"].setText(stats["pay_rule"].toString());
    news.write(stats["pvp_version"].toString(), stats["pvp_news"].toString());
    if (stats["show_news"] == true)
        news.show();
}

// A connection that takes the place of a lost one knows none of the listeners. A battle goes on where it was.
void PvP::connectedState()
{
    reconnectTimer.stop();
    disconnectReason.clear();
    showConnection(true);
    // `listen` has already run in the constructor, but `on` replaces a scope's earlier listener,
    // so the first connection doesn't double anything.
    listen();
    notice.closeNotice();
    matchMaking.stop();
    // Below this the lobby would be activated and the room closed, beneath a battle that is still
    // running.
    if (PvPBattleManager.getBattle())
        return;
    lobby.activate();
    isFirstAttempt = false;
    // The first connection finds the flag false, sets it and returns. Any later one finds it true
    // and clears away the room and panels left from before.
    if (!std::exchange(wasConnected, true))
        return; // the news may be open
    room->deactivate();
    hidePanels();
}

// The server shows the player's own room again to who comes back.
void PvP::disconnectState()
{
    showConnection(false);
    joinRoom.answered();
    hideLobbyUI();
    matchMaking.stop();
    // It must follow `hideLobbyUI`, which closes the notice through `hidePanels` and would take
    // this one away again.
    tellDisconnected();
}

// Later attempts go on in silence.
void PvP::onConnectionFailed()
{
    // The flag is cleared by the first failure and by a connection made outside a battle, so only
    // a failure before either of them is told here.
    if (!std::exchange(isFirstAttempt, false))
        return;
    showConnection(false);
    disconnectReason = "The PvP server doesn't answer.";
    tellDisconnected();
}

void PvP::showConnection(bool isConnected) const
{
    clip["connectionStatusTxt"].setText(isConnected ? "Connected" : "Disconnected");
    clip["connectionStatus"].gotoAndStop(isConnected ? "true" : "false");
    clip["char_mc"].setVisible(isConnected);
    for (const char* button : {"btn_quick", "btn_create", "btn_join"})
        enableButton(clip[button], isConnected);
}

void PvP::tellDisconnected()
{
    // The server's reason, if it sent one in "Notification.disconnect", came ahead of the
    // disconnection and was kept until now.
    notice.showNotice(disconnectReason.isEmpty() ? "Disconnected from PvP server" : disconnectReason,
                      {.reconnect = [this] { reconnect(); }, .village = [this] { destroy(); }});
}

void PvP::reconnect()
{
    constexpr int patience = 10'000;
    // A timer left from an earlier try would report failure before this one has had its 10
    // seconds.
    reconnectTimer.stop();
    notice.showNotice("Reconnecting to PvP server...");
    PvPSocket.connect();
    // Success needs nothing here: `connectedState` stops this timer and closes the notice.
    reconnectTimer = after(patience, [this] {
        if (!PvPSocket.connected())
            notice.showNotice("Failed to reconnect. Please try again.", {.reconnect = [this] { reconnect(); }});
    });
}

void PvP::listen()
{
    const auto on = [this](const char* event, PvPConnection::Listener listener) {
        PvPSocket.on(event, scope, std::move(listener));
    };
    on("System.mapIDs", [this](const Value& ids) {
        // Anything but a list leaves the built-in backdrops in place.
        if (ids.isList())
            missionIDs = ids;
    });
    on("System.activePlayers", [this](const Value& count) {
        clip["activePlayerTxt"].setText("Active Players: " + QString::number(count.toInt()));
    });
    on("Notification.disconnect", [this](const Value& reason) { disconnectReason = reason.toString(); });
    on("Notification.flash", [this](const Value& text) { main.showMessage(text.toString()); });
    on("Notification.queue", [this](const Value& text) { matchMaking.tellQueue(text.toString()); });
    on("Notification.popUp", [this](const Value& text) {
        // A pop-up also ends the wait for a match to watch, so the overlay doesn't stay on top of
        // it.
        joinRoom.answered();
        main.getNotice(text.toString());
    });
    on("Battle.spectator.join.error", [this](const Value& error) {
        joinRoom.answered();
        main.getNotice(error["message"].orElse(error["error"]).orElse("Failed to join as spectator").toString());
    });
    on("Room.created", [this](const Value& record) { goToRoom(record); });
    on("Room.joinedAsEnemy", [this](const Value& record) { goToRoom(record); });
    on("Battle.stopMatchMaking", [this](const Value&) { matchMaking.stop(); });
    on("Battle.started", [this](const Value& record) { startBattle(record); });
    on("Battle.ended", [this](const Value&) { // one that was left: the record board may have been asked for too early
        if (!PvPBattleManager.getBattle())
            ask("PvPService.getCharacterStats", asPlayer(), &PvP::showStats).unseen();
    });
}

// Whoever waits for an opponent waits on: the room of two who have been matched counts down by itself.
void PvP::goToRoom(const Value& record)
{
    // It also deactivates the room, so it has to come before the activation below.
    hideLobbyUI();
    if (record["stage"].isNone())
        Value(record).set("stage", missionIDs[0]);
    room->activate(record);
}

void PvP::startBattle(const Value& record)
{
    // Set before the battle is initiated, which is given this hub. Anything but true, a missing
    // field included, means that the player fights.
    spectatorMode = record["spectator"] == true;
    hideLobbyUI();
    matchMaking.stop();
    joinRoom.answered();
    // Watched battles count too, so leaving the screen after one also asks for a catch-up.
    hasFought = true;
    PvPBattleManager.initiateBattle(*this, record);
}

void PvP::goToLobby()
{
    getCharacterStats();
    lobby.activate();
    room->deactivate();
    hidePanels();
    matchMaking.stop();
    // The connection may have been lost during the battle, and `hidePanels` has just closed any
    // notice of it, so it is told again, after that call.
    if (!PvPSocket.connected())
        tellDisconnected();
}

void PvP::comeOutOfRoom()
{
    room->deactivate();
    lobby.activate();
    // `goToRoom` had only hidden the wait. Unlike `goToLobby`, this way back doesn't end the
    // search.
    matchMaking.waitOn();
}

void PvP::leaveSpectatorMode()
{
    // Cleared before the battle is ended, so a second call, even one made during `endBattle`,
    // neither tells the server again nor ends anything.
    if (!std::exchange(spectatorMode, false))
        return;
    PvPSocket.emit("Battle.spectator.leave", Value::record());
    PvPBattleManager.endBattle();
}

void PvP::hideLobbyUI()
{
    hidePanels();
    lobby.deactivate();
    room->deactivate();
}

// Nothing is cancelled here: a search for an opponent keeps its `waiting` flag, and the live
// matches keep listening.
void PvP::hidePanels()
{
    notice.closeNotice();
    lobby.closeChatBox();
    matchMaking.hide();
    joinRoom.close();
    createRoom.close();
    liveMatches.hide();
    news.hide();
    battleHistory->clip.hide();
    bugReport->clip.hide();
}

Value PvP::getMissionIDs() const
{
    // The game data's list wins; the server's list, or the built-in one, serves only without it.
    const Value known = GameData.get("encyclopedia")["background"];
    return known.isList() ? known : missionIDs;
}

} // namespace pvp
