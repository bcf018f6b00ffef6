#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/BattleVars.h"

class Battle;
class Main;

// How every battle begins. Its flags in `Character` and `main.exam` are read when it starts.
//
//     BattleManager.init(main, combat::BattleVars::MISSION_MATCH, mission["msn_bg"].toString());
//     BattleManager.addPlayerToTeam(combat::Team::Player, Character.fighterId());
//     BattleManager.addPlayerToTeam(combat::Team::Enemy, "ene_12");
//     BattleManager.startBattle();
class BattleSession {
public:
    // Opens the scene as `main.combat`, in place of the last one. If it can't, the player is told, and the two calls
    // that follow do nothing.
    void init(Main& main, QStringView mode, const QString& background, const QString& element = "BattleBG");
    void addPlayerToTeam(combat::Team team, const QString& id); // a fourth is ignored
    void startBattle();                                         // the recruits join, and loading begins

    Battle* getBattle() const; // null if none is live

private:
    std::weak_ptr<Battle> battle;
    Lineup lineup;
};

inline BattleSession BattleManager;

bool isKagesDuel(); // the battle that was started last
