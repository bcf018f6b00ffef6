// Whether a skill suits the moment, the team and the enemy's own mind.
#include "Combat/rules/ai/Scorer.h"

namespace combat::ai {
namespace {

// One row of a preference table: a test that has already been worked out, and the score it brings.
struct Leaning {
    bool applies;
    double score;
};

// Rows are ranked and not added up, so the order within a list is part of the rule. Every test is
// evaluated while the list is built, including those after the first match, so no row may rely on
// an earlier one having failed.
double firstThatApplies(std::initializer_list<Leaning> leanings)
{
    const auto found = std::ranges::find(leanings, true, &Leaning::applies);
    return found == leanings.end() ? 0 : found->score;
}

} // namespace

double Scorer::scoreTimingValue() const
{
    double score = 0;
    if (memory.decisionTurn <= 2 && skill.has(Setup))
        score += 35;
    if (skill.has(Finisher) && state.hp_ratio <= 0.35)
        score += 120;
    if (skill.has(Healing) && profile.self_hp_ratio < 0.4)
        score += 120;
    // A long cooldown is saved while the target is still healthy, unless the skill sets up or
    // buffs, which pays off early.
    if (skill.cooldown >= 4 && state.hp_ratio > 0.65 && !skill.has(Setup, Buff))
        score -= 45;
    return score;
}

// The result is a positive amount that Breakdown::sum subtracts, so a higher number here makes the
// skill less likely.
double Scorer::scoreRiskValue() const
{
    double risk = memory.getRepeatPenalty(skill.index);
    if (repeatsBuff() || repeatsDebuff())
        risk += 140;
    if (skill.has(Control) && profile.enemy_disabled)
        risk += 120;
    if (skill.has(Debuff) && profile.enemy_protected)
        risk += 150;
    if (skill.cooldown >= 4 && skill.has(Damage) && state.hp_ratio < 0.18 && !skill.has(Finisher))
        risk += 55;
    if (skill.has(Disperse) && profile.enemy_buff_count == 0)
        risk += 90;
    return risk;
}

double Scorer::scoreResourcePlanning()
{
    const double cost = getSkillCPCost(skill.attack);
    const HealthManager& pools = actor.health_manager;
    if (cost <= 0 || pools.max_cp <= 0)
        return 0;
    const double left = pools.current_cp - cost;
    // The reserve is looked up even when the pool is plentiful, and this spends look-ahead that
    // the team term may then lack.
    const double reserve = lookahead.getBestFutureHighImpactCPCost(actor, skill, target);

    double score = 0;
    // With 300 of 1000 left, a cost of 200 leaves 100. A reserve of 250 then costs 95, and the
    // remaining tenth of the pool costs another 45.
    if (left < reserve && !skill.has(Finisher, Healing, Control))
        score -= 95;
    if (left / pools.max_cp < 0.15 && profile.self_cp_ratio > 0.15 && !skill.has(Finisher))
        score -= 45;
    if (damage >= state.current_hp)
        score += 120;
    if (skill.prepares())
        score += left >= 0 ? 25 : -120;
    return score;
}

double Scorer::scoreTeamCoordination()
{
    const bool hasTeam = actor.fight.team(actor.place.team).size() > 1; // living or not
    const auto& last = situation.tactics.lastOn(target.place);

    double score = 0;
    if (repeatsDebuff())
        score -= 120;
    // This looks at the team's last note on the target, so it also holds back an effect that an
    // ally has just used there, for up to two turns.
    if (skill.has(Debuff) && last && skill.hasEffect(last->effect) && memory.decisionTurn - last->turn <= 2)
        score -= 95;
    if (skill.has(Debuff) && hasTeam)
        score += std::min(120.0, shareOfLife(lookahead.getBestTeamFutureDamage(actor, target)) * 90);
    if (skill.has(Damage) && state.is_vulnerable && hasTeam)
        score += 45;
    if (situation.team.alive_count > 1 && skill.targetsTeam())
        score += 30 + 18 * situation.team.unbuffed_count;
    return score;
}

double Scorer::scoreSurvivalRisk()
{
    // The risk scales every bonus below, so healing at a risk of 0.5 earns 70.
    const double risk = deathRisk();
    double score = 0;
    if (skill.has(Healing))
        score += 140 * risk;
    if (skill.isDefensive() || skill.has(Purify))
        score += 115 * risk;
    if (skill.has(Control) && profile.isOpenToControl())
        score += 90 * risk;
    // Preparing without protection is punished only above 0.7, and scoreAntiStupidRules adds a
    // further penalty above 0.75.
    if (preparesUnguarded() && risk > 0.7)
        score -= 120 * risk;
    return score;
}

double Scorer::scoreIntentAlignment() const
{
    switch (situation.intent) {
    case Intent::Defensive:
        // The order favours staying alive: a heal that also controls gets 70 and not 45, and a
        // defensive setup escapes the penalty.
        return firstThatApplies({
            {skill.has(Healing, Purify) || skill.isDefensive(), 70},
            {skill.has(Control), 45},
            {skill.has(Setup), -45},
        });
    case Intent::Setup:
        return firstThatApplies({
            {skill.prepares(), 55},
            {skill.has(Damage) && state.hp_ratio > 0.45, -20},
        });
    case Intent::BurstReady:
        return firstThatApplies({
            {skill.has(Damage), 70},
            {skill.has(Debuff) && !state.is_vulnerable, 35},
        });
    case Intent::Control:
        return firstThatApplies({
            {skill.has(Control), 70},
            {skill.has(Debuff), 30},
        });
    // This case leaves the switch for the leanings below it, while the others return.
    case Intent::Aggressive: break;
    }
    return firstThatApplies({
        {skill.has(Damage, Finisher), 45},
        {skill.has(Healing) && profile.self_hp_ratio > 0.55, -55},
    });
}

double Scorer::scorePersonalityModifier() const
{
    // A personality that matches none of these names leaves the score untouched.
    const Key personality = situation.personality;
    if (personality == BERSERKER)
        return firstThatApplies({
            {skill.has(Damage, Finisher), 45},
            {skill.has(Healing) && profile.self_hp_ratio > 0.25, -40},
            {skill.has(Setup) && state.hp_ratio > 0.6, 20},
        });
    if (personality == GUARDIAN)
        return firstThatApplies({
            {skill.has(Healing) || skill.isDefensive() || skill.targetsTeam(), 45},
            {skill.has(Damage) && profile.self_hp_ratio < 0.35, -25},
        });
    if (personality == TACTICIAN)
        return firstThatApplies({
            {skill.has(Setup, Debuff) || skill.next_skill >= 0, 35},
            {skill.has(Disperse) && profile.enemy_buff_count > 0, 25},
        });
    if (personality == TRICKSTER)
        return firstThatApplies({
            {skill.has(Control, Debuff, Disperse), 45},
            {skill.has(Damage) && state.hp_ratio > 0.45, -15},
        });
    if (personality == HEALER)
        return firstThatApplies({
            {skill.has(Healing, Purify) || skill.targetsTeam(), 55},
            {skill.has(Damage) && profile.self_hp_ratio < 0.45, -20},
        });
    return 0;
}

double Scorer::scorePlanningMemory() const
{
    double score = 0;
    // Keeping to the planned target and skill brings 75, and a damaging skill after a planned
    // setup brings 140 in all.
    if (memory.plannedTarget == target.place) {
        score += 20;
        if (memory.plannedSkill == skill.index)
            score += 55;
        if (memory.plannedIntent == Intent::Setup && (skill.has(Damage, Finisher) || state.is_vulnerable))
            score += 65;
        if (memory.plannedIntent == Intent::Control && skill.has(Damage) && state.is_disabled)
            score += 45;
    }
    // This stands apart from the plan: a recent setup on the target rewards damage even if the
    // plan has since moved elsewhere.
    if (memory.lastSetupTarget == target.place && memory.turnsSinceSetup <= 2 && skill.has(Damage))
        score += 60;
    return score;
}

double Scorer::scoreAntiStupidRules()
{
    const double risk = deathRisk();
    double score = 0;
    if (skill.has(Healing) && profile.self_hp_ratio > 0.62 && risk < 0.25)
        score -= 130;
    // Repeating a debuff is charged in several terms: 140 as risk, 120 in the team term and 150
    // here, which makes 410 together.
    if (repeatsDebuff())
        score -= 150;
    if (preparesUnguarded() && risk > 0.75)
        score -= 150;
    if (repeatsBuff())
        score -= 130;
    // A buff of one turn at most is poor use of a turn when life is low, unless it defends.
    if (skill.has(Buff) && skill.longestDuration() <= 1 && profile.self_hp_ratio < 0.25 && !skill.isDefensive())
        score -= 60;
    if (skill.has(Damage) && state.hp_ratio <= 0.3)
        score += 55;
    // Damage far beyond the remaining life is wasteful. With 1000 at most and 200 left, a blow of
    // 600 overshoots by 400, more than the allowed 350, so 5 remains of the bonus above.
    if (skill.has(Damage) && damage - state.current_hp > 0.35 * maxHpOf(target) && !skill.has(Finisher))
        score -= 50;
    return score;
}

} // namespace combat::ai
