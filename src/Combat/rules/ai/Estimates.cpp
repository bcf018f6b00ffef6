/*
 * Estimates what attacks could do now and within the next turns, from records, levels and
 * cooldowns. The Lookahead methods funnel into two searches, one over a creature's attacks and one
 * over a character's skills, and both draw on the same evaluation count. Callers must therefore
 * treat these methods as having a side effect, and 0 may mean either no damage or no examinations
 * left.
 */
#include "Combat/rules/ai/Estimates.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat::ai {

// An enemy strikes by its own level, an NPC by its target's.
double estimateActualDamage(const Creature& attacker, const Value& attack, const Fighter& target)
{
    const double raw = estimateCandidateDamage(attack);
    if (raw <= 0)
        return 0;
    // Static damage is not scaled by level, only rounded down.
    if (attack["is_static"].toBool())
        return std::floor(raw);
    return std::floor(raw * levelFactor(attacker.isNpc() ? target.getLevel() : attacker.getLevel()));
}

bool willBeReadyWithin(int turns, const Creature& creature, int index, const SkillMetadata* used)
{
    // The attack about to be used is judged by its full cooldown, since its current one still says
    // that it is ready. With a cooldown of 2 it is out of reach within one turn but back within
    // two.
    if (used && used->index == index)
        return used->cooldown <= turns;
    // An attack beyond the end of the cooldown list counts as ready.
    return index >= std::ssize(creature.curr_skill_cooldowns) || creature.curr_skill_cooldowns[index] <= turns;
}

double estimateDeathRisk(const CombatProfile& profile)
{
    // Both dangers together make 1.1, which is cut to 1.
    return std::min(1.0, (profile.self_hp_ratio < 0.25 ? 0.85 : 0) + (profile.enemy_threat > 120 ? 0.25 : 0));
}

Lookahead::Blow Lookahead::hardestWithin(int turns, const Creature& creature, const SkillMetadata* used,
                                         const Fighter& target)
{
    Blow hardest;
    const Value attacks = creature.attacks();
    for (int index = 0; index < attacks.size() && canEvaluateMore(); ++index) {
        // An attack that is still cooling down costs no examination. Those that are ready do, even
        // if they turn out to do no damage, so attacks late in a long list may never be looked at.
        if (!willBeReadyWithin(turns, creature, index, used))
            continue;
        ++evaluationCount;
        if (const double damage = estimateActualDamage(creature, attacks[index], target); damage > hardest.damage)
            hardest = {damage, attacks[index]};
    }
    return hardest;
}

// A character's skills count for what their records say, whatever its level.
double Lookahead::getBestFutureDamage(const CharacterModel& character)
{
    double best = 0;
    const auto examine = [&](const std::shared_ptr<Skill>& skill) {
        // Empty slots and skills with a cooldown above 1 are passed over without spending an
        // examination.
        if (!canEvaluateMore() || !skill || skill->cooldown > 1)
            return;
        ++evaluationCount;
        best = std::max(best, estimateCandidateDamage(skill->skill_info));
    };
    const ActionsManager& actions = character.actions_manager;
    std::ranges::for_each(actions.character_skills_mc, examine);
    std::ranges::for_each(actions.character_talent_skills_mc, examine);
    std::ranges::for_each(actions.character_senjutsu_skills_mc, examine);
    examine(actions.class_skill);
    return best;
}

double Lookahead::getBestFutureActualDamage(Fighter& fighter, const SkillMetadata* used, const Fighter& target)
{
    if (const CharacterModel* character = fighter.asCharacter())
        return getBestFutureDamage(*character);
    // Whatever is not a character is taken to be a creature, and the cast relies on that.
    return hardestWithin(1, static_cast<const Creature&>(fighter), used, target).damage;
}

double Lookahead::getBestFutureActualDamageTwoTurns(const Creature& actor, const SkillMetadata& used,
                                                    const Fighter& target)
{
    return hardestWithin(2, actor, &used, target).damage;
}

double Lookahead::getBestFutureHighImpactCPCost(const Creature& actor, const SkillMetadata& used, const Fighter& target)
{
    return getSkillCPCost(hardestWithin(2, actor, &used, target).attack);
}

double Lookahead::getBestTeamFutureDamage(const Fighter& actor, const Fighter& target)
{
    double best = 0;
    // The allies share what is left of the look-ahead, so those in earlier slots can use it up and
    // later ones then add 0.
    for (Fighter* ally : actor.fight.team(actor.place.team))
        if (ally != &actor && !ally->isDead())
            best = std::max(best, getBestFutureActualDamage(*ally, nullptr, target));
    return best;
}

double Lookahead::estimateDeathRisk(const Fighter& actor, Fighter& threat, const CombatProfile& profile)
{
    double risk = getBestFutureActualDamage(threat, nullptr, actor) / std::max(1, actor.health_manager.current_hp);
    // A blow of 300 against 1000 life gives 0.3, and a low own life lifts that to 0.65. If the
    // opponent is disabled, the whole sum shrinks to 0.2925.
    risk += profile.self_hp_ratio < 0.25 ? 0.35 : 0;
    risk += profile.enemy_threat > 110 ? 0.2 : 0;
    risk *= profile.enemy_disabled ? 0.45 : 1;
    return std::clamp(risk, 0.0, 1.0);
}

} // namespace combat::ai
