/*
 * Keeps what an enemy remembers between decisions, and for its team the debuff last meant for each
 * opponent. preparePlan has to run before updatePlan: it clears the last verdict and ages the
 * setup, while updatePlan writes a reason only if none is there yet. updatePlan then replaces the
 * plan for the next decision.
 */
#include "Combat/rules/ai/Memory.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {

// Only a skill's first debuff is noted; a skill without one leaves the older note.
void TeamTactics::recordTacticalIntent(const ai::SkillMetadata& skill, Place target, int turn)
{
    const auto debuff = std::ranges::find_if(
        skill.effects, [](const ai::SkillEffect& effect) { return effect.kinds.has(ai::Kind::Debuff); });
    if (debuff != skill.effects.end())
        entries[target.slot] = Entry{debuff->key, turn};
}

} // namespace combat

namespace combat::ai {

double Memory::getRepeatPenalty(int skill) const
{
    // A skill used twice, the second time just now, costs 2 * 24 + 90 = 138; one never used costs
    // 0.
    const auto uses = usedSkillCounts.find(skill);
    return (uses == usedSkillCounts.end() ? 0 : uses->second) * 24.0 + (lastSkill == skill ? 90 : 0);
}

void Memory::recordActionMemory(const Fighter& actor, int skill, const Fighter* attacked)
{
    ++decisionTurn;
    ++usedSkillCounts[skill];
    lastSkill = skill;
    previousSelfHP = actor.health_manager.current_hp;
    previousTarget.reset();
    if (attacked) {
        previousTarget = attacked->place;
        previousTargetHP = attacked->health_manager.current_hp;
    }
}

void Memory::preparePlan(const Fighter& target)
{
    followedPreviousPlan = false;
    planAbandonReason.clear();
    turnsSinceSetup = std::min(turnsSinceSetup + 1, longAgo);
    if (plannedTarget && plannedTarget != target.place)
        planAbandonReason = "planned target changed or became lower priority";
}

void Memory::updatePlan(const SkillMetadata& chosen, Intent intent, const Fighter& target)
{
    // Judged before the fields below are overwritten. An empty plannedTarget equals no place, so a
    // first decision never counts as following a plan.
    followedPreviousPlan = plannedTarget == target.place && (plannedSkill == chosen.index || plannedIntent == intent);
    if (!followedPreviousPlan && plannedTarget && planAbandonReason.isEmpty())
        planAbandonReason = "higher priority override or score won";

    plannedTarget = target.place;
    // A preparing skill leaves this empty, so the next decision can match the plan only by target
    // and intent; other skills plan their own repetition.
    plannedSkill.reset();
    plannedIntent = intent;
    if (!chosen.prepares()) {
        plannedSkill = chosen.index;
    } else if (chosen.has(Tag::Control)) {
        plannedIntent = Intent::Control;
    } else if (chosen.has(Tag::Setup, Tag::Buff) || chosen.kinds.has(Kind::Vulnerability) ||
               targetHasVulnerability(target)) {
        plannedIntent = Intent::Setup;
        lastSetupTarget = target.place;
        turnsSinceSetup = 0;
    }
}

} // namespace combat::ai
