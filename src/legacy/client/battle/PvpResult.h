#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// The end of a battle between players, and the panel on which they agree to fight again.
class PvpResult : BattlePart {
public:
    using BattlePart::BattlePart;

    void showPvPBattleWin();
    void showPvPBattleLose();
    void onShowPvPBattleWin(); // its panel is up
    void onShowPvPBattleLose();
    void onShowPvEBattleWin();

    // ---- What the others do
    void showRematch(unsigned characterId); // that player would fight again
    void cancelReadyResponse() { setRematchPanelOnCancelReadyResponse(); }
    void onPlayerLeaveQuickMatch() { setRematchPanelOnCancelReadyResponse(); }
    void onPlayerLeaveTournament() { setRematchPanelOnCancelReadyResponse(); }
    void showDisconnect(); // the connection is lost

    // ---- The panel
    void onOkBtn();
    void onNoBtn();
    void onBackBtn();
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

    // ---- After `Battle::resetBattleSetting`, a battle begins anew.
    void deleteBattleLikeFinish();
    void callMcToReload();
};

} // namespace legacy
