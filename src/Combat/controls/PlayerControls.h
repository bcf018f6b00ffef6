#pragma once

#include "Combat/rules/Show.h"
#include "platform/display/Clip.h"

class Battle;

// What the player acts with: the three action bars, the turn timer, the sage button and the item button.
// It is made before the Fight and goes before it, while the scene's clips still stand.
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

    void offerTurn(combat::CharacterModel& character, bool isExceptional) override;
    void setActionBarVisible(combat::CharacterModel& character, bool visible) override;
    void hideActionBars() override;
    void actionsChanged(combat::CharacterModel& character) override;
    void stopTurnTimer() override;
    void hideSenjutsu(combat::CharacterModel& character) override;

private:
    Battle& battle;
};
