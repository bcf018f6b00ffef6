#pragma once

#include "legacy/client/LoadedMovie.h"

namespace legacy {

// "actionBar": the player's commands. Each button calls the `CommandBar`, which knows it by its name; "skill_0" to
// "skill_7" may have a mark "redcross".
struct ActionBar : MovieObject {
    using MovieObject::MovieObject;
    virtual void show() {}
    virtual void hide() {}
    virtual void enableButton(const QString& /*name*/) {}
    virtual void enableAllButtons() {}
};

// The clip on which a battle is drawn. On its frame "init" it hands itself to `Battle::initBattle`, and "idle" is its
// rest.
//
// Fighters stand in "charMc" of their frames: "playerMc_1", "partyMc_1" and 2, "enemyMc_1" to 3, and for pets
// "playerPetMc", "partyPetMc1" and 2, "enemyPetMc_1" to 3. Whoever puts them there gives the frame their id as its
// property "charID".
struct BattleDoc : MovieObject {
    using MovieObject::MovieObject;

    // How a battle ended: "gotoWin", "gotoClanResult", "gotoPvPWinQuick", "gotoPvPWinTournament", "gotoPveWin",
    // "gotoPvPWin", "gotoPvPLoseQuick", "gotoPvPLoseTournament", "gotoPvPLose". Once the panel is up, it has it filled:
    // `onShowBattleWin` and `onClanResult` of `BattleResults`, `onShowPvP…` of `PvpResult`.
    virtual void gotoResult(const QString& /*entry*/) {}
    virtual void startRematchCountdown(int /*seconds*/) {} // its end: `PvpResult::pvpWinLossPanelTimedOut`
    virtual void cancelRematchCountdown() {}
    virtual void addMainChar() {}                       // puts the player's figure back into its frame
    virtual void setChatBackground(QColor /*color*/) {} // behind the text "chatDisplayMc"

    std::shared_ptr<ActionBar> actionBar = std::make_shared<ActionBar>();
};
using BattleDocPtr = std::shared_ptr<BattleDoc>;

} // namespace legacy
