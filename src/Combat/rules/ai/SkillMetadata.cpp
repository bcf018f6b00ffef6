/*
 * Digests an attack's record into damage, cooldown, kinds and tags, and answers the questions that
 * scoring asks about it. The constructor reads the record once and gathers tags and kinds from the
 * damage, the flags and each effect. The queries on whom the skill is for work from these and from
 * the effects' target texts. The factors turn durations, chances and amounts into multipliers,
 * going back to each effect's record for the numbers.
 */
#include "Combat/rules/ai/SkillMetadata.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat::ai {
namespace {

// Compared with the record's own damage, before the level is applied.
constexpr double finisherDamage = 2.5;

bool hasFriendlyType(const SkillEffect& effect)
{
    return isAmong(effect.record.text("type").toLower(), {u"buff", u"heal", u"purify", u"resist"});
}

// Brings both ways of writing an amount to a share: an amount_prc of 30 gives 0.3, an amount of
// -25 gives 0.25, and 0.4 stays 0.4. An amount of exactly 1 is read as the whole, not as one
// percent. If amount_prc is there it decides alone, and a negative one counts as 0.
double getEffectAmountRatio(const Effect& effect)
{
    if (effect.has("amount_prc"))
        return std::max(0.0, effect.number("amount_prc") / 100);
    const double amount = std::abs(effect.amount());
    return amount > 1 ? amount / 100 : amount;
}

} // namespace

Value firstPresent(const Value& record, std::initializer_list<const char*> fields)
{
    for (const char* field : fields)
        if (Value value = record[field]; !value.isMissing())
            return value;
    return {};
}

double estimateCandidateDamage(const Value& skill)
{
    if (skill["is_self_skill"].toBool())
        return 0;
    // Presence decides, so a dmg of 0 hides a larger number in a later field.
    return firstPresent(skill, {"dmg", "skill_damage", "talent_skill_damage", "damage"}).toNumber();
}

int getSkillCooldown(const Value& skill)
{
    return firstPresent(skill, {"cooldown", "skill_cooldown", "talent_skill_cooldown"}).toInt();
}

double getSkillCPCost(const Value& skill)
{
    return firstPresent(skill, {"skill_cp_cost", "talent_skill_cp_cost", "cp_cost", "cost_cp"}).toNumber();
}

SkillMetadata::SkillMetadata(int index, const Value& attack)
    : index(index), attack(attack), damage(estimateCandidateDamage(attack)), cooldown(getSkillCooldown(attack)),
      next_skill(attack["next_skill"].isMissing() ? -1 : attack["next_skill"].toInt()),
      is_self_skill(attack["is_self_skill"].toBool()), is_aoe(attack["multi_hit"].toBool() || attack["is_aoe"].toBool())
{
    addTag(damage > 0, Tag::Damage);
    addTag(damage >= finisherDamage, Tag::Finisher);
    addTag(is_aoe || attack["skill_target"].toString() == u"All", Tag::Aoe);
    // Goes by the presence of the field, whatever follow-up it names.
    addTag(!attack["next_skill"].isMissing(), Tag::Setup);

    for (const Effect& effect : effectsIn(attack["effects"])) {
        const EffectKinds own = kindsOf(effect.key());
        effects.push_back({effect, effect.key(), own});
        kinds.add(own);
        addTag(own.has(Kind::Heal), Tag::Healing);
        addTag(own.has(Kind::Buff), Tag::Buff);
        // Both kinds must belong to this one effect. Testing the joined kinds instead would make a
        // setup of a skill whose buff and damage boost come from different effects.
        addTag(own.has(Kind::Buff) && own.has(Kind::DamageBoost), Tag::Setup);
        addTag(own.has(Kind::Debuff), Tag::Debuff);
        addTag(own.has(Kind::Debuff) && own.has(Kind::Dot), Tag::Dot);
        addTag(own.has(Kind::Stun, Kind::Drain), Tag::Control);
        addTag(own.has(Kind::Disperse), Tag::Disperse);
        addTag(own.has(Kind::Purify), Tag::Purify);
        addTag(own.has(Kind::Resist), Tag::Buff);
    }
}

void SkillMetadata::addTag(bool applies, Tag tag)
{
    if (applies && !has(tag))
        tags.push_back(tag);
}

QStringList SkillMetadata::tagNames() const
{
    // Indexed by the number of the tag, so the order must follow that of the Tag enum.
    static constexpr const char* names[] = {"damage", "finisher", "aoe",     "setup",    "healing", "buff",
                                            "debuff", "dot",      "control", "disperse", "purify"};
    QStringList all;
    for (const Tag tag : tags)
        all << names[int(tag)];
    return all;
}

