/*
 * The common ground for the tests of the battle controls: it logs a character in, starts a fight
 * and gives short access to its parts. begin() fills the pools, waits for the player's turn and
 * lets the opening pass; nextTurn() then leads from one turn of hers to the next. The accessors go
 * through `battle`, so a fight has to be started before they are used.
 */
#pragma once

#include "Combat/Rehearsal.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "app/kit/ToolTip.h"
#include "platform/display/Stage.h"
#include "support/GameTest.h"

// Bittern, who has something in every part of her bar, against an enemy that neither falls nor fells her.
class ControlsTest : public GameTest {
protected:
    ControlsTest() { enterVillageAs("Bittern"); }

    void begin(const player::BattleKind& kind = {.mode = combat::BattleVars::FRIENDLY_MATCH},
               const QStringList& enemies = {"ene_01"}, const QStringList& allies = {})
    {
        battle = &rehearsal::beginFight(*this, {.enemies = enemies, .allies = allies, .kind = kind});
        // There may be no ally in slot 1, in which case at() gives null and the loop passes over
        // it.
        for (combat::Fighter* fighter : {&enemy(), battle->fight().at({combat::Team::Player, 1})})
            if (fighter)
                fighter->health_manager.fillHealth(1'000'000, fighter->health_manager.max_cp, 0);
        nextTurn();
        wait(1500); // the curtain
    }

    void nextTurn()
    {
        // A failed assertion leaves just this function; the calling test runs on.
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        // Restored at each turn, so that the enemy's blows don't add up over a long test.
        player().health_manager.current_hp = player().health_manager.max_hp;
    }

    combat::CharacterModel& player() { return *battle->fight().at(combat::mainPlayer)->asCharacter(); }
    combat::ActionsManager& actions() { return player().actions_manager; }
    combat::Fighter& enemy() { return *battle->fight().enemy_team_players.front(); }
    int turnsPassed() { return battle->fight().agility_bar_manager.turns; }
    QString tooltip()
    {
        // A hidden tooltip gives an empty text, whatever its label still holds.
        return main().tooltip().clip.isShown() ? main().tooltip().clip["label_txt"].text() : QString();
    }

    void press(int key)
    {
        Stage::current().keyPressed(key);
        settle();
    }

    // "weapon", "skill skill_457"
    static QStringList logged()
    {
        QStringList lines;
        for (const Value& entry : Character.battle_logs)
            lines << (entry["_"].toString() + ' ' + entry["__"].toString()).trimmed();
        return lines;
    }

    // Not owned here. Each begin() points it at the new fight.
    Battle* battle = nullptr;
};
