#pragma once

#include "Combat/rules/BattleVars.h"

class Battle;
class Main;

// How every battle begins: `init`, `addPlayerToTeam` for each fighter, `startBattle`.
class BattleSession {
public:
    // Opens the scene, in place of the last one. False if it can't be; the player has then been told.
    bool init(Main& main, QStringView mode, const QString& background, const QString& element = "BattleBG");
    void addPlayerToTeam(combat::Team team, const QString& id); // "char_7", "npc_3", "ene_12"; a fourth is ignored
    void startBattle();                                         // the recruits join, and loading begins

    Battle* getBattle() const; // null if none is live
};

inline BattleSession BattleManager;
