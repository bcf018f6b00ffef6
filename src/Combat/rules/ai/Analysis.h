// How an enemy reads the battle before it scores anything. Nothing here changes it.
#pragma once

#include "Combat/rules/Fight.h"

namespace combat::ai {

struct Memory;

// ---- One fighter.

double maxHpOf(const Fighter& fighter); // a world boss's true one
double getHPRatio(const Fighter& fighter);
bool targetIsDisabled(const Fighter& fighter);
bool targetHasVulnerability(const Fighter& fighter);

// The debuffs that hurt it turn after turn and can be purified.
struct DotPressure {
    int count = 0;
    double lifetime_ratio = 0; // the share of its maximum that they have yet to take

    bool forcesPurify() const { return count > 2 || lifetime_ratio >= 1; }
};
DotPressure analyzeDotPressure(const Fighter& fighter);

// ---- Its own side.

struct TeamState {
    int index = 0; // the slot of the weakest who lives
    double lowest_hp = 1;
    double priority_hp = 1; // the leader's, in slot 0
    bool has_disabled = false;
    int alive_count = 0, unbuffed_count = 0;
};
TeamState analyzeTeamState(const Fighters& allies);

// ---- The other side.

// The living; of them only those awake, if any is.
Fighters worthStriking(const Fighters& opponents);
// Whoever can be finished off; else the main player; else the weakest or the richest in chakra. Null if all are dead.
Fighter* findRuthlessTarget(const Fighters& opponents, const Memory& memory);

struct TargetState {
    double hp_ratio = 1, current_hp = 0, cp_ratio = 0;
    bool has_debuff_resist = false, has_flexible = false, is_disabled = false, is_vulnerable = false;
};
TargetState analyzeTargetState(const Fighter& target);

// The enemy that plans ("self") against its target ("enemy").
struct CombatProfile {
    double self_hp_ratio = 1, target_hp_ratio = 1;
    double self_cp_ratio = 0, enemy_cp_ratio = 0;
    double enemy_threat = 0;
    double pressure = 0; // how well it is going
    bool enemy_protected = false, enemy_unyielding = false, enemy_disabled = false;
    int enemy_buff_count = 0, self_debuff_count = 0;
    bool has_damage_boost = false;

    bool isOpenToControl() const { return !enemy_disabled && !enemy_protected; }
};
CombatProfile buildCombatProfile(const Fighter& actor, const Fighter& target, const TargetState& state,
                                 const Memory& memory);

// ---- What it wants, and what it is like.

enum class Intent { Aggressive, Defensive, Setup, BurstReady, Control };
Intent selectIntent(const CombatProfile& profile, const TargetState& target, const TeamState& team,
                    const Memory& memory);
QString nameOf(Intent intent);

constexpr Key BERSERKER = u"berserker", GUARDIAN = u"guardian", TACTICIAN = u"tactician", TRICKSTER = u"trickster",
              HEALER = u"healer";
// What its record says, which may be none of the five; else one that follows from its id.
QString resolvePersonality(const EnemyModel& enemy);

} // namespace combat::ai
