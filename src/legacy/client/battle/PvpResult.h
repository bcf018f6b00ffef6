#pragma once

#include "legacy/Main.h"
#include "legacy/client/battle/ResultPanel.h"

namespace legacy {

// The end of a battle between players, and the panel on which they agree to fight again.
class PvpResult : ResultPanel {
public:
    using ResultPanel::ResultPanel;

    void showPvPBattleWin() { showResult(true); }
    void showPvPBattleLose() { showResult(false); }
    void onShowPvPBattleWin() { fillPanel(true); } // its panel is up
    void onShowPvPBattleLose() { fillPanel(false); }
    void onShowPvEBattleWin(); // against the computer

    // ---- What the others do
    void showRematch(unsigned characterId); // that player would fight again
    void cancelReadyResponse() { setRematchPanelOnCancelReadyResponse(); }
    void onPlayerLeaveQuickMatch() { setRematchPanelOnCancelReadyResponse(); }
    void onPlayerLeaveTournament() { setRematchPanelOnCancelReadyResponse(); }
    void showDisconnect(); // the connection is lost

    // ---- The panel's buttons, and what it says
    void onOkBtn();
    void onNoBtn() { leave({"quick", "tournament"}); }
    void onBackBtn() { leave({"quick", "tournament", "PVE"}); }
    void updatePvpRematchPanel();
    void setRematchPanelOnCancelReadyResponse();
    QString getPvpWinLossPanelStatus() const; // "allow_go_away", "confirmed", "unstated"
    QString getPvpWinLossPanelMessage() const;
    void pvpWinLossPanelSomeoneWantRematch() { battle.bRematchOnePlayerWantRematch = true; }
    void pvpWinLossPanelSomeoneLeft() { battle.bRematchAnyPlayerOpponentLeft = true; }
    void pvpWinLossPanelTimedOut() { battle.bRematchTimedOut = true; }
    void pvpWinLossPanelPressedOk() { battle.bRematchPressedOk = true; }
    void enableButtonsOnRematchRequest();
    void disableButtonsOnRematchTimerCompleted();
    void disableButtonsNoExitOnRematchTimerCompleted();

private:
    void showResult(bool won);
    void fillPanel(bool won);
    void updatePvpBattleFinishResult();
    void offerRematch(bool won);
    void showMessage() const;
    void dimChoice();
    void allowBack();
    void leave(const QStringList& withRoom);
    const QString& kind() const; // of the battle: "quick", "tournament", "PVE", or a private room

    Handler back{[this](Event&) { onBackBtn(); }};
};

} // namespace legacy
