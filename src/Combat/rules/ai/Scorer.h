#pragma once

#include "Combat/rules/ai/Evaluation.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat::ai {

// The terms of one skill's score. Those that aren't const draw on the decision's look-ahead.
class Scorer {
public:
    Scorer(const SkillMetadata& skill, const Situation& situation, Lookahead& lookahead);

    const SkillMetadata& skill;
    const Situation& situation;
    const double damage; // that it would do now

    // ---- What it gains, now and in the turns to come: Gains.cpp.
    double scoreImmediateValue();
    double scoreStrategicValue();
    double scoreComboPotential();
    double estimateLookaheadValue();
    double scoreBurstWindow();
    double scoreExpectedValue();
    double scoreTwoTurnLookahead();
    double estimateDamageAfterSetup();

    // ---- Whether it suits the moment, the team and the enemy's own mind: Judgement.cpp.
    double scoreTimingValue() const;
    double scoreRiskValue() const;
    double scoreResourcePlanning();
    double scoreTeamCoordination();
    double scoreSurvivalRisk();
    double scoreIntentAlignment() const;
    double scorePersonalityModifier() const;
    double scorePlanningMemory() const;
    double scoreAntiStupidRules();

private:
    using enum Tag;

    double shareOfLife(double amount) const { return amount / std::max(1.0, state.current_hp); } // the target's
    bool repeatsBuff() const { return skill.has(Buff) && skill.isActiveOn(actor); }
    bool repeatsDebuff() const { return skill.has(Debuff) && skill.isActiveOn(target); }
    bool preparesUnguarded() const { return skill.has(Setup, Buff) && !skill.isDefensive() && !skill.has(Healing); }

    std::optional<double> followUpDamage() const;
    double normalizeFutureDamageValue(double amount) const;
    double estimateDefensiveExpectedValue() const;

    double nextTurnDamage();
    double buffGain();
    double debuffExtraDamage(bool isProtected);
    double debuffExploit() { return normalizeFutureDamageValue(debuffExtraDamage(profile.enemy_protected)); }
    double deathRisk() { return lookahead.estimateDeathRisk(actor, target, profile); }

    Lookahead& lookahead;
    EnemyModel& actor = situation.actor;
    Fighter& target = situation.target;
    const TargetState& state = situation.state;
    const CombatProfile& profile = situation.profile;
    const Memory& memory = situation.memory;
};

} // namespace combat::ai