bool SkillMetadata::hasEffect(Key key) const
{
    return std::ranges::any_of(effects, [&](const SkillEffect& effect) { return effect.key == key; });
}

bool SkillMetadata::isActiveOn(const Fighter& fighter) const
{
    return std::ranges::any_of(effects, [&](const SkillEffect& effect) { return fighter.hadEffect(effect.key); });
}

// ---- Whom it is for.

bool SkillMetadata::isFriendlyAction() const
{
    const auto isHostile = [](const SkillEffect& effect) {
        return isAmong(effect.target(), {u"enemy", u"target", u"opponent"});
    };
    const auto isHelpful = [](const SkillEffect& effect) {
        return isAmong(effect.target(), {u"self", u"master"}) &&
               (effect.kinds.has(Kind::Heal, Kind::Buff, Kind::Purify, Kind::Resist) || hasFriendlyType(effect));
    };
    // One hostile effect outweighs everything helpful, even is_self_skill.
    if (has(Tag::Damage) || std::ranges::any_of(effects, isHostile))
        return false;
    return is_self_skill || std::ranges::any_of(effects, isHelpful);
}

bool SkillMetadata::targetsSelf() const
{
    return std::ranges::any_of(effects, [](const SkillEffect& effect) {
        // An effect without a target counts as one on oneself only if its type is a friendly one.
        return effect.target() == u"self" || (effect.target().isEmpty() && hasFriendlyType(effect));
    });
}

bool SkillMetadata::targetsTeam() const
{
    const auto reachesTeam = [](const SkillEffect& effect) {
        return isAmong(effect.target(), {u"all", u"team", u"party", u"all_allies", u"master"});
    };
    return std::ranges::any_of(effects, reachesTeam) || (has(Tag::Aoe) && has(Tag::Buff));
}

// ---- Factors. They read the records afresh, since applying an effect may change its numbers.

int SkillMetadata::longestDuration() const
{
    int longest = 1;
    for (const SkillEffect& effect : effects)
        longest = std::max(longest, effect.record.duration());
    return longest;
}

double SkillMetadata::durationFactor() const
{
    // One turn gives 0.95, three give 1.35, and four or more give 1.55.
    return 0.75 + 0.2 * std::min(4, longestDuration());
}

double SkillMetadata::chanceFactor() const
{
    // The lowest chance counts, not the product: 80 and 50 give 0.5. A skill that names no chance
    // keeps 1, and chances above 100 can't raise it.
    double factor = 1;
    for (const SkillEffect& effect : effects)
        for (const char* field : {"chance", "buff_chance", "success_rate"})
            if (effect.record.has(field))
                factor = std::min(factor, std::max(0.0, effect.record.number(field) / 100));
    return factor;
}

double SkillMetadata::buffDamageMultiplier() const
{
    // The strongest buff counts, not the sum, and this starting value is the least that is
    // returned. A boost of 80% gives 0.8, while one of 30% stays at 0.5. With no boost, a
    // defensive buff of 40% gives 0.12 + 0.35 * 0.4 = 0.26, and another buff of that size 0.34.
    double multiplier = kinds.has(Kind::DamageBoost) ? 0.5 : 0.18;
    for (const SkillEffect& effect : effects) {
        if (!effect.kinds.has(Kind::Buff))
            continue;
        const double amount = getEffectAmountRatio(effect.record);
        if (effect.kinds.has(Kind::DamageBoost))
            multiplier = std::max(multiplier, amount > 0 ? amount : 0.5);
        else if (effect.kinds.has(Kind::Defensive))
            multiplier = std::max(multiplier, 0.12 + 0.35 * amount);
        else
            multiplier = std::max(multiplier, 0.18 + 0.4 * amount);
    }
    return multiplier;
}

double SkillMetadata::debuffExploitMultiplier() const
{
    double multiplier = 0.16;
    for (const SkillEffect& effect : effects) {
        if (!effect.kinds.has(Kind::Debuff))
            continue;
        const double amount = getEffectAmountRatio(effect.record);
        // The first matching kind decides for an effect, and the largest result for the skill. A
        // vulnerability of 20% gives 0.2, but one without an amount is taken as 0.35. Tempo and
        // resource debuffs count at a fixed rate, whatever their amount.
        if (effect.kinds.has(Kind::Vulnerability, Kind::Offensive))
            multiplier = std::max(multiplier, amount > 0 ? amount : 0.35);
        else if (effect.kinds.has(Kind::Tempo))
            multiplier = std::max(multiplier, 0.22);
        else if (effect.kinds.has(Kind::Resource))
            multiplier = std::max(multiplier, 0.18);
    }
    return multiplier;
}

} // namespace combat::ai
