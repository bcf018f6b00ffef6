// What is being fought. Whoever launches a battle says it here, in one record.
#pragma once

#include "Storage/BattleTerms.h"
#include "platform/data/Value.h"

#include <functional>
#include <optional>

struct BattleOutcome;

namespace player {

inline const QStringList nobody;

// `Character.battle`, from the launch until the player is home again or launches another. Each field may be left out;
// src/Combat/README.md has an example.
struct BattleKind {
    QStringView mode = combat::Modes::EVENT_MATCH; // unless its rules are those of another
    Value code = "";                               // from the start request

    // ---- Who fights, and by which rules.
    std::optional<QStringList> company;    // fighter ids, "npc_3", "char_7", or `nobody`; unset: the recruits
    bool commandsTeam = false;             // the player chooses for the characters among them, too
    Value remainingStatus = Value::list(); // how the team has left the battle before, if it isn't healed
    std::optional<QString> lentClass;      // in place of the player's own; empty: none
    combat::Twist twist = combat::Twist::None;
    std::optional<combat::WorldBoss> worldBoss;
    std::optional<combat::Capture> capture;
    std::optional<int> MAX_TURNS; // with the last of them it is won; the damage is shown beside those that are left

    // ---- The enemies' level and stats.
    std::optional<int> mission_level; // of those that have none of their own; unset: the player's
    int leastBossLead = 5;            // one that `grows` is so many to 5 levels ahead of the player
    bool isHard = false;              // everything is twice the usual: no screen offers it today
    std::optional<double> scale;      // all have the player's level, times this, and as much more of their stats

    // ---- What follows. A win is reported, and pays, unless there is a `next`.
    QString finish;                                                // the request, if any
    QString arguments = "id target code damage digest report key"; // the words are those of Combat/finish/Finish.cpp
    Value target;                                                  // the boss, the mission, the zone …
    std::function<void(const BattleOutcome&)> next;                // the last battle of a chain has none
    std::function<void()> epilogue;                                // comes over the prize
    std::function<void()> afterLoss;                               // in place of "You've died !"

    bool keepsStage = false; // it is fought on top of a stage, which goes on
    QString origin;          // the external panel that opens afterwards; empty: the village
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
    TestBattle encyclopedia_battle;

    QStringList character_recruit_ids; // fighter ids
    Value character_recruit_npc_amount = Value::list();
    Value battle_logs = Value::list(); // the player's actions, each {"_": kind, "__": id}
};

} // namespace player
