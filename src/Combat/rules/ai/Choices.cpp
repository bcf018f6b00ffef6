/*
 * Rates an enemy's skills in points and picks among those that are ready. Every rating rests on
 * the effects of a skill, on its tags and kinds, or on its damage, and the combat profile shifts
 * the weights to suit the moment; where the profile may be null, fixed middling values are used.
 * buildActionCandidates narrows the repertoire to a short list with a quick score, while
 * findReadySkillByType and selectBestMove each choose one skill through bestReady. Nothing here
 * alters the enemy, its skills or its memory.
 */
#include "Combat/rules/ai/Choices.h"

#include "Combat/rules/fighters/Creature.h"

namespace combat::ai {
namespace {

// The kinds add up, as one effect can be several at once: high value and a damage boost make 35 +
// 75 + 55 = 165. Without a profile the enemy counts as neither threatened nor hurt.
double scoreSelfBuffEffect(EffectKinds kinds, const CombatProfile* profile)
{
    const bool isThreatened = profile && profile->enemy_threat >= 90;
    double score = 35;
    if (kinds.has(Kind::HighValue))
        score += 75;
    if (kinds.has(Kind::DamageBoost))
        score += 55;
    if (kinds.has(Kind::Defensive))
        score += isThreatened ? 55 : 30;
    if (kinds.has(Kind::LastStand))
        score += isThreatened ? 80 : 45;
    if (profile && profile->self_hp_ratio < 0.45)
        score += 35;
    return score;
}

// Only the first kind that fits counts, so an effect that is both offensive and a matter of tempo
// is rated as offensive. Protection lowers the value: an offensive debuff drops from 140 to 35,
// before the 25 for pressure.
double scoreDebuffEffect(EffectKinds kinds, const CombatProfile* profile)
{
    const bool isProtected = profile && profile->enemy_protected;
    if (kinds.has(Kind::Offensive))
        return 25 + (isProtected ? 10 : 115) + (profile && profile->pressure > 0.25 ? 25 : 0);
    if (kinds.has(Kind::Tempo))
        return 25 + (isProtected ? 5 : 90) + (profile && !profile->enemy_disabled ? 20 : 0);
    if (kinds.has(Kind::Resource))
        return 25 + (isProtected ? 5 : 55) + (profile && profile->enemy_cp_ratio >= 0.45 ? 35 : 0);
    return 25 + (isProtected ? 0 : 35);
}

double scoreEffect(const SkillEffect& effect, const CombatProfile* profile)
{
    const EffectKinds kinds = effect.kinds;
    // Disperse, stun and drain are rated before the target is looked at, and the first match ends
    // the search; an effect of several kinds is never counted twice.
    if (kinds.has(Kind::Disperse))
        return profile && (profile->enemy_protected || profile->enemy_buff_count > 0) ? 140 : 40;
    if (kinds.has(Kind::Stun))
        return profile && profile->isOpenToControl() ? 110 : 25;
    if (kinds.has(Kind::Drain))
        return profile && profile->enemy_cp_ratio >= 0.4 && !profile->enemy_protected ? 80 : 20;
    if (effect.target() == u"self") {
        // The worth of healing grows with the life lost: at a ratio of 0.3 it is 0.7 * 180 = 126,
        // and a threat above 120 raises that to 161.
        if (kinds.has(Kind::Heal))
            return profile ? (1 - profile->self_hp_ratio) * 180 + (profile->enemy_threat > 120 ? 35 : 0) : 45;
        if (kinds.has(Kind::Resist))
            return profile && profile->enemy_threat > 90 ? 80 : 25;
        if (kinds.has(Kind::Buff))
            return scoreSelfBuffEffect(kinds, profile);
    }
    return kinds.has(Kind::Debuff) ? scoreDebuffEffect(kinds, profile) : 0;
}

double scoreCheapSetupValue(const SkillMetadata& skill, const CombatProfile* profile)
{
    double score = 35;
    if (skill.kinds.has(Kind::DamageBoost))
        score += 80;
    if (skill.next_skill >= 0)
        score += 65;
    // Preparing further is worth less once a boost is listed: a boosting skill with a follow-up
    // falls from 35 + 80 + 65 = 180 to 135. Defensive skills are spared both deductions, healing
    // ones just the second.
    if (profile && profile->has_damage_boost && !skill.isDefensive())
        score -= 45;
    if (profile && profile->self_hp_ratio < 0.25 && !skill.isDefensive() && !skill.has(Tag::Healing))
        score -= 70;
    return score;
}

// An attack may also name its type itself, and then its effects aren't looked at.
bool answersQuery(const SkillMetadata& skill, const SkillQuery& query)
{
    // Indexed by the value of the Kind asked for, so the names must follow the order of that enum,
    // and a query may ask for nothing beyond these eight.
    static constexpr Key typeNames[] = {u"purify", u"buff", u"resist", u"disperse",
                                        u"heal",   u"stun", u"drain",  u"debuff"};
    const auto fits = [&](const SkillEffect& effect) {
        return effect.kinds.has(query.type) && (query.target.isEmpty() || effect.target() == query.target);
    };
    if (query.areaOnly && !skill.is_aoe)
        return false;
    return skill.attack["type"].toString() == typeNames[int(query.type)] || std::ranges::any_of(skill.effects, fits);
}

double scoreAsType(const SkillMetadata& skill, Kind type)
{
    // The effects are rated without a profile, so a search by type doesn't depend on how the
    // battle is going.
    switch (type) {
    case Kind::Heal: return 120 + scoreUtilityEffects(skill, nullptr);
    case Kind::Purify: return 105;
    case Kind::Resist: return 95;
    case Kind::Disperse: return 90;
    case Kind::Stun: return 100;
    case Kind::Buff: return scoreCheapSetupValue(skill, nullptr);
    default: return skill.damage * 80 + scoreUtilityEffects(skill, nullptr);
    }
}

double scoreReadyTypeChoice(const SkillMetadata& skill, const SkillQuery& query)
{
    double score = scoreAsType(skill, query.type);
    if (query.areaOnly && skill.is_aoe)
        score += 45;
    if (query.target == u"self" && skill.targetsSelf())
        score += 35;
    score += skill.chanceFactor() * 30 + skill.durationFactor() * 20;
    // Less than any of the weights above, this settles near ties in favour of the skill listed
    // earlier.
    return score - skill.index * 0.001;
}

// Of two that score alike, the earlier.
const SkillMetadata* bestReady(const EnemyModel& enemy, const Repertoire& skills, const auto& isEligible,
                               const auto& scoreOf)
{
    const SkillMetadata* best = nullptr;
    double bestScore = 0;
    for (const SkillMetadata& skill : skills) {
        if (!enemy.isReady(skill.index) || !isEligible(skill))
            continue;
        // The first eligible skill is taken whatever its score, so that one below 0 can still win.
        // The result is null if no skill is both ready and eligible.
        if (const double score = scoreOf(skill); !best || score > bestScore) {
            best = &skill;
            bestScore = score;
        }
    }
    return best;
}

} // namespace

double scoreUtilityEffects(const SkillMetadata& skill, const CombatProfile* profile)
{
    double score = 0;
    for (const SkillEffect& effect : skill.effects)
        score += scoreEffect(effect, profile);
    return score;
}

double scoreCandidatePrepass(const SkillMetadata& skill, const CombatProfile& profile, const Memory& memory)
{
    double score = 80 * skill.damage;
    if (skill.is_aoe)
        score += 25;
    if (skill.has(Tag::Finisher))
        score += profile.target_hp_ratio <= 0.4 ? 120 : 25;
    // At a quarter of its life the enemy gives healing 0.75 * 220 = 165 points; at full life it
    // gives none.
    if (skill.has(Tag::Healing))
        score += (1 - profile.self_hp_ratio) * 220;
    // Grows with each debuff without a limit: three make 195 points, and with none the tag is
    // worth nothing.
    if (skill.has(Tag::Purify))
        score += 65 * profile.self_debuff_count;
    if (skill.has(Tag::Disperse))
        score += 35 * profile.enemy_buff_count;
    if (skill.has(Tag::Control))
        score += profile.isOpenToControl() ? 95 : 20;
    if (skill.has(Tag::Buff, Tag::Setup))
        score += scoreCheapSetupValue(skill, &profile);
    if (skill.has(Tag::Debuff))
        score += profile.enemy_protected ? 20 : 85;
    if (skill.isDefensive())
        score += profile.self_hp_ratio < 0.45 ? 95 : 35;
    // Repetition weighs half as much here as in scoreSkillChoice, so a skill used lately is less
    // likely to drop off the short list before it is looked at closely.
    return score - 0.5 * memory.getRepeatPenalty(skill.index) - 0.001 * skill.index;
}

std::vector<const SkillMetadata*> buildActionCandidates(const EnemyModel& enemy, const Repertoire& skills,
                                                        const CombatProfile& profile, const Memory& memory)
{
    std::vector<const SkillMetadata*> candidates;
    // Addressed by skill.index, which must therefore be below the size of the repertoire. Skills
    // that aren't ready keep a 0 that is never read.
    std::vector<double> pre_score(skills.size());
    for (const SkillMetadata& skill : skills)
        if (enemy.isReady(skill.index)) {
            candidates.push_back(&skill);
            pre_score[skill.index] = scoreCandidatePrepass(skill, profile, memory);
        }
    // Sorting has to come before the cut, so that the weakest are dropped. Being stable, it leaves
    // equal scores in the order of the repertoire.
    std::ranges::stable_sort(candidates, std::greater(),
                             [&](const SkillMetadata* skill) { return pre_score[skill->index]; });
    if (candidates.size() > MAX_EVALUATED_SKILLS)
        candidates.resize(MAX_EVALUATED_SKILLS);
    return candidates;
}

const SkillMetadata* findReadySkillByType(const EnemyModel& enemy, const Repertoire& skills, const SkillQuery& query)
{
    return bestReady(
        enemy, skills, [&](const SkillMetadata& skill) { return answersQuery(skill, query); },
        [&](const SkillMetadata& skill) { return scoreReadyTypeChoice(skill, query); });
}

double scoreSkillChoice(const SkillMetadata& skill, const CombatProfile* profile, const Memory& memory)
{
    // The damage number of a skill used on oneself is no harm to the opponent and isn't counted.
    const double damage = skill.is_self_skill ? 0 : skill.attack["dmg"].toNumber();
    double score = damage + (skill.is_aoe ? 35 : 0);
    if (profile) {
        score += profile->target_hp_ratio < 0.4 ? 60 : 0;
        score += profile->enemy_disabled ? 45 : 0;
        score += std::max(0.0, profile->pressure) * 80;
        score += profile->enemy_threat > 100 ? 35 : 0;
        // The boost adds in proportion: 100 damage gains 35 points, while a skill without damage
        // gains nothing.
        score += profile->has_damage_boost ? damage * 0.35 : 0;
        // Large enough to outweigh most of the bonuses above, since control and debuffs do little
        // against a protected opponent.
        score -= profile->enemy_protected && skill.has(Tag::Control, Tag::Debuff) ? 180 : 0;
    }
    return score + scoreUtilityEffects(skill, profile) - memory.getRepeatPenalty(skill.index);
}

const SkillMetadata& selectBestMove(const EnemyModel& enemy, const Repertoire& skills, const CombatProfile* profile,
                                    const Memory& memory)
{
    const SkillMetadata* best = bestReady(
        enemy, skills,
        [](const SkillMetadata& skill) {
            // Attacks whose own type is purify or resist are left out here; findReadySkillByType
            // can still find them.
            return !isAmong(skill.attack["type"].toString(), {u"purify", u"resist"});
        },
        [&](const SkillMetadata& skill) { return scoreSkillChoice(skill, profile, memory); });
    // With nothing ready and eligible, the first skill is returned whether it is ready or not. The
    // repertoire must not be empty, as front() needs an element.
    return best ? *best : skills.front();
}

} // namespace combat::ai
