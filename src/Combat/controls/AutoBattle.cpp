/*
 * Drives the player's turns from a button and a timer. autoTurn, run when a turn begins and after
 * each click, redraws the button and sets a delayed autoAct, which asks the controls afresh who
 * may act, since that can change during the delay. The on switch and the place in the order live
 * in AutoPlay and outlast this object; the pending timer and the recent skills belong to it.
 */
#include "Combat/controls/AutoBattle.h"

#include "Combat/Battle.h"
#include "Combat/controls/AutoOrder.h"
#include "Combat/controls/BattleItems.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/actions/AutoTurn.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/NumberUtil.h"

AutoBattle::AutoBattle(Battle& battle, const PlayerControls& controls, const BattleSpeed& speed)
    : battle(battle), controls(controls), speed(speed), autoBtn(battle.clip["autoBtn"]),
      eventHandler(battle.main.runtime.sound)
{
    // A new battle starts the saved order at its first step, though autoOn carries over.
    AutoPlay.autoPtr = 0;
    autoBtn.hide();
    eventHandler.addListener(autoBtn, Event::Click, [this](Event&) { autoToggle(); });
}

void AutoBattle::autoTurn()
{
    autoDraw();
    autoSchedule();
}

// A dragon is worth more alive.
bool AutoBattle::isPaused() const
{
    return AutoPlay.autoOn && canCatchDragon(battle);
}

void AutoBattle::autoToggle()
{
    AutoPlay.autoOn = !AutoPlay.autoOn;
    const bool hasOrder = !autoGetOrder(battle.main.runtime.stores).isEmpty();
    battle.main.showMessage(!AutoPlay.autoOn ? "Auto Battle: OFF"
                            : hasOrder       ? "Auto Battle: ON (urutan dari Options)"
                                             : "Auto Battle: ON");
    autoTurn();
}

void AutoBattle::autoDraw()
{
    autoBtn.show();
    autoBtn["lit"].setVisible(AutoPlay.autoOn && !isPaused());
    autoBtn["label"].setText(isPaused() ? "PAUSED" : AutoPlay.autoOn ? "AUTO: ON" : "AUTO: OFF");
}

void AutoBattle::autoSchedule()
{
    // One act at most is pending, so a click during the wait adds no second. With a random 0.5 at
    // double speed the delay is (450 + 175) / 2, cut to 312 ms.
    if (AutoPlay.autoOn && !autoPending.isActive())
        autoPending = scope.after(int((450 + NumberUtil::getRandom() * 350) / speed.speedGet()), [this] { autoAct(); });
}

void AutoBattle::autoAct()
{
    // Cleared first, so that a turn which begins while this one is carried out can be scheduled.
    autoPending = {};
    combat::CharacterModel* fighter = controls.whoMayAct();
    if (!AutoPlay.autoOn || !fighter)
        return;
    if (isPaused())
        return leaveTurnToPlayer(*fighter);
    combat::takeAutoTurn(
        *fighter,
        {.order = autoGetOrder(battle.main.runtime.stores), .autoPtr = AutoPlay.autoPtr, .recent = autoRecent});
}

// Whoever has let it fight may be away, so the turn waits.
void AutoBattle::leaveTurnToPlayer(combat::CharacterModel& fighter)
{
    fighter.fight.controls.stopTurnTimer();
    if (!std::exchange(isPauseTold, true))
        battle.main.showMessage("Auto Battle: PAUSED. The dragon can be caught now");
}
