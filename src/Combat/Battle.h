#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/Fight.h"
#include "app/Screen.h"

class AgilityBar;
class BattleHints;
class BattleLoader;
class Figures;
class PlayerControls;

// The screen of a battle against the computer. It owns the Fight, which decides, and the two that show it.
// `BattleManager.getBattle()` is the live one.
class Battle : public Screen, public combat::Scene {
public:
    explicit Battle(Main& main);
    ~Battle() override;

    using Screen::main;

    // Loads the place and the fighters, and then begins. If a fighter can't be had, it says so and leaves.
    void setupView(const Lineup& lineup);

    // From `setupView` until it is destroyed.
    combat::Fight& fight() { return *match; }
    Figures& figures() { return *field; }
    PlayerControls& controls() { return *playerControls; }

    bool showGUI = true;

    Clip getObjectHolder(combat::Place place) const; // "charMc_0", "enemyPetMc_2" …
    void handleObjectLayers(combat::Place place);    // in front of the other holders, behind the interface

    // ---- For the action bars and the item panel.
    void onOpenGear(); // "Panels.Battle_UI_Gear", in place of the one that is open
    void runAway();    // ends the match unreported, and shows the result "Run"
    void preCaptureEnemy();
    void showPercentageHpOfEnemy(); // closing it passes the turn

    // ---- For the rules. A delay falls silent with the scene.
    void after(int milliseconds, combat::Next next) override;
    void showMessage(const QString& text) override;
    void announce(const QString& skillName) override;
    void getNotice(const QString& text) override;
    void turnEnds() override;
    void moveHeads() override;
    void playersTurnBegins() override;
    void targetChanged() override;
    void enemyLostHealth() override;
    void loadBackground() override;
    void stageChanged() override;
    void endBattle(bool won) override; // only the first call counts
    void continueStage5Jounin() override;

private:
    void onDestroy() override;

    void hideEverything();
    void setupAgilityBar();
    void startFirstRun();
    void leaveWithNotice();
    void stopMatch();
    void endBattleAndCallAmf(bool won);

    // BattleInput.cpp
    void wireInput();
    void onKeyDown(const Event& key);
    void onTargetChange(int slot);
    void hideUI();
    void openPanel(std::shared_ptr<Screen>& panel, const QString& name);
    void openSettings();
    std::vector<Clip> slotHolders() const; // back to front
    void raiseHolder(const Clip& holder);

    std::unique_ptr<combat::Fight> match;
    std::unique_ptr<Figures> field;
    std::unique_ptr<PlayerControls> playerControls;
    std::unique_ptr<BattleLoader> loader;
    std::unique_ptr<AgilityBar> agilityBar;
    std::unique_ptr<BattleHints> hints;
    std::shared_ptr<Screen> gear, option, world_chat;
    const std::vector<Clip> holdersAtRest = slotHolders();
    bool hasEnded = false;
};
