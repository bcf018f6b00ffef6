/*
 * Evaluates the candidates against the situation and picks the one to play. Each evaluation is
 * tested for a kill, then for survival, then for a kill prepared for the next turn, and the best
 * of each group is held by a pointer. If no group has a winner, a weighted draw among the
 * near-best ordinary scores decides. Debug logging changes how many candidates are evaluated, not
 * just what is printed.
 */
#include "Combat/rules/ai/Utility.h"

#include "Combat/rules/ai/Choices.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat::ai {

Q_LOGGING_CATEGORY(aiLog, "quillmoor.ai", QtWarningMsg)

namespace {

constexpr double JITTER_WINDOW = 0.18;

bool isBetterBy(double Evaluation::*score, const Evaluation& one, const Evaluation& other)
{
    // On equal scores the lower index wins, so the result doesn't depend on the order of the
    // candidates.
    return one.*score > other.*score || (one.*score == other.*score && one.skill->index < other.skill->index);
}

void keepBestOverride(const Evaluation*& held, const Evaluation& passed)
{
    if (!held || isBetterBy(&Evaluation::override_score, passed, *held))
        held = &passed;
}

// Always true, for the test that has been passed.
bool overrideWith(Evaluation& evaluation, double score, const char* reason, double first, double second)
{
    evaluation.override_score = score;
    if (aiLog().isDebugEnabled())
        evaluation.reason = QString(reason).arg(roundOf(first)).arg(roundOf(second));
    return true;
}

bool passesLethal(Evaluation& evaluation, const Situation& situation)
{
    const double damage = evaluation.actual_damage, life = situation.state.current_hp;
    if (damage < life || evaluation.skill->isFriendlyAction())
        return false;
    // The least overkill wins, then the cooldown weighs in: 500 damage against 450 life with a
    // cooldown of 2 gives 100000 - 50 - 20 = 99930.
    return overrideWith(evaluation, 100000 - (damage - life) - 10.0 * evaluation.skill->cooldown,
                        "LETHAL override | damage:%1 targetHP:%2", damage, life);
}

std::optional<double> survivalValue(const SkillMetadata& skill, const Situation& situation)
{
    // The first case that fits decides, so a skill that both heals and shields is valued as
    // healing. A defensive skill that is already active can still count for its control or its
    // purifying. No value means that the skill doesn't help survival.
    const CombatProfile& profile = situation.profile;
    if (skill.has(Tag::Healing))
        return 900 + scoreUtilityEffects(skill, &profile);
    if (skill.isDefensive() && !skill.isActiveOn(situation.actor))
        return 760 + scoreUtilityEffects(skill, &profile);
    if (skill.has(Tag::Control) && profile.isOpenToControl())
        return 680 + scoreUtilityEffects(skill, &profile);
    if (skill.has(Tag::Purify) && profile.self_debuff_count > 0)
        return 620 + 50 * profile.self_debuff_count;
    return {};
}

bool passesSurvival(Evaluation& evaluation, const Situation& situation)
{
    const double life = situation.profile.self_hp_ratio;
    const auto value = life < 0.25 ? survivalValue(*evaluation.skill, situation) : std::nullopt;
    if (!value)
        return false;
    // Lets another rescue take over from a repeated one. A heal used twice and played last loses
    // 138, so its base of 900 falls to 762, barely above the 760 of a fresh defensive skill.
    const double score = *value - situation.memory.getRepeatPenalty(evaluation.skill->index);
    return overrideWith(evaluation, score, "SURVIVAL override | selfHP:%1% score:%2", life * 100, score);
}

bool passesSetupKill(Evaluation& evaluation, const Situation& situation, Lookahead& lookahead)
{
    const auto coming = killNextTurnWithSetup(*evaluation.skill, situation, lookahead);
    if (!coming)
        return false;
    return overrideWith(evaluation, 50000 + evaluation.breakdown.lookahead - evaluation.breakdown.risk,
                        "SETUP-KILL override | nextTurnDamage:%1 targetHP:%2", *coming, situation.state.current_hp);
}

void explainScore(Evaluation& evaluation, const Situation& situation)
{
    evaluation.reason = scoreLine(evaluation, situation);
    qCDebug(aiLog).noquote() << QString("[AI] %1 | idx:%2 tags:%3 damage:%4 |")
                                    .arg(situation.actor.player_identification)
                                    .arg(evaluation.skill->index)
                                    .arg(evaluation.skill->tagNames().join(','))
                                    .arg(roundOf(evaluation.actual_damage))
                             << evaluation.reason;
}

} // namespace

std::optional<Evaluation> selectUtilityPlannedAction(const std::vector<const SkillMetadata*>& candidates,
                                                     const Situation& situation, Lookahead& lookahead,
                                                     int& evaluatedSkillCount)
{
    const bool isLogged = aiLog().isDebugEnabled();
    std::vector<Evaluation> evaluated;
    // One evaluation is added per candidate, so the vector never outgrows this and the pointers
    // stay valid.
    evaluated.reserve(candidates.size()); // the three below point into it
    const Evaluation *lethal = nullptr, *survival = nullptr, *setup = nullptr;

    for (const SkillMetadata* skill : candidates) {
        ++evaluatedSkillCount;
        Evaluation& evaluation = evaluated.emplace_back(evaluateSkillAction(*skill, situation, lookahead));
        if (isLogged)
            explainScore(evaluation, situation);
        if (passesLethal(evaluation, situation))
            keepBestOverride(lethal, evaluation);
        // A kill outranks the other two groups, so without logging the rest needn't be evaluated,
        // and evaluatedSkillCount stops here too.
        if (lethal && !isLogged)
            break;
        if (passesSurvival(evaluation, situation))
            keepBestOverride(survival, evaluation);
        if (passesSetupKill(evaluation, situation, lookahead))
            keepBestOverride(setup, evaluation);
    }

    // The order of this list ranks the groups; override scores are compared only within one. The
    // winner is returned as a copy, since the vector ends with the function.
    for (const Evaluation* winner : {lethal, survival, setup})
        if (winner)
            return *winner;
    if (evaluated.empty())
        return {};
    return pickJitteredBest(evaluated, situation.actor.fight.dice);
}

const Evaluation& pickJitteredBest(const std::vector<Evaluation>& evaluated, Dice& dice)
{
    const Evaluation& best = *std::ranges::min_element(
        evaluated, [](const auto& one, const auto& other) { return isBetterBy(&Evaluation::score, one, other); });
    // Below zero the floor would lie above the best score: -100 * 0.82 is -82, and not even the
    // best would enter the pool.
    if (best.score <= 0)
        return best;

    // With a best score of 100 the floor is 82. Scores of 100, 90 and 82 then weigh 19, 9 and 1,
    // and 81 is left out. In that order the sums are 19, 28 and 29, so a draw of 20 picks the 90.
    // The added 1 keeps a score right at the floor from weighing nothing.
    const double floor = best.score * (1 - JITTER_WINDOW);
    std::vector<std::pair<const Evaluation*, double>> pool; // each with the sum of the weights up to it
    double total = 0;
    for (const Evaluation& evaluation : evaluated)
        if (evaluation.score >= floor)
            pool.emplace_back(&evaluation, total += evaluation.score - floor + 1);
    // A lone candidate is taken without using up a random number.
    if (pool.size() < 2)
        return best;

    const double drawn = dice.random() * total;
    for (const auto& [evaluation, upTo] : pool)
        if (drawn < upTo)
            return *evaluation;
    return best;
}

} // namespace combat::ai
