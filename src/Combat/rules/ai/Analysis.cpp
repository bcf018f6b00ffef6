/*
 * Condenses fighters into a few ratios, counts and flags, and draws the enemy's decisions from
 * them. findRuthlessTarget chooses whom to strike, analyzeTargetState measures that fighter, and
 * buildCombatProfile sets the measures against the actor's own to get a threat and a pressure.
 * selectIntent then weighs the profile together with the state of the target and of the team.
 * Memory supplies the life seen earlier, from which recent losses follow; it is read here and
 * never written. The personality stands apart and depends on the enemy's record or id alone.
 */
#include "Combat/rules/ai/Analysis.h"

#include "Combat/rules/ai/Estimates.h"
#include "Combat/rules/ai/Memory.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat::ai {
namespace {

constexpr double FINISH_HP_RATIO = 0.25;

double ratioValue(double part, double whole)
{
    // A maximum of 0 gives a ratio of 0 instead of a division by zero, so such a fighter reads as
    // having nothing left.
    return whole > 0 ? part / whole : 0;
}

double getCPRatio(const Fighter& fighter)
{
    return ratioValue(fighter.health_manager.current_cp, fighter.health_manager.max_cp);
}

// A buff that has run out counts for as long as it is listed.
bool listsBuff(const Fighter& fighter, Kind kind)
{
    return std::ranges::any_of(fighter.effects_manager.dataBuff,
                               [=](const Effect& buff) { return kindsOf(buff.key()).has(kind); });
}

bool isUnder(const Fighter& fighter, Kind kind)
{
    // Unlike listsBuff, this leaves out effects that are no longer active, and it looks among
    // buffs and debuffs alike.
    const auto counts = [=](const Effect& effect) { return effect.isActive() && kindsOf(effect.key()).has(kind); };
    const EffectsManager& held = fighter.effects_manager;
    return std::ranges::any_of(held.dataBuff, counts) || std::ranges::any_of(held.dataDebuff, counts);
}

double getEffectDamageAmount(const Effect& effect)
{
    // The first field with a positive amount wins, so the order of the names matters when an
    // effect has several.
    for (const char* field : {"amount_hp", "amount_prc", "amount_per_debuff", "amount"})
        if (const double amount = effect.number(field); amount > 0)
            return amount;
    return 0;
}

// One that the last attack didn't hurt is passed over. Of two alike, the later is taken.
Fighter* findFinishableTarget(const Fighters& targets, const Memory& memory)
{
    Fighter* pick = nullptr;
    double threshold = FINISH_HP_RATIO;
    for (Fighter* target : targets) {
        // A remembered life below 0 means that there is none to compare with. If the target was
        // left at 300 and still has 300, it is stale; at 299 it may be picked.
        const bool isStale = memory.previousTarget == target->place && memory.previousTargetHP >= 0 &&
                             target->health_manager.current_hp >= memory.previousTargetHP;
        if (maxHpOf(*target) > 0 && !isStale && getHPRatio(*target) <= threshold) {
            pick = target;
            // The limit sinks to the life of the latest pick: of 0.24, 0.1 and 0.2, the first two
            // are picked in turn and the third is refused.
            threshold = getHPRatio(*target);
        }
    }
    return pick;
}

Fighter* findMainPlayerTarget(const Fighters& opponents)
{
    return !opponents.empty() && opponents[0]->isCharacter() && !opponents[0]->isDead() ? opponents[0] : nullptr;
}

// Chakra counts only until somebody has been seen who is badly hurt.
Fighter* findWeakOrChargedTarget(const Fighters& targets)
{
    Fighter* pick = targets.empty() ? nullptr : targets[0];
    // Lies above an ordinary ratio, which is at most 1, so the first target sets the real value.
    double lowest = 101;
    int highestCP = -1;
    for (Fighter* target : targets) {
        if (getHPRatio(*target) < lowest) {
            lowest = getHPRatio(*target);
            pick = target;
        }
        // Chakra overrides the choice by life only when it beats the highest so far. A at 0.9 with
        // 100 chakra is picked first, then B at 0.5 with 20 for its lower life, then C at 0.7 with
        // 150 for its chakra.
        if (lowest > 0.4 && target->health_manager.current_cp > highestCP) {
            highestCP = target->health_manager.current_cp;
            pick = target;
        }
    }
    return pick;
}

// The share of its maximum that the fighter is below a remembered life, which is -1 if there is none.
double shareLostSince(double remembered, const Fighter& fighter)
{
    const double loss = remembered < 0 ? 0 : std::max(0.0, remembered - fighter.health_manager.current_hp);
    return ratioValue(loss, maxHpOf(fighter));
}

// Gives the same bucket for the same text in every run, as each character is weighted by its
// position: "ab" is 97 * 1 + 98 * 2 = 293, which is bucket 3 of 5. The sum is unsigned so that it
// may wrap around, and it is widened before abs because the lowest 32-bit value has no positive
// counterpart.
int stableStringBucket(const QString& text, int buckets)
{
    quint32 sum = 0;
    for (qsizetype at = 0; at < text.size(); ++at)
        sum += text[at].unicode() * quint32(at + 1);
    return int(std::abs(qint64(qint32(sum))) % buckets);
}

} // namespace

