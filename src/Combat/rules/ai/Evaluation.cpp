/*
 * Works out the full score of one skill by asking a Scorer for its terms and adding them up, and
 * answers whether a setup would bring the target down next turn. The terms share the decision's
 * look-ahead, so what one skill spends is missing for the skills scored after it. A new Scorer is
 * made for every question and keeps the skill's own damage ready for its terms.
 */
#include "Combat/rules/ai/Evaluation.h"

#include "Combat/rules/ai/Scorer.h"

namespace combat::ai {

// The skill's own damage is estimated without touching the look-ahead, so making a Scorer spends
// nothing.
Scorer::Scorer(const SkillMetadata& skill, const Situation& situation, Lookahead& lookahead)
    : skill(skill), situation(situation), damage(estimateActualDamage(situation.actor, skill.attack, situation.target)),
      lookahead(lookahead)
{
}

double Breakdown::sum() const
{
    // Only the risk is taken off. The survival term is added, because it already carries its own
    // sign and can be a bonus or a penalty.
    return (immediate + strategic + combo + timing + lookahead - risk) +
           (burst + expected_value + two_turn + resource + team_coordination + survival_risk + intent_score +
            personality_score + plan_score + anti_stupid);
}

Evaluation evaluateSkillAction(const SkillMetadata& skill, const Situation& situation, Lookahead& lookahead)
{
    // Designated initialisers run in the order of the fields, so moving a field of Breakdown or a
    // line here changes scores and not just layout.
    Scorer scorer(skill, situation, lookahead);
    // The order counts: an earlier term spends the look-ahead that a later one then lacks.
    const Breakdown terms{
        .immediate = scorer.scoreImmediateValue(),
        .strategic = scorer.scoreStrategicValue(),
        .combo = scorer.scoreComboPotential(),
        .timing = scorer.scoreTimingValue(),
        .risk = scorer.scoreRiskValue(),
        .lookahead = scorer.estimateLookaheadValue(),
        .burst = scorer.scoreBurstWindow(),
        .expected_value = scorer.scoreExpectedValue(),
        .two_turn = scorer.scoreTwoTurnLookahead(),
        .resource = scorer.scoreResourcePlanning(),
        .team_coordination = scorer.scoreTeamCoordination(),
        .survival_risk = scorer.scoreSurvivalRisk(),
        .intent_score = scorer.scoreIntentAlignment(),
        .personality_score = scorer.scorePersonalityModifier(),
        .plan_score = scorer.scorePlanningMemory(),
        .anti_stupid = scorer.scoreAntiStupidRules(),
    };
    return {.skill = &skill, .actual_damage = scorer.damage, .breakdown = terms, .score = terms.sum(), .reason = {}};
}

std::optional<double> killNextTurnWithSetup(const SkillMetadata& skill, const Situation& situation,
                                            Lookahead& lookahead)
{
    // A fallen target or a skill that prepares nothing ends the matter before any look-ahead is
    // spent.
    const double life = situation.state.current_hp;
    if (life <= 0 || !skill.prepares())
        return {};
    Scorer scorer(skill, situation, lookahead);
    // A skill that kills at once needs no setup to do so.
    if (scorer.damage >= life)
        return {};
    const double coming = scorer.estimateDamageAfterSetup();
    // The coming damage must reach the present life by itself, without counting this turn's blow.
    // With 500 life and a blow of 200, a coming 520 qualifies and 450 does not.
    return coming >= life ? std::optional(coming) : std::nullopt;
}

QString scoreLine(const Evaluation& evaluation, const Situation& situation)
{
    const Breakdown& terms = evaluation.breakdown;
    // This is the order of the log line, not the order in which the terms were worked out.
    const std::pair<const char*, double> labelled[] = {
        {" now:", terms.immediate},
        {" strategy:", terms.strategic},
        {" combo:", terms.combo},
        {" timing:", terms.timing},
        {" burst:", terms.burst},
        {" ev:", terms.expected_value},
        {" 2turn:", terms.two_turn},
        {" resource:", terms.resource},
        {" team:", terms.team_coordination},
        {" survivalRisk:", terms.survival_risk},
        {" intentScore:", terms.intent_score},
        {" personalityScore:", terms.personality_score},
        {" plan:", terms.plan_score},
        {" antiStupid:", terms.anti_stupid},
        {" risk:", terms.risk},
        {" next:", terms.lookahead},
    };
    QString line = "Utility score " + QString::number(roundOf(evaluation.score)) +
                   " | intent:" + nameOf(situation.intent) + " personality:" + situation.personality;
    for (const auto& [label, term] : labelled)
        line += label + QString::number(roundOf(term));
    return line;
}

} // namespace combat::ai
