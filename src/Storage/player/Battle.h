// What is being fought. Whoever launches a battle says it here, in one record; nobody else needs to know that kind.
#pragma once

#include "Storage/BattleTerms.h"
#include "platform/data/Value.h"

#include <functional>
#include <optional>

struct BattleOutcome;

namespace player {

// `Character.battle`, from the launch until the player is home again or launches another.
//
//     fightAgainst(main, {.mode = EVENT_MATCH, .code = reply["code"], .finish = "KageEvent.finishBattle"}, …);
struct BattleKind {
    QStringView mode; // BattleVars::MISSION_MATCH …: the server gives other players' records by it
    Value code = "";  // from the start request

    // ---- Who fights, and by which rules.
    std::optional<QStringList> company;    // who comes along, in place of the recruits
    bool commandsTeam = false;             // the player chooses for them
    Value remainingStatus = Value::list(); // how the team has left the last battle, if it isn't healed
    std::optional<QString> lentClass;      // in place of the player's own; empty: none
    combat::Twist twist = combat::Twist::None;
    std::optional<combat::WorldBoss> worldBoss;
    std::optional<combat::Capture> capture;
    bool countsDamage = false;   // shown with the turns that are left
    bool isHard = false;         // twice the enemies' stats: no screen offers it today
    std::optional<double> scale; // on the enemies' level and stats
    int leastBossLead = 5;       // a boss that grows with the player is so many to 5 levels ahead

    // ---- What follows.
    std::function<void(const BattleOutcome&)> next;                // a win leads there, in place of the report
    QString finish;                                                // the request that reports a win, if any
    QString arguments = "id target code damage digest report key"; // Combat/finish/Finish.cpp has the words
    Value target;                    // the boss, the mission, the zone: what the finish names
    std::function<void()> epilogue;  // comes over the prize
    std::function<void()> afterLoss; // in place of "You've died !"
    std::optional<QString> origin;   // the panel that opens again, in place of the one that stood at the launch
    bool keepsStage = false;         // it is fought on top of a stage, which goes on
};

// The encyclopedia's test battle.
struct TestBattle {
    QString background = "mission_155";
    bool controllable = false;
    double multiplier = 1; // on the enemies' level and stats
    QString difficulty = "NORMAL";
};

struct Battles {
    BattleKind battle;
    Value mission_level = 0; // gives stats to enemies that have none of their own
    TestBattle encyclopedia_battle;

    QStringList character_recruit_ids; // fighter ids
    Value character_recruit_npc_amount = Value::list();
    Value battle_logs = Value::list(); // the player's actions, each {"_": kind, "__": id}
};

} // namespace player