double maxHpOf(const Fighter& fighter)
{
    const HealthManager& pools = fighter.health_manager;
    return pools.max_hp > 0 ? pools.max_hp : pools.getMaxHP();
}

double getHPRatio(const Fighter& fighter)
{
    return ratioValue(fighter.health_manager.current_hp, maxHpOf(fighter));
}

bool targetIsDisabled(const Fighter& fighter)
{
    return isUnder(fighter, Kind::Disabling);
}

bool targetHasVulnerability(const Fighter& fighter)
{
    return isUnder(fighter, Kind::Vulnerability);
}

DotPressure analyzeDotPressure(const Fighter& fighter)
{
    DotPressure pressure;
    for (const Effect& debuff : fighter.effects_manager.dataDebuff) {
        const Effects::Row& row = Effects::rowOf(debuff.key());
        if (debuff.duration() <= 0 || !row.has(Effects::Trait::LosesHP) || row.has(Effects::Trait::CannotPurified))
            continue;
        // A percentage is measured against 100, a flat amount against the maximum life, so that
        // both add up as shares. 5 percent for 3 turns is 0.15, and 200 a turn for 2 turns on a
        // maximum of 1000 is 0.4; together they give 0.55.
        const double whole = debuff.isPercent() ? 100 : std::max(1.0, maxHpOf(fighter));
        ++pressure.count;
        pressure.lifetime_ratio += getEffectDamageAmount(debuff) * std::max(1.0, debuff.number("duration")) / whole;
    }
    return pressure;
}

TeamState analyzeTeamState(const Fighters& allies)
{
    TeamState team;
    for (const Fighter* ally : allies) {
        if (ally->isDead())
            continue;
        const double life = getHPRatio(*ally);
        // A dead leader was skipped above, and priority_hp then keeps its initial 1.
        if (ally == allies.front())
            team.priority_hp = life;
        // The first living ally is taken whatever its life, so that index names someone alive even
        // when everybody is at full life. The count stands on the left of the || because it must
        // rise for each living ally.
        if (team.alive_count++ == 0 || life < team.lowest_hp) {
            team.lowest_hp = life;
            team.index = ally->place.slot;
        }
        team.unbuffed_count += ally->effects_manager.dataBuff.empty();
        team.has_disabled |= targetIsDisabled(*ally);
    }
    return team;
}

Fighters worthStriking(const Fighters& opponents)
{
    Fighters awake, asleep;
    for (Fighter* opponent : opponents)
        if (!opponent->isDead())
            (opponent->isAsleep() ? asleep : awake).push_back(opponent);
    return awake.empty() ? asleep : awake;
}

Fighter* findRuthlessTarget(const Fighters& opponents, const Memory& memory)
{
    // The sleeping are left out here unless nobody is awake. The main player is looked up in the
    // full list below, and so can be chosen while asleep.
    const Fighters targets = worthStriking(opponents);
    if (Fighter* finishable = findFinishableTarget(targets, memory))
        return finishable;
    if (Fighter* player = findMainPlayerTarget(opponents))
        return player;
    return findWeakOrChargedTarget(targets);
}

TargetState analyzeTargetState(const Fighter& target)
{
    const EffectsManager& held = target.effects_manager;
    return {
        .hp_ratio = getHPRatio(target),
        .current_hp = double(target.health_manager.current_hp),
        .cp_ratio = getCPRatio(target),
        .has_debuff_resist = held.hasDebuffResist() || held.hadAny({u"bless", u"time_stop"}),
        .has_flexible = held.hadAny({u"flexible", u"pet_flexible"}),
        .is_disabled = targetIsDisabled(target),
        .is_vulnerable = targetHasVulnerability(target),
    };
}

