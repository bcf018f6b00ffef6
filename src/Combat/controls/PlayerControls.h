#pragma once

#include "Combat/controls/AutoBattle.h"
#include "Combat/controls/BattleSpeed.h"
#include "Combat/controls/BattleTimer.h"
#include "Combat/controls/BattleTooltip.h"
#include "Combat/rules/Show.h"

#include <array>

class ActionBar;
class Battle;

// The live battle, unless it is only being kept after it has left the stage.
Battle* battleOnStage();

// What the player acts with: the three action bars, the turn timer, the sage button and the item button.
// It is made before the Fight and goes before it, while the scene's clips still stand.
//
// A click, a key, the timer, auto battle, running and an item can each end a turn. All of them ask `whoMayAct` first,
// and whichever comes first leaves nobody for the others.
class PlayerControls : public combat::Controls {
public:
    explicit PlayerControls(Battle& battle); // hides all of them
    ~PlayerControls() override;

    // The character is controllable and has its skills; `Figures::iconOf` has their icons.
    void fillActionBar(combat::CharacterModel& character);
    // All bars are filled and the first turn is near: applies the saved speed, and wires what belongs to no bar.
    void begin();

    void onKeyDown(int key); // one that the scene has no use for, and that isn't being typed into a text
    void turnEnds();         // the agility bar is about to run, or would if the battle hadn't ended

    combat::CharacterModel* whoMayAct() const;    // null unless a turn is waiting for the player's choice
    void whenChoiceEnds(combat::Next closePopup); // once, however it ends

    bool offersItems() const; // in any turn of the player's but an exceptional one
    // While the server is asked for an item, the timer stands and nobody may act. `answer` lets the item take effect
    // or gives the turn back; it is empty if no item may be used now, and silent once the battle is gone.
    std::function<void(bool accepted)> holdTurnForItem(const QString& itemId);

    void offerTurn(combat::CharacterModel& character, bool isExceptional) override;
    void setActionBarVisible(combat::CharacterModel& character, bool visible) override;
    void hideActionBars() override;
    void actionsChanged(combat::CharacterModel& character) override;
    void stopTurnTimer() override;
    void hideSenjutsu(combat::CharacterModel& character) override;

private:
    ActionBar* barOf(const combat::CharacterModel& character) const;
    void showSageButton();
    void endChoice();
    void onTimeUp();
    void useSageMode();
    void onRun();
    void onRunConfirm();

    Battle& battle;
    const Clip gearButton, sageButton;
    Scope scope;
    EventHandler eventHandler;
    BattleTimer timer;
    BattleTooltip tooltip;
    BattleSpeed speed;
    AutoBattle autoBattle;
    std::array<std::unique_ptr<ActionBar>, combat::slotsPerTeam> bars;

    combat::CharacterModel* offered = nullptr; // until its turn ends, though it may have chosen by now
    bool isHeld = false;
    std::vector<combat::Next> popups;
};
