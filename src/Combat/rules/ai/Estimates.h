// What blows would do, going by the records alone: no critical hits, dodges, buffs or blocks.
#pragma once

#include "Combat/rules/ai/Analysis.h"
#include "Combat/rules/ai/SkillMetadata.h"

namespace combat {
class Creature;
}

namespace combat::ai {

constexpr int MAX_LOOKAHEAD_CANDIDATES = 6;

double estimateActualDamage(const Creature& attacker, const Value& attack, const Fighter& target);

// `used` is the attack that it is about to use, whose cooldown will then have begun; it may be null.
bool willBeReadyWithin(int turns, const Creature& creature, int index, const SkillMetadata* used);

// From 0 to 1, without a look at what the opponent can do.
double estimateDeathRisk(const CombatProfile& profile);

// One decision's look at the coming turns. All its questions share six examinations of a skill, and once those are
// spent every answer is 0. So a question that is asked once more, once less or at another moment changes the scores.
class Lookahead {
public:
    int evaluationCount = 0;

    double getBestFutureActualDamage(Fighter& fighter, const SkillMetadata* used, const Fighter& target);
    double getBestFutureActualDamageTwoTurns(const Creature& actor, const SkillMetadata& used, const Fighter& target);
    // The cost of its hardest blow of the next two turns.
    double getBestFutureHighImpactCPCost(const Creature& actor, const SkillMetadata& used, const Fighter& target);
    double getBestTeamFutureDamage(const Fighter& actor, const Fighter& target); // of the others
    double estimateDeathRisk(const Fighter& actor, Fighter& threat, const CombatProfile& profile);

private:
    struct Blow {
        double damage = 0;
        Value attack;
    };

    bool canEvaluateMore() const { return evaluationCount < MAX_LOOKAHEAD_CANDIDATES; }
    Blow hardestWithin(int turns, const Creature& creature, const SkillMetadata* used, const Fighter& target);
    double getBestFutureDamage(const CharacterModel& character);
};

} // namespace combat::ai
