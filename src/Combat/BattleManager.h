#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/BattleVars.h"
#include "Storage/player/Battle.h"

class Battle;
class Main;

// How every battle begins: the player, and whoever comes along, against these enemies, three a side at most. The
// background is the id of a movie in mission/, the element a picture within it.
void fightAgainst(Main& main, player::BattleKind kind, const QStringList& enemies, const QString& background,
                  const QString& element = "BattleBG");

// The steps of that. `BattleManager.getBattle()` is for everybody.
class BattleSession {
public:
    // Opens the scene as `main.combat`, in place of the last one. If it can't, the player is told, and the two calls
    // that follow do nothing.
    void init(Main& main, player::BattleKind kind, const QString& background, const QString& element);
    void addPlayerToTeam(combat::Team team, const QString& id); // a fourth is ignored
    void startBattle();                                         // loading begins

    Battle* getBattle() const; // null if none is live

private:
    std::weak_ptr<Battle> battle;
    Lineup lineup;
};

inline BattleSession BattleManager;
