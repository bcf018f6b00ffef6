// The quick ways to rate and pick skills, none of which looks ahead. Where a profile may be null, there is no target.
#pragma once

#include "Combat/rules/ai/Memory.h"

namespace combat::ai {

constexpr int MAX_EVALUATED_SKILLS = 10;

// What a skill's effects are worth.
double scoreUtilityEffects(const SkillMetadata& skill, const CombatProfile* profile);

// ---- Which skills are worth a full evaluation.

double scoreCandidatePrepass(const SkillMetadata& skill, const CombatProfile& profile, const Memory& memory);
// The ready ones, the most promising first, and at most ten.
std::vector<const SkillMetadata*> buildActionCandidates(const EnemyModel& enemy, const Repertoire& skills,
                                                        const CombatProfile& profile, const Memory& memory);

// ---- The best ready skill for a need.

struct SkillQuery {
    Kind type; // Purify to Debuff
    bool areaOnly = false;
    Key target = {}; // of the effect that is of this type; any if empty
};
const SkillMetadata* findReadySkillByType(const EnemyModel& enemy, const Repertoire& skills, const SkillQuery& query);

// ---- The best plain attack.

double scoreSkillChoice(const SkillMetadata& skill, const CombatProfile* profile, const Memory& memory);
// The first skill if none will do, be it ready or not.
const SkillMetadata& selectBestMove(const EnemyModel& enemy, const Repertoire& skills, const CombatProfile* profile,
                                    const Memory& memory);

} // namespace combat::ai
