// What a skill gains, now and in the turns to come. No expression asks the look-ahead twice, since the order in which
// its parts are worked out would be the compiler's.
#include "Combat/rules/ai/Choices.h"
#include "Combat/rules/ai/Scorer.h"

namespace combat::ai {

// Each call may spend examinations, so two calls in a row can differ. The skill itself is passed
// along so that it counts as cooling down afterwards.
double Scorer::nextTurnDamage()
{
    return lookahead.getBestFutureActualDamage(actor, &skill, target);
}

// None unless the skill has a follow-up that can be played next turn.
std::optional<double> Scorer::followUpDamage() const
{
    // Anything but a record at that index means that there is no follow-up. A skill that follows
    // itself must have a cooldown of at most 1 to count.
    const Value followUp = actor.attacks()[skill.next_skill];
    if (!followUp.isRecord() || !willBeReadyWithin(1, actor, skill.next_skill, &skill))
        return {};
    return estimateActualDamage(actor, followUp, target);
}

double Scorer::normalizeFutureDamageValue(double amount) const
{
    // A share of 0.5 is worth 90, and from about 1.44 on the value stays at 260.
    return amount > 0 ? std::min(260.0, shareOfLife(amount) * 180) : 0;
}

// The damage that a skill tagged as a buff adds next turn.
double Scorer::buffGain()
{
    const double next = nextTurnDamage();
    if (next <= 0)
        return 0;
    const double castProbability = nextTurnDamage() > 0 ? 1 : 0.35; // asked anew, and so doubted once the look is spent
    // A defensive buff gains weight as the enemy weakens: 0.75 at full life, 1.35 at a ratio of
    // 0.4. Other buffs keep a weight of 1.
    const double need = skill.isDefensive() ? 0.75 + std::max(0.0, 1 - profile.self_hp_ratio) : 1;
    const double reach = skill.targetsTeam() ? 1.25 : 1;
    return next * skill.buffDamageMultiplier() * skill.durationFactor() * castProbability * need * reach;
}

// The same of a debuff.
double Scorer::debuffExtraDamage(bool isProtected)
{
    const double next = nextTurnDamage();
    if (next <= 0)
        return 0;
    // A vulnerable target raises the gain and a protected one cuts it; both together leave 0.5625
    // of it. Unlike buffGain, this asks the look-ahead only once.
    return next * skill.debuffExploitMultiplier() * skill.durationFactor() * skill.chanceFactor() *
           (state.is_vulnerable ? 1.25 : 1) * (isProtected ? 0.45 : 1);
}

double Scorer::estimateDefensiveExpectedValue() const
{
    // A defensive skill that also heals starts from 145. At a life ratio of 0.3 that becomes 101.5
    // before the duration counts, and the floor of 0.2 keeps some value at full life.
    return (45 + (skill.isDefensive() ? 55 : 0) + (skill.has(Healing) ? 45 : 0)) * skill.durationFactor() *
           std::max(0.2, 1 - profile.self_hp_ratio);
}

double Scorer::estimateDamageAfterSetup()
{
    // The better of the follow-up and the best blow counts, not their sum. Only one of the two
    // asks the look-ahead, so the order of the arguments does not matter.
    double coming = std::max(followUpDamage().value_or(0), nextTurnDamage());
    if (skill.has(Buff))
        coming += buffGain();
    if (skill.has(Debuff))
        coming += debuffExtraDamage(profile.enemy_protected);
    return coming;
}

// ---- The terms.

double Scorer::scoreImmediateValue()
{
    double score = scoreUtilityEffects(skill, &profile);
    if (skill.has(Damage)) {
        // A damaging skill returns here, so the buff and debuff gains below count only for skills
        // that do no damage. A share of 0.5 with a damage boost against a target at 0.25 gives 90
        // + 22.5 + 45, plus the worth of its effects.
        const double share = std::min(1.5, shareOfLife(damage));
        return 180 * share + (profile.has_damage_boost ? 45 * share : 0) + (state.hp_ratio <= 0.3 ? 45 : 0) + score;
    }
    if (skill.has(Buff))
        score += 0.9 * normalizeFutureDamageValue(buffGain());
    if (skill.has(Debuff))
        score += 0.75 * debuffExploit();
    return score;
}

double Scorer::scoreStrategicValue()
{
    double score = 0;
    if (skill.has(Buff) && !repeatsBuff()) {
        score += profile.self_hp_ratio < 0.45 ? 95 : 55;
        score += normalizeFutureDamageValue(buffGain());
    }
    if (skill.has(Debuff) && !repeatsDebuff() && !profile.enemy_protected) {
        // A debuff loses its base value as the target nears its end: at a ratio of 0.3 it is 45,
        // and at 0.25 or less nothing but the exploit gain remains.
        if (state.hp_ratio > 0.35)
            score += profile.enemy_threat >= 90 ? 150 : 110;
        else if (state.hp_ratio > 0.25)
            score += 45;
        score += debuffExploit();
    }
    if (skill.has(Disperse) && profile.enemy_buff_count > 0)
        score += 95 + 15 * profile.enemy_buff_count;
    if (skill.has(Purify))
        score += 55 * profile.self_debuff_count;
    if (skill.has(Control) && profile.isOpenToControl())
        score += 85;
    return score;
}

double Scorer::scoreComboPotential()
{
    double score = 0;
    // Preparing is worth 80 while no damage boost is active and 45 once there is one.
    if (skill.has(Setup))
        score += 45 + (profile.has_damage_boost ? 0 : 35);
    if (actor.next_skill == skill.index && actor.info["combo_skill"].toBool())
        score += 140;
    if (const auto followUp = followUpDamage())
        score += std::clamp(shareOfLife(*followUp) * 160, 25.0, 180.0);
    if (skill.has(Debuff, Control))
        score += std::min(120.0, shareOfLife(nextTurnDamage()) * 100);
    return score;
}

double Scorer::estimateLookaheadValue()
{
    // The share is kept in a variable because asking again for the bonus below would spend more of
    // the look-ahead. At a share of 1 a preparing skill gets 160 + 120 + 120 before any follow-up.
    const double next = shareOfLife(nextTurnDamage());
    double score = std::min(220.0, next * 160);
    if (skill.prepares())
        score += 120 + std::min(140.0, next * 120);
    if (const auto followUp = followUpDamage())
        score += std::min(180.0, shareOfLife(*followUp) * 160);
    return profile.enemy_disabled ? score * 0.8 : score;
}

double Scorer::scoreBurstWindow()
{
    double score = 0;
    if (skill.has(Damage) && state.is_vulnerable)
        score += 90 + std::min(120.0, shareOfLife(damage) * 120);
    if (skill.has(Debuff))
        score += 0.8 * normalizeFutureDamageValue(debuffExtraDamage(false));
    return score;
}

double Scorer::scoreExpectedValue()
{
    const double chance = skill.chanceFactor();
    double score = 0;
    if (skill.has(Damage) && chance < 1)
        score -= std::min(160.0, shareOfLife(damage) * 120 * (1 - chance));
    if (skill.has(Buff))
        score += normalizeFutureDamageValue(buffGain()) * chance * 0.35;
    if (skill.has(Buff) && skill.isDefensive())
        score += estimateDefensiveExpectedValue() * chance;
    if (skill.has(Debuff))
        score += debuffExploit() * chance * 0.4;
    if (skill.has(Debuff) && skill.has(Control))
        score += std::min(90.0, profile.enemy_threat) * chance;
    return score;
}

double Scorer::scoreTwoTurnLookahead()
{
    const double next = nextTurnDamage();
    // This search covers attacks that are ready next turn as well as those ready the turn after.
    // It comes second, so it finds only what the first question left of the look-ahead.
    const double withinTwo = lookahead.getBestFutureActualDamageTwoTurns(actor, skill, target);
    double score = std::min(120.0, shareOfLife(next) * 80) + std::min(90.0, shareOfLife(withinTwo) * 55);
    if (skill.prepares())
        score += std::min(120.0, shareOfLife(next + withinTwo) * 45);
    // An enemy close to falling is held back from skills that neither heal, control nor defend.
    if (profile.self_hp_ratio < 0.22 && !skill.has(Healing, Control) && !skill.isDefensive())
        score -= 120;
    return score;
}

} // namespace combat::ai
