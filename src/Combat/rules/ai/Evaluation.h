// The full score of one skill against one target.
#pragma once

#include "Combat/rules/ai/Estimates.h"
#include "Combat/rules/ai/Memory.h"

namespace combat::ai {

// What an enemy knows once it has chosen its target.
struct Situation {
    EnemyModel& actor;
    Fighter& target;
    const Memory& memory;
    const TeamTactics& tactics;
    TeamState team;
    TargetState state;
    CombatProfile profile;
    Intent intent = Intent::Aggressive;
    QString personality;
};

// In the order in which they are worked out.
struct Breakdown {
    double immediate = 0, strategic = 0, combo = 0, timing = 0, risk = 0, lookahead = 0, burst = 0, expected_value = 0,
           two_turn = 0, resource = 0, team_coordination = 0, survival_risk = 0, intent_score = 0,
           personality_score = 0, plan_score = 0, anti_stupid = 0;

    double sum() const; // in which the risk counts against the skill
};

struct Evaluation {
    const SkillMetadata* skill = nullptr;
    double actual_damage = 0;
    Breakdown breakdown;
    double score = 0;
    double override_score = 0; // by the last override whose test it passed
    QString reason;            // only for the log
};

Evaluation evaluateSkillAction(const SkillMetadata& skill, const Situation& situation, Lookahead& lookahead);

// The damage of the next turn, if the skill prepares it so that the target falls.
std::optional<double> killNextTurnWithSetup(const SkillMetadata& skill, const Situation& situation,
                                            Lookahead& lookahead);

QString scoreLine(const Evaluation& evaluation, const Situation& situation);

} // namespace combat::ai