CombatProfile buildCombatProfile(const Fighter& actor, const Fighter& target, const TargetState& state,
                                 const Memory& memory)
{
    CombatProfile profile{
        .self_hp_ratio = getHPRatio(actor),
        .target_hp_ratio = state.hp_ratio,
        .self_cp_ratio = getCPRatio(actor),
        .enemy_cp_ratio = state.cp_ratio,
        .enemy_protected = state.has_debuff_resist || state.has_flexible,
        .enemy_unyielding = target.hadEffect(u"unyielding"),
        .enemy_disabled = state.is_disabled,
        .enemy_buff_count = int(target.effects_manager.dataBuff.size()),
        .self_debuff_count = int(actor.effects_manager.dataDebuff.size()),
        .has_damage_boost = listsBuff(actor, Kind::DamageBoost),
    };

    // A sum of points, with nothing to keep it from going below 0. Full chakra, two buffs and
    // protection make 65 + 24 + 25 = 114, which passes the 95 that selectIntent asks for control;
    // a disabled target with nothing else to count gives -35.
    double& threat = profile.enemy_threat;
    threat = profile.enemy_cp_ratio * 65;
    threat += profile.enemy_buff_count * 12;
    threat += profile.enemy_protected ? 25 : 0;
    threat += listsBuff(target, Kind::HighValue) ? 25 : 0;
    threat += profile.enemy_unyielding ? 40 : 0;
    threat -= profile.enemy_disabled ? 35 : 0;
    threat += profile.self_hp_ratio < 0.35 ? 35 : 0;
    threat += profile.self_debuff_count * 10;
    // Losing a tenth of the maximum adds 12 points; the cap is reached at a loss of about 29
    // percent.
    threat += std::min(35.0, shareLostSince(memory.previousSelfHP, actor) * 120);

    // With the target at 0.6, the actor above 0.65 and a tenth of the target's life newly lost,
    // this comes to 0.4 + 0.25 + 0.15 = 0.8.
    profile.pressure = std::max(0.0, 1 - state.hp_ratio);
    profile.pressure += profile.self_hp_ratio > 0.65 ? 0.25 : 0;
    profile.pressure += std::min(0.35, shareLostSince(memory.previousTargetHP, target) * 1.5);
    return profile;
}

Intent selectIntent(const CombatProfile& profile, const TargetState& target, const TeamState& team,
                    const Memory& memory)
{
    // The checks stand in order of urgency and the first that holds decides. An ally below 0.35
    // therefore makes a healthy enemy defensive, even if its target is nearly finished.
    if (profile.self_hp_ratio < 0.32 || estimateDeathRisk(profile) > 0.8 || team.lowest_hp < 0.35)
        return Intent::Defensive;
    if (target.is_vulnerable || target.hp_ratio <= 0.35)
        return Intent::BurstReady;
    // An opponent that is already disabled, or protected, is no reason for control, however great
    // the threat.
    if (profile.isOpenToControl() && profile.enemy_threat >= 95)
        return Intent::Control;
    if (memory.turnsSinceSetup > 1 && !profile.has_damage_boost && target.hp_ratio > 0.45)
        return Intent::Setup;
    return Intent::Aggressive;
}

QString nameOf(Intent intent)
{
    // Indexed by the enum's value, so the names must stay in the order of Intent.
    static constexpr const char* names[] = {"aggressive", "defensive", "setup", "burst_ready", "control"};
    return names[int(intent)];
}

QString resolvePersonality(const EnemyModel& enemy)
{
    static constexpr Key personalities[] = {BERSERKER, GUARDIAN, TACTICIAN, TRICKSTER, HEALER};
    const Value field = firstPresent(enemy.info, {"ai_personality", "personality", "ai_profile"});
    // A null in the record counts as something written and is returned as "null"; an empty text
    // leads on to the choice by id.
    const QString written = field.kind() == Value::Kind::Null ? "null" : field.toString();
    if (!written.isEmpty())
        return written;
    // The id is lowered first, so that its case makes no difference. Changing the order or the
    // number of the personalities gives enemies without a written one a different character.
    return personalities[stableStringBucket(enemy.player_identification.toLower(), std::size(personalities))]
        .toString();
}

} // namespace combat::ai
